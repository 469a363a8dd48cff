// Every class of the catalogue enters the map by a click, takes orders by buttons and keys, and can do what
// its description promises.
#include "battle/army.h"
#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/moves/deployment.h"
#include "battle/moves/walk.h"
#include "battle/pointer/click.h"
#include "battle/purchase/basket.h"
#include "battle/purchase/loadouts.h"
#include "battle/selection.h"
#include "battle/supply/service.h"
#include "battle/supply/supply_routes.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/counters.h"
#include "core/world/tile_roles.h"
#include "core/world/towns.h"
#include "support/battlefield.h"
#include "support/official_content.h"
#include "support/press_key.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/units/command_bar.h"

#include <gtest/gtest.h>

namespace {

// Finland has a place of each kind, and the sea in the north.
class Catalogue : public testing::Test {
  protected:
    // Lays out the terrain and the towns, then gives Finland the turn, and at last clears the
    // screen so that clicks and keys reach the map.
    Catalogue() {
        LoadOfficial<OfficialTiles, OfficialUnits>();
        for (int column = 0; column < 14; ++column) {
            for (int row = 8; row < 13; ++row) field.terrain("Sea", column, row);
        }
        // City, factory, airport and harbour get columns 1, 4, 7 and 10 of row 7. The sea begins
        // in row 8, so the harbour touches it.
        int column = 1;
        for (const char* kind : {"City", "Factory", "Airport", "Harbour"}) {
            field.town(kind, column, 7).terrain(kind, column, 7);
            // As if held for 255 turns, so that no place counts as newly taken.
            field.at(column, 7).NumberOfTurnsSinceVPGotCaptured = 255;
            Towns::now().victoryPoints.push_back(&field.at(column, 7));
            column += 3;
        }
        field.terrain("River", 11, 2);
        for (const auto& tile : field.map().TilesTable) {
            tile->SetVisible(true);
            tile->terrainOwner = &finland;
            // A railway along the whole of row 6, beside the towns.
            tile->Railroad = tile->PosY == 6;
        }
        // Comes after the last change of terrain, so that the areas fit the finished map.
        Utils::AssignGeographicalAreas(field.map());
        field.map().Date = Date(1943, 6, 1);
        finland.MoneyAmount = 1000000;
        TakeTurn(finland);
        PlayerSettings::Reset();  // with the usual keys
        Rules::now() = PlayerSettings::Instance().ownRules;
        Host::RunFor(0.1);
        PressKey(KeyCode::Escape);  // closes the summary of the last turn
        // If the menu is up after the first Escape, a second one closes it.
        if (GameMenu::instance->shown()) PressKey(KeyCode::Escape);
    }

    std::shared_ptr<Unit> Buy(const Unit& offer);
    void Deploy(const std::shared_ptr<Unit>& unit);
    void WalkAndReturn(Unit& unit);
    void Fight(Unit& attacker, Unit& target);
    void Heal(Unit& unit);
    void Upgrade(const std::shared_ptr<Unit>& unit);
    // Counted by Fight and Upgrade, which may both skip a unit; the last test demands a least
    // number of each.
    int fights = 0, upgrades = 0;

    const std::vector<std::shared_ptr<Unit>>& classes() { return *OfficialUnits::GetInstance().Units; }
    Battlefield field{14, 13};
    // Must stay below field, from which it's taken: members are set up in the order of their
    // declaration, and before the body of the constructor runs.
    Player& finland = field.nation("Finland").player("Finland");
};

}  // namespace

// Gives each class to Finland as a finished reserve, clicks on the first hex where it may be
// placed, and then puts army and terrain back for the next class.
TEST_F(Catalogue, EveryClassEntersTheMap) {
    Unit engineers = Kinds::Infantry(), ship = Kinds::Ship(), launcher = Kinds::Gun();
    engineers.IsEngineers = ship.IsDestroyer = launcher.IsLaunchSite = true;
    // Some classes are placed by a builder and not by a town, so one of each sort stands ready:
    // engineers beside the river, a ship at sea and a launch site.
    Unit* const builders[] = {&field.put("Finland", engineers, 11, 3), &field.put("Finland", ship, 6, 11),
                              &field.put("Finland", launcher, 3, 3)};
    for (const auto& kind : classes()) {
        // A builder that has built is spent for the turn, so its right is renewed for each class.
        for (Unit* builder : builders) builder->HasBuilt = false;
        const auto unit = kind->Clone(true);
        unit->OwnerPlayer = &finland;
        unit->OwnerName = "Finland";
        unit->IsReserve = true;
        unit->TurnToProduce = 0;
        finland.ListOfUnits.push_back(unit);
        const DeploymentZone zone = FindDeploymentZone(*unit);
        // The first hex is read next, so an empty zone has to end the test.
        ASSERT_FALSE(zone.hexes.empty()) << kind->Name.text().toStdString();
        TileGO& hex = **zone.hexes.begin();
        // A full copy and not a reference, because a building changes the hex; the copy serves
        // both to notice that and to undo it.
        const Tile before = *hex.tile;
        // With a unit waiting here, the click below is an order to place it.
        Selection::now().unitToDeploy = unit;
        Obey({hex, hex.FindShownUnit()});
        // A building may leave no unit on the map; then the new name of the terrain shows that it
        // worked.
        EXPECT_TRUE(unit->unitGO || hex.tile->Name != before.Name) << kind->Name.text().toStdString();
        if (unit->unitGO) LeaveMap(*unit);
        std::erase(finland.ListOfUnits, unit);
        if (kind->TileBuilding) {
            // Gives the hex its old terrain back, or later classes would meet the buildings of
            // earlier ones. The data derived from the tile are refreshed last, once the tile is
            // final.
            CopyRole(before, *hex.tile, TileRole::Built);
            hex.tile->IsVictoryPoint = false;
            hex.tile->SetRuntimeOptimizations();
        }
    }
}

