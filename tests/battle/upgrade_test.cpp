/*
 * Checks how a unit is upgraded into another class and what stands in the way. The fixture puts
 * worn tanks on a drawn map and gives Finland money and the turn; its tests ask AskUpgrade for an
 * obstacle and GetUpgradeCost for the price, or let UpgradeUnit change the unit itself. The tests
 * without the fixture ask AskForUpgrades on a small Battlefield whether the unit's place allows
 * upgrades. Turn and Selection are reached through now(), so whatever a test needs there has to be
 * set before the call.
 */
#include "battle/selection.h"
#include "battle/unit_upgrade.h"
#include "core/players/turn.h"
#include "core/units/hero.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

// A tank in the city C; S is far from any place.
class Upgrade : public testing::Test {
  protected:
    Upgrade() {
        field.nation("Finland").town("Lahti", field.hex('C').PosX, field.hex('C').PosY);
        field.hex('C').Name = "City";
        finland.MoneyAmount = 1000;
        Turn::now().currPlayer = &finland;
    }
    // Both cost fields get the same price, so the difference between two classes is simply the
    // difference of the prices given here.
    static Unit Class(const char* name, int price) {
        Unit unit = Kinds::Tank();
        unit.Name = name;
        unit.Country = "Finland";
        unit.CustomCost = unit.Cost = price;
        return unit;
    }
    // Half of its hit points are gone (65 of 130) and it is at level 4, so a test can tell kept
    // values from reset ones. The shared pointer keeps the unit readable after an upgrade has
    // taken its unitGO away.
    std::shared_ptr<Unit> tank(char place) {
        Unit kind = Class("Old", 200);
        kind.XP = 75;
        kind.Lvl = 4;
        kind.MaxHP = 130;
        kind.CurrHP = 65;
        kind.CurrAmmo = 3;
        return field.put("Finland", kind, place).unitGO->unit;
    }
    // A null reason becomes an empty string, because std::string must not be built from a null
    // pointer.
    static std::string reason(const Refusal& refusal) { return refusal.reason ? refusal.reason : ""; }

    DrawnField field{{"C......S"}};
    // Members are initialised in the order of declaration, so field has to stay above finland. The
    // comma makes the nation come first and then binds its player.
    Player& finland = (field.nation("Finland"), field.player("Finland"));
};

}  // namespace

TEST_F(Upgrade, AnotherClassWaitsInTheReserve) {
    const auto unit = tank('C');
    const int32_t id = unit->ID;
    Unit offer = Class("New", 350);
    offer.HardDamage = offer.BaseHardDamage = 50;
    offer.MaxHP = offer.BaseMaxHP = 200;
    ASSERT_TRUE(UpgradeUnit(unit, offer));
    // The price is the difference of the classes: 350 - 200 = 150, taken from 1000.
    EXPECT_EQ(finland.MoneyAmount, 850);
    EXPECT_EQ(unit->ID, id);
    EXPECT_EQ(unit->Name, "New");
    EXPECT_EQ(unit->HardDamage, 50);
    EXPECT_EQ(unit->Lvl, 3) << "the crews learn anew";
    // Level 3 adds 20 to the base of 200. The hit points below are still reckoned at level 4,
    // where the maximum would be 230: 65 of 130 is a half, and half of 230 is 115.
    EXPECT_EQ(unit->MaxHP, 220);
    EXPECT_EQ(unit->CurrHP, 115) << "half of what it was at its level before";
    EXPECT_TRUE(unit->IsReserve);
    EXPECT_GE(unit->TurnToProduce, 1);
    // The unit leaves the map, the hex and its TileGO alike, yet remains the one entry in its
    // owner's list.
    EXPECT_FALSE(unit->unitGO);
    EXPECT_FALSE(field.hex('C').GroundUnit);
    EXPECT_FALSE(field.at('C').groundUnitGO);
    EXPECT_EQ(finland.ListOfUnits.size(), 1u);
    EXPECT_EQ(finland.PurchasedUnits.value("New"), 1);
    EXPECT_TRUE(Unit::TranslateHistory(unit->StuffThatHappened->back()).endsWith("Upgraded to New"));
}

