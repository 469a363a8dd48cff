/*
 * Checks the rules that decide what a unit may do: redeploy, be upgraded, change its transport,
 * appear in the store and hold enemies in its zone. The functions whose names begin with Ask
 * return a reason against the action, so isGiven() being true means a refusal and false means
 * consent. Most tests start from a permitted or refused case and change one circumstance at a time
 * on the same battlefield, so the order of their lines matters. One test carries a redeployment
 * out and checks the unit, the hex, the money and the message to other players.
 */
#include "battle/army.h"
#include "battle/unit_upgrade.h"
#include "ports/peers.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(Redeployment, IsPaidAndNeedsQuiet) {
    Battlefield field(9, 9);
    field.war("Finland", "Soviet Union");
    Unit& unit = field.put("Finland", Kinds::Infantry(), 2, 2);
    unit.Cost = 125;
    field.player("Finland").MoneyAmount = 12;
    // A tenth of the cost, with the fraction dropped: 125 / 10 = 12.5 becomes 12. The player owns
    // exactly that much, which is enough.
    EXPECT_EQ(unit.GetRedeployCost(), 12);
    EXPECT_FALSE(AskRedeploy(unit).isGiven());
    // Three hexes away an enemy doesn't disturb the redeployment; the plane two hexes away does.
    field.put("Soviet Union", Kinds::Infantry(), 2, 5);
    EXPECT_FALSE(AskRedeploy(unit).isGiven());
    field.put("Soviet Union", Kinds::Plane(), 2, 4);
    EXPECT_TRUE(AskRedeploy(unit).isGiven());
    // Takes the plane off the map again, so that the next refusal can come only from the hex's new
    // owner.
    field.at(2, 4).AirUnit = nullptr;
    field.at(2, 2).ownerPlayer = &field.player("Soviet Union");
    EXPECT_TRUE(AskRedeploy(unit).isGiven());
}

TEST(Redeployment, EmptiesTheHexAndBeginsTheWait) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    unit.Cost = 100;
    // The unit starts moved, embarked and submerged, because none of this may follow it into the
    // reserve.
    unit.HasMoved = true;
    unit.EmbarkDisembarkBoat();
    unit.IsSubmerged = true;
    field.player("Finland").MoneyAmount = 50;
    PortRecorder ports;
    RedeployUnit(unit, true);
    EXPECT_TRUE(unit.IsReserve);
    EXPECT_EQ(unit.unitGO, nullptr);
    EXPECT_EQ(unit.Type, "Infantry");
    EXPECT_EQ(unit.TurnToProduce, 3);
    EXPECT_FALSE(unit.HasMoved || unit.IsSubmerged);
    // The map's record and the hex on the board each refer to the unit, and both references have
    // to go.
    EXPECT_EQ(field.at(1, 1).GroundUnit, nullptr);
    EXPECT_EQ(field.at(1, 1).tileGO->groundUnitGO, nullptr);
    // 100 / 10 = 10 is paid out of 50.
    EXPECT_EQ(field.player("Finland").MoneyAmount, 40);
    EXPECT_FALSE(ports.calls().filter("RPC_RedeployUnit").isEmpty());
}

TEST(Upgrades, NeedAFriendlyTownWithoutEnemies) {
    Battlefield field(5, 5);
    field.war("Finland", "Soviet Union");
    Unit& unit = field.put("Finland", Kinds::Infantry(), 2, 2);
    EXPECT_TRUE(AskForUpgrades(unit).isGiven());
    field.nation("Finland").town("Viipuri", 2, 2);
    EXPECT_FALSE(AskForUpgrades(unit).isGiven());
    // A building next to the town is no threat. The same enemy counts as one as soon as its filter
    // type is that of a tank.
    Unit& enemy = field.put("Soviet Union", Kinds::Any("Tank", "FilterBuilding"), 2, 3);
    EXPECT_FALSE(AskForUpgrades(unit).isGiven());
    enemy.FilterType = "FilterTank";
    EXPECT_TRUE(AskForUpgrades(unit).isGiven());
}

TEST(Upgrades, ShipsNeedABigHarbour) {
    Battlefield field(5, 5);
    Unit& ship = field.put("Finland", Kinds::Ship(), 2, 2);
    // The ship lies beside the harbour, not in it, and that is near enough.
    field.nation("Finland").town("Hanko", 2, 3).terrain("Harbour", 2, 3);
    EXPECT_FALSE(AskForUpgrades(ship).isGiven());
    field.at(2, 3).Name = "Small harbour";
    EXPECT_TRUE(AskForUpgrades(ship).isGiven());
    field.at(2, 3).Name = "Harbour";
    // The name is right again, so the refusal now comes from the harbour's low production.
    field.at(2, 3).NumberOfTurnsAtLowProd = 2;
    EXPECT_TRUE(AskForUpgrades(ship).isGiven());
}