// Runs each service by button and by key, and expects a change exactly when the command bar
// offered it, so a disabled service must do nothing.
TEST_F(Catalogue, ButtonsAndKeysServeAlike) {
    CommandBar& bar = *CommandBar::instance;
    const PlayerSettings& keys = PlayerSettings::Instance();
    const std::pair<Button&, KeyCode> services[] = {{bar.resupplyHP_Button, keys.ResupplyManpower},
                                                    {bar.resupplyAmmo_Button, keys.ResupplyAmmo},
                                                    {bar.resupplyFuel_Button, keys.ResupplyFuel},
                                                    {bar.resupplyBoth_Button, keys.ResupplyAmmoAndFuel}};
    // One unit of each kind that is supplied in its own way.
    std::set<std::tuple<QString, bool, bool, bool, bool>> known;
    for (const auto& kind : classes()) {
        const bool isShip = kind->Type == "Boat";
        // The set refuses a combination that it already holds, and the unit is then skipped.
        // Buildings are left out before they enter the set.
        if (kind->TileBuilding || !known
                                       .emplace(kind->FilterType.text(), isShip, kind->IsMissile,
                                                kind->IsPatrolBoat, kind->MaxMP == 0)
                                       .second)
            continue;
        for (const int column : {10, 2}) {  // beside the harbour, or the factory; and far from both
            // Ships stand in row 8 beside the harbour, or in row 8 + 3 = 11 at column 2; the
            // others stand in row 5 at both columns.
            Unit& unit = field.put("Finland", *kind, column, isShip ? 8 + (column == 2) * 3 : 5);
            for (const auto& [button, key] : services) {
                for (const bool byKey : {false, true}) {
                    // Rounded up, so a unit whose full health is 1 stays alive with 1 and not 0.
                    // Everything is reset for each try, because the one before may have refilled
                    // it.
                    unit.CurrHP = (unit.MaxHP + 1) / 2;
                    unit.CurrAmmo = int16_t(unit.MaxAmmo / 2);
                    unit.CurrAutonomy = int16_t(unit.MaxAutonomy / 2);
                    unit.ActionPoints = 2;
                    unit.HasResuppliedAmmo = unit.HasResuppliedFuel = false;
                    SelectUnit(*unit.unitGO, false);
                    // The bar gets a frame to take in the selected unit before its buttons are
                    // read.
                    Host::Frame(0.01);
                    const auto state = [&] {
                        // Money is included, so a service that only costs something counts as a
                        // change too.
                        return std::tuple(unit.CurrHP, unit.CurrAmmo, unit.CurrAutonomy, finland.MoneyAmount);
                    };
                    const auto before = state();
                    // The key for both supplies works as soon as one of them can be had, while the
                    // button for both goes by its own state. A unit that can get only fuel must
                    // still react to the key.
                    const bool bringsEither = byKey && key == keys.ResupplyAmmoAndFuel;
                    // Read before the order, since the service itself may change what is offered.
                    const bool isOffered = bringsEither ? bar.resupplyAmmo_Button.interactable() ||
                                                              bar.resupplyFuel_Button.interactable()
                                                        : button.interactable();
                    if (byKey) PressKey(key);
                    if (!byKey) button.Click();
                    EXPECT_EQ(state() != before, isOffered) << kind->Name.text().toStdString() << byKey;
                }
            }
            // Frees the hex for the next kind.
            LeaveMap(unit);
        }
    }
    EXPECT_GT(known.size(), 10u);
}

