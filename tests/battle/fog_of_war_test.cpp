/*
 * Draws the fog of war along one column of ten hexes as a string and compares it with what each
 * situation should show. Most tests call seen(), which refreshes the relations between the
 * players, works out the fog and reads each hex twice: for the rules, which follow the player
 * whose turn it is, and for the screen, which follows the seated player. Tests change the shared
 * Rules, Turn and Seats between calls, so a string holds only for the state built up above it, and
 * later checks in a test rest on the earlier ones.
 */
#include "battle/sight/fog_of_war.h"

#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/turn/map_refresh.h"
#include "battle/unit_orders.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// A column of land: a Finnish town at its south end, a Soviet one further north.
class FogOfWar : public testing::Test {
  protected:
    // Sweden is an ally without a town and without a war of its own, so it adds sight only once a
    // test puts down a unit for it. The stricter rule is not touched here; tests that count single
    // hexes switch it on themselves.
    FogOfWar() {
        field.war("Finland", "Soviet Union");
        field.alliance("Finland", "Sweden");
        field.nation("Finland").town("Helsinki", 2, 0);
        field.nation("Soviet Union").town("Leningrad", 2, 9);
        TakeTurn(field.player("Finland"));
        Rules::now().fogOfWar = true;
    }
    // Row by row from the south: R seen by rules, S on the screen, B by both.
    std::string seen(Opening turn = Opening::New) {
        // Tests change treaties and the current player directly, so the relations noted on the
        // players are brought up to date before the fog is worked out.
        RefreshAlliancesAndWarsForCurrentPlayers();
        DoMapFogOfWar(turn);
        std::string text;
        for (int row = 0; row < 10; ++row) {
            const Tile& tile = field.at(2, row);
            const bool isOnScreen = !tile.tileGO->isInFogOfWar();
            text += tile.isVisible() ? (isOnScreen ? 'B' : 'R') : (isOnScreen ? 'S' : '.');
        }
        return text;
    }

    Battlefield field{5, 10};
};

}  // namespace

TEST_F(FogOfWar, LiftsOverLandAndTownsOfOnesSide) {
    EXPECT_EQ(seen(), "BBBBB.....");
    Turn::now().currPlayer = &field.player("Soviet Union");
    // The turn has passed to the enemy while Finland keeps its seat: the rules now see rows 5 to
    // 9, the screen still shows rows 0 to 4.
    EXPECT_EQ(seen(), "SSSSSRRRRR");
    // With nobody seated the screen follows the player whose turn it is, so both views agree
    // again.
    Seats::now().SitDown(nullptr);
    EXPECT_EQ(seen(), ".....BBBBB");
    Rules::now().stricterFogOfWar = true;
    // Under the stricter rule land lifts nothing by itself. The town at row 9 shows its own hex
    // and one around it, which leaves rows 8 and 9.
    EXPECT_EQ(seen(), "........BB");
    field.put("Soviet Union", Kinds::Infantry(), 2, 5);
    // Infantry in good weather looks two hexes far: rows 3 to 7 from row 5, joined to the town's
    // rows 8 and 9.
    EXPECT_EQ(seen(), "...BBBBBBB");
    EXPECT_TRUE(field.at(2, 5).GroundUnit->unitGO->listOfNewlyDiscoveredTiles.empty());
    Rules::now().fogOfWar = false;
    EXPECT_EQ(seen(), "BBBBBBBBBB");
}

TEST_F(FogOfWar, ComputersBetweenTwoPeopleShowTheNextOneNothingNew) {
    Player &here = field.player("Finland"), &next = field.player("Sweden");
    field.player("Soviet Union").IsComputer = true;
    here.IsComputer = next.IsComputer = false;
    field.game.offlinePBEM = true;
    Turn::now().currPlayer = &field.player("Soviet Union");
    EXPECT_EQ(seen(), "SSSSSRRRRR") << "they are friends";
    // Each player keeps his own list of allies, so the friendship has to go from both sides.
    here.AlliedPlayers.reset();
    next.AlliedPlayers.reset();
    EXPECT_EQ(seen(), ".....RRRRR");

    field.nation("Norway");
    field.alliance("Sweden", "Norway");
    field.war("Norway", "Soviet Union");
    Seats::now().SitDown(&next);  // Sweden has just played, and Finland is next
    Turn::now().currPlayer = &field.player("Norway");
    field.player("Norway").IsComputer = PlayerSettings::Instance().IsQuickMovement = true;
    UnitGO& friendly = *field.put("Norway", Kinds::Infantry(), 2, 7).unitGO;
    // For the rules the infantry at row 7 sees rows 5 to 9. The screen stays dark although Norway
    // is an ally of the seated Sweden, because the next person to look at it is Finland, which has
    // no treaty with Norway.
    EXPECT_EQ(seen(), ".....RRRRR");
    FindPotentialTiles(friendly);
    ASSERT_TRUE(MoveUnitToTile(friendly, *field.at(2, 6).tileGO));
    EXPECT_TRUE(friendly.tileGO->isInFogOfWar()) << "his friends walk unseen, too";
}

