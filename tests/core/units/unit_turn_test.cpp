/*
 * Follows a unit from turn to turn, in and out of transports, into the next scenario and into
 * enemy hands. NextTurn reads what the unit did from CurrMP, CurrAutonomy and
 * NumberOfTimesTheUnitMoved and turns it into movement, entrenchment, action points and the fate
 * of its journey. An EmbarkDisembark method is a switch: one call stores the unit's own numbers
 * and puts the transport's in place, the next gives them back. That stored set must not be
 * overwritten with a transport's numbers.
 */
#include "support/battlefield.h"

#include <gtest/gtest.h>

TEST(UnitTurn, RegainsMovementAsFarAsFuelGoes) {
    const struct {
        int16_t fuel;
        int movement;
    } cases[] = {{40, 4}, {2, 2}, {0, 0}};
    for (const auto& row : cases) {
        Unit unit = Kinds::Tank();
        unit.CurrMP = 0;
        unit.CurrAutonomy = row.fuel;
        unit.NextTurn();
        EXPECT_EQ(unit.CurrMP, row.movement) << row.fuel;
    }
}

TEST(UnitTurn, EntrenchesWhileItStays) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    for (int i = 0; i < 5; ++i) unit.NextTurn();
    EXPECT_EQ(unit.EntrenchmentLevel, 3);
    field.policy("Finland", Policies::Type::Dug_deep);
    // The policy lifts the limit from 3 to 5, but on turn 5 it has no effect yet; on turn 6
    // digging goes on.
    field.map().turnCount = 5;
    unit.NextTurn();
    EXPECT_EQ(unit.EntrenchmentLevel, 3);
    field.map().turnCount = 6;
    for (int i = 0; i < 5; ++i) unit.NextTurn();
    EXPECT_EQ(unit.EntrenchmentLevel, 5);
    unit.EntrenchmentLevel = 0;
    // Movement below the full 4 counts as not having stayed, so nothing is dug.
    unit.CurrMP = 1;
    unit.NextTurn();
    EXPECT_EQ(unit.EntrenchmentLevel, 0);
}

