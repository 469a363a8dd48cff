/*
 * Checks what healing and resupplying do to a unit and to its owner's purse. A test starts with
 * one infantry unit of Finland in the middle of the field and 1000 money, changes a few fields,
 * then asks for a price or calls the service and reads unit and owner again. Outgoing calls are
 * caught by a recorder, which also shows that a refusal sends nothing.
 */
#include "battle/supply/service.h"

#include "battle/selection.h"
#include "ports/peers.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

class Service : public testing::Test {
  protected:
    // The body runs after the members below are initialised in their declared order: the field
    // first, then the unit, then its owner.
    Service() { owner.MoneyAmount = 1000; }
    Battlefield field{3, 3};
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    Player& owner = field.player("Finland");
    Rules& rules = Rules::now();
};

}  // namespace

TEST_F(Service, HealingCostsMoneyExperienceAndTheTurn) {
    unit.CurrHP = 10;
    unit.CurrAmmo = 0;
    unit.XP = 10;
    unit.SupplyPercentage = 50;
    rules.complexSupplies = rules.manpower = true;
    unit.manpowerCost = 4000;
    const int32_t men = owner.ManpowerAvailable;
    EXPECT_EQ(unit.GetHealAmount(), 18);  // half of 35, to the even neighbour
    PortRecorder peers;
    // At half supply 18 points come back: 10 becomes 28, and 1000 money becomes 982. Ammunition
    // comes along, half of the 10 missing.
    Heal(unit);
    EXPECT_EQ(men - owner.ManpowerAvailable, 180);
    EXPECT_EQ(unit.CurrHP, 28);
    EXPECT_EQ(unit.CurrAmmo, 5);
    EXPECT_EQ(unit.XP, 8);
    EXPECT_EQ(unit.ActionPoints, 0);
    EXPECT_EQ(owner.MoneyAmount, 982);
    EXPECT_TRUE(peers.calls().last().startsWith("Peers::RPC(\"RPC_SyncUnit\""));
}

// At the end of a turn units heal by themselves while another one is still selected.
TEST_F(Service, TheSelectedUnitAloneShowsWhatItsHealingCost) {
    Unit& other = field.put("Finland", Kinds::Infantry(), 0, 0);
    PortRecorder peers;
    for (Unit* const selected : {&unit, &other}) {
        Selection::now().selectedUnitGO = selected->unitGO;
        unit.CurrHP = 20;
        // Healing takes the action points, so they are given back for each pass; otherwise the
        // second would be refused and its zero events would prove nothing.
        unit.ActionPoints = 2;
        peers.take();
        Heal(unit);
        EXPECT_EQ(peers.take().filter("RaiseEvent").size(), selected == &unit ? 1 : 0);
    }
}

TEST_F(Service, HealingIsRefusedInSilence) {
    const std::pair<const char*, std::function<void()>> reasons[] = {
        {"no money", [&] { owner.MoneyAmount = 5; }},
        {"no supply", [&] { unit.SupplyPercentage = 0; }},
        {"it has moved", [&] { unit.ActionPoints = 1; }},
        {"it has overrun somebody, which gives the action back", [&] { unit.HasOverrun = true; }},
        {"no men", [&] {
             rules.manpower = rules.finiteManpower = true;
             unit.manpowerCost = 15000;
         }}};
    // Each case starts from this copy and a full purse. The rules aren't restored, so the case
    // that changes them has to stand last.
    const Unit before = unit;
    for (const auto& [why, make] : reasons) {
        unit = before;
        owner.MoneyAmount = 1000;
        unit.CurrHP = 50;
        make();
        PortRecorder peers;
        Heal(unit);
        EXPECT_EQ(unit.CurrHP, 50) << why;
        EXPECT_TRUE(peers.calls().isEmpty()) << why;
    }
}

TEST_F(Service, ADamagedHarbourTellsWhenItServesAgain) {
    Unit& ship = field.put("Finland", Kinds::Ship(), 0, 0);
    ship.CurrHP = 10;
    Tile& harbour = field.at(0, 1);
    harbour.enumType = TileTypes::HARBOUR;
    harbour.ownerPlayer = &owner;
    const auto why = [&] { return AskHeal(*ship.unitGO).text().toStdString(); };
    EXPECT_EQ(why(), "");
    harbour.NumberOfTurnsAtLowProd = 2;
    EXPECT_EQ(why(), "Just taken or damaged. Turns to wait: 2");
    // The wait of 2 turns is still set, yet the answer is now about the place: ownership is
    // settled before the wait.
    harbour.ownerPlayer = nullptr;
    EXPECT_TRUE(why().starts_with("Not here")) << why();
}