TEST_F(Upgrade, TheSameClassStaysInItsPlace) {
    const auto unit = tank('C');
    unit->Hero = std::make_shared<Hero>();
    unit->Hero->SoftDamageBonus = 7;
    // The first upgrade pays back 200 - 150 = 50, the second finds equal prices and moves no
    // money. A hero's bonus of 7 added twice would show as 34 instead of 27.
    ASSERT_TRUE(UpgradeUnit(unit, Class("Old", 150)));
    ASSERT_TRUE(UpgradeUnit(unit, Class("Old", 150)));
    EXPECT_EQ(finland.MoneyAmount, 1050) << "the difference comes back once";
    EXPECT_EQ(unit->SoftDamage, 27) << "the hero counts once";
    EXPECT_EQ(unit->Lvl, 4);
    EXPECT_EQ(unit->CurrAmmo, 3);
    EXPECT_TRUE(unit->unitGO);
    EXPECT_EQ(field.hex('C').GroundUnit, unit);
    EXPECT_TRUE(unit->HasMoved && unit->HasAttacked);
}

TEST_F(Upgrade, AnEliteIsTrainedButHasToLearnItsNewTanks) {
    const auto unit = tank('C');
    // From level 1 the unit rises to 2, whereas the ordinary class above took one from level 4.
    unit->XP = unit->Lvl = 1;
    Unit offer = Class("Guards", 350);
    offer.IsEliteUnit = true;
    ASSERT_TRUE(UpgradeUnit(unit, offer));
    EXPECT_EQ(unit->Lvl, 2);
}

TEST_F(Upgrade, ItsNumberStaysInAnotherCategory) {
    const auto unit = tank('C');
    unit->CategoryID = 5;
    Unit offer = Class("New", 350);
    offer.IsPrototype = true;
    ASSERT_TRUE(UpgradeUnit(unit, offer));
    EXPECT_EQ(unit->GetUnitCategory(), UnitCategories::PROTO_TANK);
    EXPECT_EQ(unit->CategoryID, 5);
}

TEST_F(Upgrade, WhoeverIsAboardAShipStaysAboard) {
    const auto unit = tank('C');
    // The same call embarks and disembarks. The new MaxMP of 7 is therefore checked only after the
    // second call, when the unit is a tank again.
    unit->EmbarkDisembarkBoat();
    Unit offer = Class("Old", 200);
    offer.MaxMP = offer.BaseMaxMP = 7;
    ASSERT_TRUE(UpgradeUnit(unit, offer));
    EXPECT_TRUE(unit->IsOnBoat);
    EXPECT_EQ(unit->Type, "Boat");
    EXPECT_TRUE(unit->HasMoved);
    unit->EmbarkDisembarkBoat();
    EXPECT_EQ(unit->Type, "Tank");
    EXPECT_EQ(unit->MaxMP, 7);
}

TEST_F(Upgrade, AUnitPickedForDeploymentHasToWait) {
    const auto unit = tank('C');
    unit->IsReserve = true;
    Selection::now().unitToDeploy = unit;
    ASSERT_TRUE(UpgradeUnit(unit, Class("New", 350)));
    // The local pointer still owns the unit, so expired() can only mean that the selection was
    // emptied.
    EXPECT_TRUE(Selection::now().unitToDeploy.expired());
}

