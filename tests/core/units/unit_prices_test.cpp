/*
 * Checks what a unit costs: its purchase price, production and upgrade time, veterancy option,
 * manpower and upkeep. CalculateAndSetUnitPrice and CalculateAndSetManpowerCost write their
 * results into the unit, while the time and upkeep methods return theirs. For a purchase price the
 * statistics or CustomCost give the base, options and policies turn it into Cost, and sums worked
 * out from statistics are rounded up to a multiple of 5.
 */
#include "core/units/unit_catalogue.h"
#include "support/battlefield.h"
#include "support/fresh_settings.h"

#include <gtest/gtest.h>

TEST(Prices, RoundUpToFive) {
    // Multiples of 5 stay as they are, and a negative number becomes 0 rather than -5.
    const std::pair<int, int> cases[] = {{0, 0}, {1, 5}, {12, 15}, {100, 100}, {-7, 0}};
    for (const auto& [number, rounded] : cases) EXPECT_EQ(Utils::RoundUp(number), rounded) << number;
}

TEST(Prices, FollowStatisticsOptionsAndPolicies) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    unit.CalculateAndSetUnitPrice();
    // 32 for movement, 40 for attacks on planes, 20 for fuel, 40 for range, 20 for sight, 40 for attacks
    EXPECT_EQ(unit.Cost, 195);
    // The custom cost takes the place of the 195. Being a core unit doubles Cost but leaves
    // baseUnitCost at 100, and the two policies below together take 15 % off the 200.
    unit.CustomCost = 100;
    unit.IsCoreUnit = true;
    unit.CalculateAndSetUnitPrice();
    EXPECT_EQ(unit.baseUnitCost, 100);
    EXPECT_EQ(unit.Cost, 200);
    field.policy("Finland", Policies::Type::Army_training);
    field.policy("Finland", Policies::Type::Infantry_focus);
    unit.CalculateAndSetUnitPrice();
    EXPECT_EQ(unit.Cost, 170);
}

TEST(Prices, CommandersCostHeadquartersPoints) {
    const FreshSettings freshSettings;
    Rules::now().policies = true;
    Unit commander = Kinds::Infantry();
    commander.IsCommander = true;
    commander.CalculateAndSetUnitPrice();
    EXPECT_EQ(commander.Cost, 100);
    commander.SoftDamage = commander.HardDamage = 5;
    commander.AirDamage = 0;
    commander.CalculateAndSetUnitPrice();
    EXPECT_EQ(commander.Cost, 30);
}

TEST(Prices, BigShipsAndGunsCostMore) {
    const auto price = [](const Unit& kind, const char* name, int16_t soft = 20) {
        Unit unit = kind;
        unit.Name = name;
        unit.BaseSoftDamage = soft;
        unit.CalculateAndSetUnitPrice();
        return unit.Cost;
    };
    // body 40 + 40 + 8 + 90 = 178, attack 40
    EXPECT_EQ(price(Kinds::Ship(), "Cruiser"), 220);
    // With the same statistics, the word destroyer lowers the 220 and battleship raises it.
    EXPECT_EQ(price(Kinds::Ship(), "Alpha-class destroyer"), 175);
    EXPECT_EQ(price(Kinds::Ship(), "Battleship"), 345);
    EXPECT_EQ(price(Kinds::Gun(), "Howitzer", 14), 190);
    EXPECT_EQ(price(Kinds::Gun(), "Howitzer", 30), 370);
}

TEST(Production, TakesItsTurns) {
    const auto turns = [](Unit unit, const std::function<void(Unit&)>& change) {
        change(unit);
        return int(unit.GetProductionTime());
    };
    EXPECT_EQ(turns(Kinds::Infantry(), [](Unit&) {}), 1);
    EXPECT_EQ(turns(Kinds::Infantry(), [](Unit& u) { u.IsMine = true, u.MaxMP = 0; }), 0);
    EXPECT_EQ(turns(Kinds::Any("Infantry", "FilterBuilding"), [](Unit& u) { u.MaxMP = 0; }), 4);
    EXPECT_EQ(turns(Kinds::Ship(), [](Unit& u) { u.IsCarrier = u.IsPrototype = true; }), 30);
    EXPECT_EQ(turns(Kinds::Tank(), [](Unit& u) { u.HardDamage = 70, u.Armour = 95; }), 3);
    // 100 turns, raised for a prototype and an elite unit, pass 255 and stop there instead of
    // wrapping round.
    EXPECT_EQ(turns(Kinds::Tank(),
                    [](Unit& u) { u.CustomTurnProduction = 100, u.IsPrototype = u.IsEliteUnit = true; }),
              255);
}