// Buys through the basket, as a player does, and checks that money, men and waiting time are those
// of the offer.
std::shared_ptr<Unit> Catalogue::Buy(const Unit& offer) {
    const int32_t money = finland.MoneyAmount, men = finland.ManpowerAvailable;
    Basket basket;
    const auto unit = AddToBasket(finland, basket, offer);
    EXPECT_TRUE(unit && BuyBasket(finland, basket).empty());
    EXPECT_EQ(money - finland.MoneyAmount, offer.Cost);
    EXPECT_EQ(men - finland.ManpowerAvailable, offer.manpowerCost);
    EXPECT_EQ(unit->TurnToProduce, offer.TurnToProduce);
    EXPECT_EQ(GetRefund(*unit).money, offer.Cost) << "all comes back while it was never fielded";
    return unit;
}

// A unit in production must find no hex. The wait is then cut to nothing, and the zone is looked
// up again because the first one was empty.
void Catalogue::Deploy(const std::shared_ptr<Unit>& unit) {
    EXPECT_TRUE(FindDeploymentZone(*unit).hexes.empty()) << "it isn't ready";
    unit->TurnToProduce = 0;
    const DeploymentZone zone = FindDeploymentZone(*unit);
    ASSERT_TRUE(!zone.hexes.empty() && SpawnUnit(**zone.hexes.begin(), unit, zone));
    // Starts a turn for the unit, which has to walk and fight right after its arrival.
    unit->NextTurn();
}

// Walks to a hex in reach and takes the move back, which must restore the place, movement, fuel,
// action points and the mark of having moved.
void Catalogue::WalkAndReturn(Unit& unit) {
    SelectUnit(*unit.unitGO, false);
    const auto state = [&] {
        return std::tuple(unit.unitGO->tileGO, unit.CurrMP, unit.CurrAutonomy, unit.ActionPoints,
                          unit.HasMoved);
    };
    const auto before = state();
    // A copy, because the move may change the unit's own list while goal still points into this
    // one.
    const auto reach = unit.unitGO->listOfpotentialTiles;
    // An empty hex without a victory point, so the move takes nothing from anybody that would have
    // to be given back.
    const auto goal = std::ranges::find_if(reach, [](const TileGO* hex) {
        return !hex->groundUnitGO && !hex->airUnitGO && !hex->tile->IsVictoryPoint;
    });
    ASSERT_NE(goal, reach.end());
    EXPECT_TRUE(MoveUnitToTile(*unit.unitGO, **goal));
    EXPECT_EQ(unit.unitGO->tileGO, *goal);
    UndoMove(*unit.unitGO);
    EXPECT_EQ(state(), before);
}

// Serves both directions, so the turn passes to the attacker's owner first and returns to Finland
// at the end.
void Catalogue::Fight(Unit& attacker, Unit& target) {
    TakeTurn(*attacker.OwnerPlayer);
    SelectUnit(*attacker.unitGO, false);
    const auto forecast = PreviewBattle(*attacker.unitGO, *target.unitGO);
    // Without a forecast, or with one that needs a walk first, nothing is fought or counted.
    if (forecast && forecast->from == attacker.unitGO->tileGO) {
        // Worked out before the attack changes the health. The match must be exact, which the test
        // allows by setting random damage to 0.
        const int32_t own = attacker.CurrHP - forecast->GetOwnLosses();
        const int32_t others = target.CurrHP - forecast->attack.FinalDamage;
        ++fights;
        AttackUnit(*attacker.unitGO, target.unitGO);
        Host::RunFor(1);
        EXPECT_EQ(attacker.CurrHP, own);
        EXPECT_EQ(target.CurrHP, others);
    }
    TakeTurn(finland);
}

// The method hides the free function of the same name, so the call below needs its leading colons,
// or it would call itself.
void Catalogue::Heal(Unit& unit) {
    unit.NextTurn();
    unit.CurrHP = unit.MaxHP / 2;
    // The route is found for the hex where the unit now stands, before price and amount are asked.
    CalculateSupplyRoute(*unit.unitGO);
    // Both are read before healing, because they belong to the damaged state.
    const int32_t cost = unit.GetHealCost(), health = unit.CurrHP + unit.GetHealAmount();
    const int32_t money = finland.MoneyAmount;
    ::Heal(unit);
    EXPECT_EQ(money - finland.MoneyAmount, cost);
    EXPECT_EQ(unit.CurrHP, health);
}