TEST(Upgrades, PlanesFindWhatTheyNeedWhereReinforcementsArrive) {
    Battlefield field(5, 5);
    Unit& plane = field.put("Finland", Kinds::Plane(), 2, 2);
    field.nation("Finland").town("Malmi", 2, 2);
    EXPECT_TRUE(AskForUpgrades(plane).isGiven());
    // The town alone wasn't enough for a plane; the mark for reinforcements on its hex is.
    field.at(2, 2).IsReinforcementTile = true;
    EXPECT_FALSE(AskForUpgrades(plane).isGiven());
}

TEST(TransportOptions, DependOnYearCountryAndGait) {
    Battlefield field(3, 3);
    Unit& infantry = field.put("Great Britain", Kinds::Infantry(), 1, 1);
    infantry.MovementSound = "Marching";
    // Moves the whole map to the first of January, since the transport rules read the date from
    // there.
    const auto inYear = [&](int year) -> Battlefield& {
        field.map().Date = Date(year, 1, 1);
        return field;
    };
    inYear(1940);
    EXPECT_TRUE(infantry.CanBeMotorized());
    EXPECT_FALSE(infantry.CanBeMechanized());
    EXPECT_FALSE(infantry.CanBeHorseTowed());
    inYear(1941);
    EXPECT_TRUE(infantry.CanBeMechanized());
    infantry.MovementSound = "Motorbike";
    EXPECT_FALSE(infantry.CanBeMotorized());

    // This gun stands on no hex and has no owner. The year is still 1941, too late for horses; in
    // 1935 they are allowed.
    Unit gun = Kinds::Gun();
    gun.MaxMP = 1;
    gun.SoftDamage = 25;
    gun.Range = 3;
    EXPECT_FALSE(gun.CanBeHorseTowed());
    EXPECT_TRUE(gun.CanBeMotorized());
    inYear(1935);
    EXPECT_TRUE(gun.CanBeHorseTowed());
}

TEST(Store, ClassesAreForSomePlayers) {
    Player human;
    Player computer;
    computer.IsComputer = true;
    Unit unit;
    unit.AvailabilityOption = AvailabilityOptions::AI;
    EXPECT_TRUE(unit.IsAvailable(&computer));
    EXPECT_FALSE(unit.IsAvailable(&human));
    // Without a player the question of who may buy is left out, but a removed class stays
    // unavailable even then.
    EXPECT_TRUE(unit.IsAvailable(nullptr));
    unit.IsRemoved = true;
    EXPECT_FALSE(unit.IsAvailable(nullptr));
}

TEST(Store, ManpowerReadsInThousands) {
    const std::pair<int, const char*> cases[] = {
        {0, "0"}, {15000, "15 K"}, {2500, "2.5 K"}, {1234, "1.23 K"}};
    for (const auto& [men, text] : cases) {
        Unit unit;
        unit.manpowerCost = men;
        EXPECT_EQ(unit.GetFormattedManpowerCost(), text);
    }
}

TEST(ZoneOfControl, HoldsEnemiesOfTheSameElement) {
    Battlefield field(5, 5);
    field.war("Finland", "Soviet Union");
    Unit& guard = field.put("Finland", Kinds::Infantry(), 2, 2);
    Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 2, 3);
    EXPECT_TRUE(guard.CanApplyZoneOfControl(enemy));
    EXPECT_FALSE(guard.CanApplyZoneOfControl(field.put("Finland", Kinds::Infantry(), 1, 1)));
    EXPECT_FALSE(guard.CanApplyZoneOfControl(field.put("Soviet Union", Kinds::Ship(), 0, 0)));
    // The limit lies between these two values: 35 is too weak to hold anybody, 36 is enough.
    guard.CurrHP = 35;
    EXPECT_FALSE(guard.CanApplyZoneOfControl(enemy));
    guard.CurrHP = 36;
    EXPECT_TRUE(guard.CanApplyZoneOfControl(enemy));
    // Health is still 36 here, so the name alone takes the zone away.
    guard.Name = "Garrison";
    EXPECT_FALSE(guard.CanApplyZoneOfControl(enemy));
}