TEST_F(FogOfWar, WhoeverPlaysThePersonSeesWithHisOwnUnits) {
    Rules::now().stricterFogOfWar = true;
    field.put("Sweden", Kinds::Infantry(), 2, 4);
    Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 2, 5);
    // The town gives rows 0 and 1, the Swedish infantry at row 4 gives rows 2 to 6: the units of
    // allies count as well.
    EXPECT_EQ(seen(), "BBBBBBB...");
    Turn::now().currPlayer = &field.player("Soviet Union");
    // The enemy's infantry sees rows 3 to 7 and his town rows 8 and 9, while the screen keeps rows
    // 0 to 6. They overlap in rows 3 to 6.
    EXPECT_EQ(seen(), "SSSBBBBRRR");
    Turn::now().isBadWeather = true;
    // Bad weather cuts infantry to one hex, so the two units reach rows 3 to 5 and rows 4 to 6.
    // Towns keep their reach, and rows 2 and 7 fall between.
    EXPECT_EQ(seen(), "SS.SBBR.RR");
    // Sight is counted from the counter that a hex holds, so clearing this pointer takes the
    // enemy's view away although the unit itself still exists.
    enemy.unitGO->tileGO->groundUnitGO = nullptr;  // the enemy has left the hex
    EXPECT_EQ(seen(), "SS.SSS..RR");
}

TEST_F(FogOfWar, ContactsAreMarkedWhileTheyAreHeardAndHidden) {
    Rules::now().stricterFogOfWar = true;
    Unit radar = Kinds::Infantry();
    radar.IsRADAR = true;
    radar.Range = 5;
    field.put("Finland", radar, 2, 1);
    field.put("Soviet Union", Kinds::Plane(), 2, 5);
    TileGO& hex = *field.at(2, 5).tileGO;
    // A hex may have no extras at all, which counts as not marked.
    const auto isMarked = [&] { return hex.extras() && hex.extras()->spottedUnit; };
    // The plane is four hexes from the radar, within its range of five, so it is heard. The radar
    // infantry itself sees no further than row 3, so the plane's hex stays hidden and carries the
    // mark.
    EXPECT_EQ(seen(), "BBBB......");
    EXPECT_TRUE(isMarked());
    DiplomacyChanged(false);
    EXPECT_TRUE(isMarked());
    ResetRadarSpottings();
    EXPECT_FALSE(isMarked());
    field.put("Finland", Kinds::Infantry(), 2, 4);
    // The second infantry sees rows 2 to 6, the plane's hex among them, and a hex in plain sight
    // gets no mark.
    EXPECT_EQ(seen(), "BBBBBBB...");
    EXPECT_FALSE(isMarked());
}

TEST_F(FogOfWar, ConvoyRouteShowsOnlyItself) {
    Rules::now().stricterFogOfWar = true;
    Tile& route = field.at(2, 0);
    route.Type = "Sea";
    route.MoneyProductionPerTurn = 5;
    route.SetRuntimeOptimizations();
    // A town on land would show row 1 too; as a sea hex that earns money it lifts the fog from its
    // own hex alone.
    EXPECT_EQ(seen(), "B.........");
}

TEST_F(FogOfWar, WhatWasSeenThisTurnComesBackAfterALoad) {
    Rules::now().stricterFogOfWar = true;
    // The field has columns 0 to 4 and rows 0 to 9, so {-1, 3}, {2, 10} and {5, 0} lie just
    // outside it and have to be passed over. Only rows 5 and 6 can come back.
    field.player("Finland").ClearedFOW = {{2, 5}, {-1, 3}, {2, 10}, {5, 0}, {2, 6}};
    EXPECT_EQ(seen(), "BB........");
    EXPECT_EQ(seen(Opening::Resumed), "BB...BB...");
    Seats::now().SitDown(&field.player("Soviet Union"));
    // The noted hexes are Finland's, whose turn it is, so they return for the rules only. The
    // screen shows what the seated Soviet player sees from his town.
    EXPECT_EQ(seen(Opening::Resumed), "RR...RR.SS");
    EXPECT_EQ(field.player("Finland").ClearedFOW.size(), 5u) << "noted once";
}