TEST_F(Service, HealCostFollowsKindAndPolicies) {
    const auto cost = [&](const Unit& kind) {
        Unit hurt = kind;
        hurt.CurrHP = 10;
        hurt.OwnerPlayer = &owner;
        return hurt.GetHealCost();
    };
    Unit battleship = Kinds::Ship();
    battleship.Name = "Alpha-class battleship";
    Unit heavyTank = Kinds::Tank();
    heavyTank.Armour = 75;
    EXPECT_EQ(cost(Kinds::Infantry()), 35);
    EXPECT_EQ(cost(heavyTank), 105);
    EXPECT_EQ(cost(battleship), 60);
    EXPECT_EQ(cost(Kinds::Plane()), 70);
    field.policy("Finland", Policies::Type::Cheap_supplies);
    EXPECT_EQ(cost(heavyTank), 53);  // 52.5 goes to 52
}

TEST_F(Service, AmmunitionAndFuelHaveTheirPrices) {
    const struct {
        const char* what;
        Unit kind;
        int16_t fuelMissing;
        int cost;
    } cases[] = {{"on foot", Kinds::Infantry(), 1, 1},
                 {"on foot", Kinds::Infantry(), 3, 2},
                 {"a ship", Kinds::Ship(), 1, 1},
                 {"a ship", Kinds::Ship(), 9, 3},
                 {"a tank", Kinds::Tank(), 3, 6}};
    // The rows fit half a coin a point on foot, a third for a ship and two for a tank, with
    // fractions going up: 3 points on foot make 1.5 and cost 2, and a single one still costs 1.
    for (const auto& row : cases) {
        Unit thirsty = row.kind;
        thirsty.CurrAutonomy = int16_t(thirsty.MaxAutonomy - row.fuelMissing);
        EXPECT_EQ(thirsty.GetResupplyFuelCost(), row.cost) << row.what << row.fuelMissing;
    }
    unit.CurrAmmo = 4;
    EXPECT_EQ(unit.GetResupplyAmmoCost(), 6);
    unit.HasBombs = true;
    EXPECT_EQ(unit.GetResupplyAmmoCost(), 12);
    unit.HasABomb = true;
    EXPECT_EQ(unit.GetResupplyAmmoCost(), 5000);
    rules.infiniteAmmoAndFuel = true;
    EXPECT_EQ(unit.GetResupplyAmmoAndFuelCost(), 0);
}

TEST_F(Service, EachKindOnceATurn) {
    unit.CurrAmmo = 4;
    unit.CurrAutonomy = 10;
    unit.CurrMP = 1;
    ResupplyAmmoAndFuel(unit);
    EXPECT_EQ(unit.CurrAmmo, 10);
    EXPECT_EQ(unit.CurrAutonomy, 40);
    EXPECT_EQ(unit.CurrMP, 4);
    EXPECT_EQ(owner.MoneyAmount, 1000 - 6 - 15);
    // Spent again in the same turn, the ammunition stays at 4: the first call has used up this
    // turn's supply.
    unit.CurrAmmo = 4;
    ResupplyAmmo(unit);
    EXPECT_EQ(unit.CurrAmmo, 4);
}

TEST_F(Service, WhoHasPaidCantTakeHisMoveBack) {
    Selection::now().selectedUnitGO = unit.unitGO;
    unit.CurrHP = 50;
    unit.CurrAmmo = 4;
    unit.CurrAutonomy = 10;
    for (void (*const serve)(Unit&) : {ResupplyAmmo, ResupplyFuel, Heal}) {
        const int32_t money = owner.MoneyAmount;
        unit.unitGO->canUndo = true;
        serve(unit);
        // The fall in money shows that the service took place; a refused one would tell nothing
        // about canUndo.
        EXPECT_LT(owner.MoneyAmount, money);
        EXPECT_FALSE(unit.unitGO->canUndo);
    }
}

TEST_F(Service, ALongWayLosesSomeAndFuelGivesNoSecondWalk) {
    rules.complexSupplies = true;
    unit.SupplyPercentage = 50;
    unit.CurrAmmo = 4;
    unit.CurrAutonomy = 10;
    unit.CurrMP = 1;
    unit.HasMoved = true;
    // Half of what is missing arrives: 3 of 6 rounds and 15 of 30 fuel. Having moved, the unit
    // keeps its 1 movement point.
    ResupplyAmmoAndFuel(unit);
    EXPECT_EQ(unit.CurrAmmo, 7);
    EXPECT_EQ(unit.CurrAutonomy, 25);
    EXPECT_EQ(unit.CurrMP, 1);
}

TEST_F(Service, OfAnArmyOnlyThoseCostThatAreLeftToThemselves) {
    field.nation("Finland").town("Turku", 1, 1);
    // The 6 missing rounds have their price of 6, but it counts only once AutoSupplies is set.
    unit.CurrAmmo = 4;
    EXPECT_EQ(GetTotalSuppliesCost(owner, true), 0);
    unit.AutoSupplies = true;
    EXPECT_EQ(GetTotalSuppliesCost(owner, true), 6);
}