TEST(UnitTurn, WhoeverStoodStillOnHisJourneyWaitsForOrders) {
    // A journey is dropped if the unit made no move although its movement was still the full 4, or
    // if it has no fuel. With 3 of 4 left and no move it was merely held up, so it keeps its
    // orders.
    const struct {
        const char* what;
        uint8_t movementLeft;  // of four
        int16_t fuel;
        int16_t moves;
        bool goesOn;
    } cases[] = {{"has walked", 0, 40, 1, true},
                 {"found no way", 4, 40, 0, false},
                 {"is slowed by bad weather", 3, 40, 0, true},
                 {"has no fuel", 0, 0, 0, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        Unit unit = Kinds::Tank();
        unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(1, std::vector{1, 1});
        unit.CurrMP = one.movementLeft;
        unit.CurrAutonomy = one.fuel;
        unit.NumberOfTimesTheUnitMoved = one.moves;
        unit.NextTurn();
        EXPECT_EQ(unit.IsOnJourney(), one.goesOn);
    }
}

TEST(UnitTurn, RetreatCostsTheNextAttack) {
    Unit unit = Kinds::Infantry();
    // The largest int16_t marks a retreat here and is no count of moves. The mark has to be gone
    // after one turn, or the second NextTurn would take the attack away again.
    unit.NumberOfTimesTheUnitMoved = 32767;
    unit.NextTurn();
    EXPECT_EQ(unit.ActionPoints, 1);
    EXPECT_TRUE(unit.HasAttacked);
    unit.NextTurn();
    EXPECT_EQ(unit.ActionPoints, 2);
    EXPECT_FALSE(unit.HasAttacked);
}

TEST(UnitTurn, ActionPointsStayBetweenNoneAndTwo) {
    Unit unit = Kinds::Infantry();
    unit.AddRemoveActionPoints(-5);
    EXPECT_EQ(unit.ActionPoints, 0);
    unit.AddRemoveActionPoints(3);
    EXPECT_EQ(unit.ActionPoints, 2);
}

TEST(UnitTransport, GivesBackWhatTheUnitHad) {
    const struct {
        void (Unit::*change)();
        const char* type;
        int movement;
        int afterOneMove;
    } transports[] = {{&Unit::EmbarkDisembarkTrain, "Tank", 60, 10},
                      {&Unit::EmbarkDisembarkBoat, "Boat", 5, 2},
                      {&Unit::EmbarkDisembarkPlane, "Plane", 8, 1}};
    for (const auto& transport : transports) {
        SCOPED_TRACE(transport.type);
        Unit unit = Kinds::Any("Tank", "FilterAntitank");
        unit.Armour = 20;
        unit.CurrMP = 3;
        unit.EntrenchmentLevel = 2;
        (unit.*transport.change)();
        EXPECT_EQ(unit.Type, transport.type);
        EXPECT_EQ(unit.CurrMP, transport.movement);
        EXPECT_EQ(unit.EntrenchmentLevel, 0);
        (unit.*transport.change)();
        EXPECT_EQ(unit.Type, "Tank");
        EXPECT_EQ(unit.MaxMP, 4);
        // 3 points were left on boarding and 3 come back, so a ride does not refill movement.
        EXPECT_EQ(unit.CurrMP, 3);
        EXPECT_EQ(unit.MaxAutonomy, 40);

        // A unit that has moved gets a shorter ride, 10 instead of 60 by train, and counts as
        // unmoved aboard. Leaving brings HasMoved back, so boarding cannot wipe out the earlier
        // move.
        unit.HasMoved = true;
        unit.NumberOfTimesTheUnitMoved = 1;
        (unit.*transport.change)();
        EXPECT_EQ(unit.CurrMP, transport.afterOneMove);
        EXPECT_FALSE(unit.HasMoved);
        (unit.*transport.change)();
        EXPECT_TRUE(unit.HasMoved);
    }
}

TEST(UnitTransport, StepFromTheTrainOntoAShipOrPlane) {
    for (const auto board : {&Unit::EmbarkDisembarkBoat, &Unit::EmbarkDisembarkPlane}) {
        Unit unit = Kinds::Infantry();
        // Boarding from the train must undo the train first; otherwise its 60 movement points
        // would be stored as the unit's own.
        unit.EmbarkDisembarkTrain();
        (unit.*board)();
        EXPECT_FALSE(unit.IsTrain);
        (unit.*board)();
        EXPECT_EQ(unit.MaxMP, 4);
        EXPECT_EQ(unit.CurrMP, 4);
        EXPECT_EQ(unit.MaxAutonomy, 40);
    }
}

TEST(UnitTransport, ParatroopersBeginTheNextScenarioInTheirPlanes) {
    Unit unit = Kinds::Infantry();
    unit.IsParatrooper = true;
    // In the second round the unit already sits in its plane. Boarding again must neither switch
    // it back to infantry nor store the plane's 8 as its own movement.
    for (int scenario = 0; scenario < 2; ++scenario) {
        unit.NextScenario();
        EXPECT_EQ(unit.Type, "Plane");
        EXPECT_EQ(unit.CurrMP, 8);
    }
    unit.EmbarkDisembarkPlane();
    EXPECT_EQ(unit.MaxMP, 4);
    EXPECT_EQ(unit.MaxAutonomy, 40);
}

TEST(UnitCapture, KeepsAQuarterOfItsClassesHealth) {
    // A quarter is rounded down but never below 1: 10 gives 2, and 2 gives 1 instead of 0.
    const std::pair<int, int> cases[] = {{100, 25}, {10, 2}, {2, 1}};
    for (const auto& [most, left] : cases) {
        Unit unit = Kinds::Infantry();
        unit.BaseMaxHP = most;
        unit.Lvl = 4;
        unit.XP = 80;
        unit.EmbarkDisembarkTrain();
        unit.ResetForCapture();
        EXPECT_FALSE(unit.IsTrain);
        EXPECT_EQ(unit.CurrHP, left);
        EXPECT_EQ(unit.MaxHP, most);
        EXPECT_EQ(unit.Lvl, 1);
    }
}

TEST(UnitCapture, AnswersForNoGoalOfItsFormerOwner) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Tank(), 1, 1);
    auto& goals = field.map().listOfUnitsThatNeedToBeKilled;
    // The map's key is the shared pointer to the unit itself. Capture has to put another object,
    // still owned by Finland, in its place, so that the goal stays while the captured unit leaves
    // it.
    goals[field.at(1, 1).GroundUnit] = unit.IsKillGoal = true;
    unit.PricePaid = 400;
    unit.ResetForCapture();
    EXPECT_FALSE(unit.IsKillGoal);
    ASSERT_EQ(goals.size(), 1u);
    EXPECT_NE(goals.begin()->first.get(), &unit);
    EXPECT_EQ(goals.begin()->first->OwnerName, "Finland");
    EXPECT_TRUE(goals.begin()->second);
    EXPECT_EQ(unit.PricePaid, 100) << "a quarter of it is left";
}

TEST(UnitMoves, DependOnTurnAndKind) {
    Battlefield field(3, 3);
    Unit& unit = field.put("Finland", Kinds::Infantry(), 1, 1);
    EXPECT_TRUE(unit.CanMove());
    unit.HasMoved = true;
    unit.NumberOfTimesTheUnitMoved = 1;
    EXPECT_FALSE(unit.CanMove());
    unit.IsRecon = true;
    EXPECT_TRUE(unit.CanMove());
    // Recon gives a further move, but not aboard a train. The policy below allows a second move
    // even there, and after two the unit is done.
    unit.IsTrain = true;
    EXPECT_FALSE(unit.CanMove());
    unit.IsRecon = false;
    field.policy("Finland", Policies::Type::Careful_planning);
    EXPECT_TRUE(unit.CanMove());
    unit.NumberOfTimesTheUnitMoved = 2;
    EXPECT_FALSE(unit.CanMove());
}
