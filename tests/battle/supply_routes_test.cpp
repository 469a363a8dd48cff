/*
 * Measures how much supply reaches a unit from a city or a depot on drawn maps. The fixture sets
 * up the war, the alliance, the player on turn and the city at S; a test then places units,
 * changes ground, weather or owners, and calculates the route again after a change. A costly way
 * lowers the percentage from 100, and a unit that nothing can reach gets 0.
 */
#include "battle/supply/supply_routes.h"

#include "battle/turn/computers_turn.h"
#include "core/players/turn.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>

namespace {

// S is a city of the unit at U; everything else is plain land.
struct Supplies : DrawnField {
    explicit Supplies(const Drawing& rows) : DrawnField(rows) {
        war("Finland", "Soviet Union");
        alliance("Finland", "Sweden");
        Rules::now().complexSupplies = true;
        Turn::now().currPlayer = &player("Finland");
        nation("Finland").town("Lahti", hex('S').PosX, hex('S').PosY);
        at('S').tile->Name = "City";
    }
    float of(const Unit& unit) {
        // The percentage is a stored field; read without this call it would still describe the map
        // before the last change.
        CalculateSupplyRoute(*unit.unitGO);
        return unit.SupplyPercentage;
    }
};

}  // namespace

TEST(SupplyRoutes, CostWhatTheGroundCosts) {
    Supplies field({".......", "S..A..U", "......."});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'U');
    // Six steps over plain land cost 1 each, so 94 arrive. The line counts both ends, hence seven
    // tiles, from the unit back to the city.
    EXPECT_EQ(field.of(unit), 94);
    EXPECT_EQ(unit.unitGO->supplyLine.size(), 7u);
    EXPECT_EQ(unit.unitGO->supplyLine.back(), &field.at('S'));

    for (const auto& tile : field.map().TilesTable) tile->Railroad = true;
    EXPECT_EQ(field.of(unit), 100);
    Turn::now().isBadWeather = true;
    EXPECT_EQ(field.of(unit), 80);
    // Bad weather is still on, so the 70 is what gets through bad weather and snow together.
    field.map().IsWinter = field.map().AllowSnowInWinter = true;
    EXPECT_EQ(field.of(unit), 70);
    field.policy("Finland", Policies::Type::Organized_supplyLines);
    EXPECT_EQ(field.of(unit), 100);
    Turn::now().isBadWeather = false;

    // A city in enemy hands sends nothing, and the old line has to be emptied along with the
    // percentage.
    field.hex('S').ownerPlayer = &field.player("Soviet Union");
    EXPECT_EQ(field.of(unit), 0);
    EXPECT_TRUE(unit.unitGO->supplyLine.empty());
}

TEST(SupplyRoutes, EnemiesCutThem) {
    // The mountains leave one row open, so whatever stands at A can't be gone round.
    Supplies field({"^^^^^^^", "S.A...U", "^^^^^^^"});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'U');
    field.player("Finland").IsComputer = true;
    EXPECT_GT(field.of(unit), 90);
    EXPECT_FALSE(FindSupplyRoute(*unit.unitGO).isCostly);
    field.put("Soviet Union", Kinds::Infantry(), 'A');
    EXPECT_EQ(field.of(unit), 0);
    field.hide('A');  // nobody sees the enemy, but nothing comes through
    EXPECT_EQ(field.of(unit), 0);
    EXPECT_TRUE(FindSupplyRoute(*unit.unitGO).isCostly);
    EXPECT_FALSE(ComputersTurn::now().supplyDepotNeeded) << "whoever looks at it buys nobody a depot";
}

TEST(SupplyRoutes, APontoonTakesThePlaceOfABrokenBridge) {
    Supplies field({"^^^^^^^", "S.A...U", "^^^^^^^"});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'U');
    field.hex('A').IsBridgeDestroyed = true;
    EXPECT_EQ(field.of(unit), 0);
    Unit& pontoon = field.put("Finland", Kinds::Any("Infantry", "FilterBuilding"), 'A');
    EXPECT_EQ(field.of(unit), 0) << "whoever else stands there carries nobody";
    // The same unit is only given the flag, so the flag alone opens the way.
    pontoon.IsPontoonBridge = true;
    EXPECT_GT(field.of(unit), 90);
}

TEST(SupplyRoutes, DepotFeedsWhoeverIsNear) {
    Supplies field({"S~~D..U"});
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'U');
    EXPECT_EQ(field.of(unit), 0);
    Unit depot = Kinds::Any("Infantry", "FilterBuilding");
    depot.IsSupplyDepot = true;
    // The depot is an ally's. Water cuts the city off, and three steps from D leave 97.
    field.put("Sweden", depot, 'D');
    EXPECT_EQ(field.of(unit), 97);
}

TEST(SupplyRoutes, ShipsAndPlanesNeedAPlaceBesideThem) {
    Supplies field({"~~~~~~~", "S.~~~~~", "~~HU~~~", "~~~~~~~"});
    Tile& harbour = field.hex('H');
    field.town("Hanko", harbour.PosX, harbour.PosY).terrain("Harbour", harbour.PosX, harbour.PosY);
    Unit& ship = field.put("Finland", Kinds::Ship(), 'U');
    Unit& plane = field.put("Finland", Kinds::Plane(), 'U');
    EXPECT_EQ(field.of(ship), 100);
    EXPECT_EQ(field.of(plane), 0);
    harbour.NumberOfTurnsAtLowProd = 1;
    EXPECT_EQ(field.of(ship), 0);
    field.terrain("Airport", harbour.PosX, harbour.PosY);
    harbour.NumberOfTurnsAtLowProd = 0;
    EXPECT_EQ(field.of(plane), 100);
    ship.IsTrain = true;
    EXPECT_EQ(field.of(ship), 0);
}

TEST(SupplyRoutes, SimpleSuppliesKnowOnlyEncirclement) {
    Supplies field({"S....", "..E..", ".^U..", "....."});
    // Undoes what the constructor chose, so that the way to S isn't what is measured.
    Rules::now().complexSupplies = false;
    Unit& unit = field.put("Finland", Kinds::Infantry(), 'U');
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    EXPECT_NEAR(field.of(unit), 80, 0.01f) << "nothing comes over a mountain anyway";
}