// In bad weather the plane sees nothing but the hex below.
TEST_F(FogOfWar, TheWayOfAPlaneStaysClearAfterALoadUnlessItWasTakenBack) {
    Rules::now().stricterFogOfWar = PlayerSettings::Instance().IsQuickMovement = true;
    Turn::now().isBadWeather = true;
    UnitGO& plane = *field.put("Finland", Kinds::Plane(), 2, 1).unitGO;
    EXPECT_EQ(seen(), "BB........");
    const auto fly = [&] {
        FindPotentialTiles(plane);
        EXPECT_TRUE(MoveUnitToTile(plane, *field.at(2, 5).tileGO));
    };
    fly();
    UndoMove(plane);
    // Undoing the move also withdraws the hexes that the flight had cleared, otherwise rows 2 to 5
    // would come back here.
    EXPECT_EQ(seen(Opening::Resumed), "BB........");
    fly();
    EXPECT_EQ(seen(Opening::Resumed), "BBBBBB....");
    DiplomacyChanged(false);
    EXPECT_FALSE(field.at(2, 5).tileGO->isInFogOfWar()) << "nor does a treaty cover it";
}

TEST_F(FogOfWar, ALoadWakesNobodyButANewWarDoes) {
    Unit& guard = field.put("Finland", Kinds::Infantry(), 2, 5);
    field.put("Soviet Union", Kinds::Infantry(), 2, 6);
    guard.AsleepState = AsleepStates::SLEEP;
    guard.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{0, 0}});
    // Called for its effects, not for the string: an enemy stands next to the guard, and a resumed
    // turn must still leave its sleep and its waypoints alone.
    seen(Opening::Resumed);
    EXPECT_EQ(guard.AsleepState, AsleepStates::SLEEP);
    EXPECT_TRUE(guard.HasWaypoints());
    DiplomacyChanged(false);
    EXPECT_EQ(guard.AsleepState, AsleepStates::NONE);
    EXPECT_FALSE(guard.HasWaypoints()) << "it stays where it was to wait for the enemy";
}

TEST_F(FogOfWar, OnesOwnUnitIsSeenWhoeverFoughtAboveIt) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 2, 1);
    Unit& plane = field.put("Soviet Union", Kinds::Plane(), 2, 1);
    // Both settings of the air and ground switch are tried after the enemy plane was put on top,
    // since neither may hide the player's own tank.
    for (const bool isAirChosen : {false, true}) {
        ShowAbove(*plane.unitGO);
        CounterView::now().showAirUnit = isAirChosen;
        seen();
        EXPECT_TRUE(tank.unitGO->IsCounterShown());
        EXPECT_FALSE(plane.unitGO->IsCounterShown());
    }
}

TEST_F(FogOfWar, LandFollowsTheNearestTown) {
    // Writes the first letter of each land owner's name. Sweden and the Soviet Union share the S,
    // so where that matters the tests compare the owner itself.
    const auto owners = [&] {
        ProcessFogOfWar(true);
        std::string text;
        for (int row = 0; row < 10; ++row) {
            const Player* owner = field.at(2, row).terrainOwner;
            text += owner ? owner->Name.text()[0].toLatin1() : '-';
        }
        return text;
    };
    EXPECT_EQ(owners(), "FFFFFSSSSS");
    field.at(2, 0).ownerPlayer = field.at(2, 0).terrainOwner = &field.player("Sweden");  // the new owner
    field.at(2, 0).OwnerName = "Sweden";
    EXPECT_EQ(field.at(2, 3).isOccupied, false);
    EXPECT_EQ(owners(), "SSSSSSSSSS");
    EXPECT_EQ(field.at(2, 3).terrainOwner, &field.player("Sweden"));
    // Row 3 has passed from Finland to Sweden and counts as occupied; row 7 kept its Soviet owner
    // and does not.
    EXPECT_TRUE(field.at(2, 3).isOccupied);
    EXPECT_FALSE(field.at(2, 7).isOccupied);
    for (Tile* town : {&field.at(2, 0), &field.at(2, 9)}) town->ownerPlayer = nullptr;
    // Land around a town without an owner stays whose it was
    EXPECT_EQ(field.at(2, 3).terrainOwner, &field.player("Sweden"));
}

TEST_F(FogOfWar, RelationsAreNotedForAll) {
    Turn::now().currPlayer = &field.player("Sweden");
    RefreshAlliancesAndWarsForCurrentPlayers();
    const Player& finland = field.player("Finland");
    const Player& russia = field.player("Soviet Union");
    // Finland counts as an ally of the human player although it is that player itself, and the
    // Soviet Union is at war with it but has no relation with Sweden, whose turn it is.
    EXPECT_TRUE(finland.isAlliedWithCurrentPlayer && finland.isAlliedWithHumanPlayer);
    EXPECT_TRUE(russia.noRelationWithCurrentPlayer && russia.isAtWarWithHumanPlayer);
}