TEST_F(Upgrade, EachObstacleIsNamed) {
    const auto unit = tank('C');
    const auto far = tank('S');
    const Unit offer = Class("New", 350);
    Unit heavy = offer;
    heavy.Armour = 80;
    Unit rare = offer;
    // One "New" is already counted in PurchasedUnits, so a limit of 1 is used up.
    rare.MaxPurchaseTime = 1;
    finland.PurchasedUnits["New"] = 1;
    EXPECT_EQ(reason(AskUpgrade(*unit, nullptr)), "error-no upgrade into");
    EXPECT_EQ(reason(AskUpgrade(*unit, &rare)), "error-unit purchase limit reached");
    EXPECT_EQ(reason(AskUpgrade(*unit, &heavy)), "");
    EXPECT_EQ(reason(AskUpgrade(*far, &heavy)), "info-cannot upgrade heavy");
    EXPECT_EQ(reason(AskUpgrade(*far, &offer)), "info-cannot upgrade regular");
    far->IsReserve = true;
    EXPECT_EQ(reason(AskUpgrade(*far, &offer)), "") << "in the reserve any place will do";
    // One short of the 150 that the offer costs; the failed upgrade must leave the old name.
    finland.MoneyAmount = 149;
    EXPECT_EQ(reason(AskUpgrade(*unit, &offer)), "error-upgrade not enough money");
    EXPECT_FALSE(UpgradeUnit(unit, offer));
    EXPECT_EQ(unit->Name, "Old");
    field.policy("Finland", Policies::Type::Efficient_modernization);
    // Three quarters of 150 is 112.5, and the fraction is dropped toward zero for a payment and a
    // refund alike. The offer now fits into the 149 left, so money can't be the obstacle in the
    // loop below.
    EXPECT_EQ(GetUpgradeCost(*unit, offer).money, 112);
    EXPECT_EQ(GetUpgradeCost(*unit, Class("Cheap", 50)).money, -112);
    for (bool Unit::*kind : {&Unit::IsCommander, &Unit::IsTrain}) {
        (*unit).*kind = true;
        // The flag is cleared after each pass so that the next one is tested alone.
        EXPECT_EQ(reason(AskUpgrade(*unit, &offer)), "refusal.no upgrade");
        (*unit).*kind = false;
    }
}

TEST(Upgrades, NeedAFriendlyTownWithoutEnemies) {
    Battlefield field(5, 5);
    field.war("Finland", "Soviet Union");
    Unit& unit = field.put("Finland", Kinds::Infantry(), 2, 2);
    EXPECT_TRUE(AskForUpgrades(unit).isGiven());
    field.nation("Finland").town("Viipuri", 2, 2);
    EXPECT_FALSE(AskForUpgrades(unit).isGiven());
    // A building of the enemy next to the town does no harm; the same unit as a tank does.
    Unit& enemy = field.put("Soviet Union", Kinds::Any("Tank", "FilterBuilding"), 2, 3);
    EXPECT_FALSE(AskForUpgrades(unit).isGiven());
    enemy.FilterType = "FilterTank";
    EXPECT_TRUE(AskForUpgrades(unit).isGiven());
}

TEST(Upgrades, ShipsNeedABigHarbour) {
    Battlefield field(5, 5);
    Unit& ship = field.put("Finland", Kinds::Ship(), 2, 2);
    field.nation("Finland").town("Hanko", 2, 3).terrain("Harbour", 2, 3);
    EXPECT_FALSE(AskForUpgrades(ship).isGiven());
    field.at(2, 3).Name = "Small harbour";
    EXPECT_TRUE(AskForUpgrades(ship).isGiven());
    // The name is put back so that the low production alone causes the next refusal.
    field.at(2, 3).Name = "Harbour";
    field.at(2, 3).NumberOfTurnsAtLowProd = 2;
    EXPECT_TRUE(AskForUpgrades(ship).isGiven());
}

TEST(Upgrades, PlanesFindWhatTheyNeedWhereReinforcementsArrive) {
    Battlefield field(5, 5);
    Unit& plane = field.put("Finland", Kinds::Plane(), 2, 2);
    field.nation("Finland").town("Malmi", 2, 2);
    EXPECT_TRUE(AskForUpgrades(plane).isGiven());
    field.at(2, 2).IsReinforcementTile = true;
    EXPECT_FALSE(AskForUpgrades(plane).isGiven());
}