TEST(Production, UpgradeOfAShipWithARecord) {
    Battlefield field(3, 3);
    Unit& cruiser = field.put("Finland", Kinds::Ship(), 1, 1);
    cruiser.Name = "Heavy cruiser";
    cruiser.TotalKill = 1;
    EXPECT_EQ(cruiser.GetUpgradeProductionTime(Kinds::Ship(), 0), 5);
    // The 8 passed in wins over the 5 turns the upgrade would otherwise take. The policy below
    // brings those 5 down to 2.
    EXPECT_EQ(cruiser.GetUpgradeProductionTime(Kinds::Ship(), 8), 8);
    field.policy("Finland", Policies::Type::Recruitment_boost_naval);
    EXPECT_EQ(cruiser.GetUpgradeProductionTime(Kinds::Ship(), 0), 2);
}

TEST(Production, VeteransHaveTheirPrice) {
    // The factor depends on type and base price, and fractions are dropped: 350 * 1.35 = 472.5
    // gives 472. Infantry at exactly 300 pays 2.5 times its base, but at 301 only twice, so the
    // dearer unit has the cheaper option.
    const std::tuple<const char*, int, int> cases[] = {{"Tank", 450, 450},     {"Tank", 350, 472},
                                                       {"Infantry", 200, 400}, {"Infantry", 300, 750},
                                                       {"Infantry", 301, 602}, {"AA", 50, 125}};
    for (const auto& [type, base, price] : cases) {
        Unit unit = Kinds::Any(type, "");
        unit.baseUnitCost = base;
        EXPECT_EQ(unit.GetVeterancyOptionCost(), price) << type << base;
    }
}

TEST(Manpower, FollowsTheName) {
    Battlefield field(1, 1);
    const auto men = [](Unit unit, const char* name) {
        unit.Name = name;
        unit.CalculateAndSetManpowerCost();
        return unit.manpowerCost;
    };
    EXPECT_EQ(men(Kinds::Infantry(), "Militia"), 5000);
    // Names are matched with their case, so militia in small letters misses the 5000 of Militia.
    EXPECT_EQ(men(Kinds::Infantry(), "militia"), 15000);
    EXPECT_EQ(men(Kinds::Infantry(), "Garrison"), 2500);
    EXPECT_EQ(men(Kinds::Ship(), "Alpha-class battleship"), 10000);
    Unit american = Kinds::Ship();
    american.Country = "USA";
    EXPECT_EQ(men(american, "Alpha-class heavy cruiser"), 3750);
    EXPECT_EQ(men(Kinds::Any("Plane", "FilterBomber"), "Barrage balloon"), 500);
}

TEST(Upkeep, ReserveCostsLess) {
    Unit tank = Kinds::Tank();
    tank.CustomCost = 1000;
    EXPECT_EQ(tank.GetUpkeepCost(true), 25);
    tank.IsMechanized = true;
    EXPECT_EQ(tank.GetUpkeepCost(true), 66);  // 5.5 % of 1200
    tank.IsReserve = true;
    // The flag says whether being in reserve counts: with true the 66 are halved to 33, with false
    // they stay.
    EXPECT_EQ(tank.GetUpkeepCost(true), 33);
    EXPECT_EQ(tank.GetUpkeepCost(false), 66);
    // A unit still in production costs no upkeep.
    tank.TurnToProduce = 1;
    EXPECT_EQ(tank.GetUpkeepCost(true), 0);
    tank.CustomUpkeepValue = -1;
    EXPECT_EQ(tank.GetUpkeepCost(false), 0);
}

TEST(Upkeep, CoreUnitsOfACampaignCostATenthInReserve) {
    Battlefield field(1, 1);
    field.map().IsCampaign = true;
    Unit tank = Kinds::Tank();
    tank.CustomCost = 10'000;
    tank.IsReserve = tank.IsCoreUnit = true;
    EXPECT_NEAR(tank.GetUpkeepCost(true), 0.1 * tank.GetUpkeepCost(false), 1);
}