// Tries the last offer of the unit's own family, and compares the upgraded unit with the preview
// and the price with the announced cost.
void Catalogue::Upgrade(const std::shared_ptr<Unit>& unit) {
    unit->NextTurn();
    const auto offers = FindOffers({finland, nullptr, unit.get()}, unit->FilterType, finland.Country);
    // A given answer is a refusal; the unit is then left as it is and not counted.
    if (AskForUpgrades(*unit).isGiven() || AskUpgrade(*unit, offers.back().get()).isGiven()) return;
    // Preview and cost are taken first, since the upgrade changes the very unit from which they
    // are worked out.
    const auto future = PreviewUpgrade(*unit, *offers.back());
    const UpgradeCost cost = GetUpgradeCost(*unit, *offers.back());
    const int32_t money = finland.MoneyAmount;
    ++upgrades;
    EXPECT_TRUE(UpgradeUnit(unit, *offers.back()));
    EXPECT_EQ(money - finland.MoneyAmount, cost.money);
    EXPECT_EQ(std::tuple(unit->Name, unit->MaxHP, unit->MaxMP, unit->SoftDamage, unit->HardDamage),
              std::tuple(future->Name, future->MaxHP, future->MaxMP, future->SoftDamage, future->HardDamage));
}

// Takes one unit of each sort through purchase, arrival, a walk, two fights, healing, an upgrade
// and its end, with the rules fixed so that each result can be foretold.
TEST_F(Catalogue, PromisesAreKeptThroughALife) {
    PlayerSettings::Instance().IsQuickMovement = true;
    Rules& rules = Rules::now();
    // Buy and Deploy check waiting time and men, so these rules must be on.
    rules.productionTakesTime = rules.manpower = rules.finiteManpower = true;
    rules.research = rules.policies = rules.fogOfWar = rules.weather = false;
    rules.randomDamage = 0;
    finland.Country = "Nazi Germany";  // Germany has units of every kind
    finland.BonusManpower = finland.ManpowerAvailable = 10'000'000;
    field.war("Finland", "Sweden");

    std::set<std::tuple<QString, bool, bool>> known;
    for (const char* family : {"FilterInfantry", "FilterTank", "FilterArtillery", "FilterAntitank",
                               "FilterAA", "FilterFighter", "FilterCAS", "FilterBomber", "FilterBoat"}) {
        for (const auto& offer : FindOffers(finland, family, finland.Country)) {
            const bool isSpecial = offer->IsSubmarine || offer->IsParatrooper || offer->IsEngineers;
            const bool isPlain = offer->MaxMP > 0 && !offer->BuiltByEngineers && !offer->IsMissile;
            // One unit for each family, special skill and command role. Those that can't move, are
            // built by engineers or are missiles are left out, as the walk below would fail for
            // them.
            if (!isPlain || !known.emplace(family, isSpecial, offer->IsCommander).second) continue;
            SCOPED_TRACE(offer->Name.text().toStdString());
            for (const Loadout option : {Loadout::Veteran, Loadout::Motorized, Loadout::Bombs}) {
                if (IsLoadoutOffered(finland, *offer, option)) ToggleLoadout(finland, *offer, option);
            }
            const int32_t money = finland.MoneyAmount;
            const auto unit = Buy(*offer);
            // A fatal failure in a helper leaves only that helper; this wrapper ends the test too,
            // so nobody walks with a unit that never arrived.
            ASSERT_NO_FATAL_FAILURE(Deploy(unit));
            ASSERT_NO_FATAL_FAILURE(WalkAndReturn(*unit));
            const auto& around = unit->unitGO->tileGO->tile->neighbours;
            // Only bare plains will do for the infantry put there. A ship out at sea may have none
            // beside it, and then the fights are skipped.
            const auto beside = std::ranges::find_if(
                around, [](const Tile* hex) { return hex->Name == "Plain" && !hex->GroundUnit; });
            if (beside != around.end()) {
                Unit enemy = Kinds::Infantry();
                // Plenty of health, so that the Swede can outlast the first fight and strike back
                // in the second.
                enemy.MaxHP = enemy.CurrHP = enemy.BaseMaxHP = 500;
                Unit& swede = field.put("Sweden", enemy, (*beside)->PosX, (*beside)->PosY);
                Fight(*unit, swede);
                Fight(swede, *unit);
                LeaveMap(swede);
            }
            Heal(*unit);
            Upgrade(unit);
            if (unit->unitGO) DisbandUnit(*unit->unitGO);
            // Asked only after the unit has left the map, and it covers a unit that is in reserve
            // by then.
            if (unit->IsReserve) DisbandReserve(unit);
            // The money was noted before the purchase, so what disbanding returns must stay below
            // all that was spent on the way.
            EXPECT_LT(finland.MoneyAmount, money) << "nobody earns by it";
            EXPECT_TRUE(finland.ListOfUnits.empty());
        }
    }
    // The smaller of the two counts is tested, so both need at least 5.
    EXPECT_GE(std::min(fights, upgrades), 5);
}
