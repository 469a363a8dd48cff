/*
 * Moves a unit over small maps drawn with letters and checks where it stops, which waypoints it
 * keeps and what its player is told. A letter names a hex, and the unit under test starts on A.
 * Waypoints are set first, then MoveToWayPoint walks one turn's part of the way, and NextTurn has
 * to follow before the unit can go on. Orders given by hand run through the field's order and may
 * shorten the list, while DescribeHalt answers why a unit waits. Rules and PlayerSettings are
 * reached through global accessors, so tests set the switches they depend on after building the
 * field.
 */
#include "battle/moves/waypoints.h"

#include "battle/moves/kept_waypoints.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk_field.h"
#include "battle/unit_orders.h"
#include "core/world/notification.h"
#include "i18n/translate.h"

// Follows one tank over several turns at two hexes a turn: A to b, b to d, d to F. The first turn
// is a hex short because the second hex, c, is taken by a friend, whom a unit may pass but not end
// its move on.
TEST(Waypoints, AUnitGoesOnEachTurnUntilItArrives) {
    WalkField field({"AbcdeF~G"}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    // The way is planned with the tank's speed on open land, and each turn's part with the plain costs.
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 2;
    field.send('F');
    field.put("Finland", Kinds::Gun(), 'c');
    // Both b and c are within reach here, but c is occupied, so the move ends on b. The second
    // call below finds the turn's move already made and changes nothing.
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b') << "short of the friend";
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b') << "once a turn";
    field.unit.NextTurn();
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'd') << "past the friend";
    field.unit.NextTurn();
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'F');
    // Reaching the last waypoint removes it, so the list is empty and not left pointing at the hex
    // where the unit stands.
    EXPECT_TRUE(field.unit.Waypoints->empty());
    field.unit.NextTurn();
    // G lies behind the water hex, where a tank finds no way. The call has to leave HasMoved
    // false, so that the failed attempt doesn't use up the turn.
    field.send('G');
    MoveToWayPoint(field.unitGO);
    EXPECT_FALSE(field.unit.HasMoved);
    // One message comes from the arrival at F and one from the failed way to G. They are read in
    // that order, and the first carries the position of the hex that was reached.
    ASSERT_EQ(field.map().Notifications.size(), 2u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_REACHED_DESTINATION);
    EXPECT_EQ(field.map().Notifications[0]->PosX, float(field.at('F').position().x()));
    EXPECT_EQ(field.map().Notifications[1]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
}

// The list starts with the hex under the unit. That entry counts as reached at once, the unit
// walks to c in the same call, c is dropped as well, and the final A remains for the way back.
TEST(Waypoints, TheHexWhereAUnitStandsIsReached) {
    WalkField field({"Abc"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.send(field.unit, {'A', 'c', 'A'});
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'c');
    EXPECT_EQ(field.unit.Waypoints->size(), 1u) << "it comes back";
}

// A player may move a unit by hand while it has waypoints. If the move brings it nearer to the
// first one along the way, the list stays; a waypoint it reaches or passes is dropped; a move that
// leads away clears the list. Retreats, overruns and computer players have rules of their own.
// Every case ends with an undo that must bring both waypoints back.
TEST(Waypoints, WhoeverIsLedAwayFromThemForgetsThem) {
    // These lambdas capture nothing, so they convert to the plain function pointer that the table
    // stores.
    const auto fallsBack = [](WalkField& field) { field.unitGO.isRetreating = true; };
    const auto overruns = [](WalkField& field) { field.unitGO.overrunning = true; };
    const auto isComputers = [](WalkField& field) { field.player("Finland").IsComputer = true; };
    const struct {
        const char* what;
        std::string sent;
        char place;
        size_t left;
        // Cases that need no preparation fall back on this empty function, so the loop can call it
        // without a null check.
        void (*prepare)(WalkField&) = [](WalkField&) {};
    } cases[] = {
        {"towards the first", "Fb", 'd', 2},
        {"as far from it", "Fb", 'e', 0},
        {"away from it", "Fd", 'c', 0},
        {"onto it", "dF", 'd', 1},
        {"past it, towards the next", "dF", 'g', 1},
        {"away from where it stands", "AF", 'd', 1},
        {"round a bay", "hF", 'c', 2},
        {"round it on another way", "hF", 'b', 2},
        {"driven back", "Fb", 'c', 2, fallsBack},
        {"after a beaten enemy", "Fb", 'c', 0, overruns},
        {"by the computer", "Fb", 'd', 0, isComputers},
    };
    // Nearness is measured along the way and not in a straight line. The hex h lies south of the
    // water and is reached by the land in the west, so a step from A to c, away from h on the map,
    // is still a step towards it and keeps both waypoints.
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field({"b.cAdg.F",  //
                         "..~e~~~~",  //
                         ".~~~~~~~",  //
                         "....h~~~"},
                        Kinds::Tank());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.send(field.unit, {one.sent[0], one.sent[1]});
        // Set before the order so that the undo has a value to restore; the last check of the loop
        // would say nothing if it had been false from the start.
        field.unit.HasSetOut = true;
        // Has to come before the order, because the retreat, the overrun or the computer player
        // decides what the order does to the list.
        one.prepare(field);
        ASSERT_TRUE(field.order(one.place));
        EXPECT_EQ(field.unit.Waypoints->size(), one.left);
        UndoMove(field.unitGO);
        EXPECT_EQ(field.unit.Waypoints->size(), 2u) << "as before";
        EXPECT_TRUE(field.unit.HasSetOut);
    }
}

// A waypoint needn't be stepped on to be done with. With W below the road, c beside it still keeps
// it, but d, three hexes farther on, drops it, since going on from there would mean turning back.
// Passing W and X on the way to e leaves Z alone in the list. Ships and tanks must give the same
// results.
TEST(Waypoints, WhoeverIsLedPastOneDoesntGoBackToIt) {
    const struct {
        const char* what;
        std::string sent;
        char place;
        size_t left;
    } cases[] = {
        {"towards it", "W", 'b', 1},       {"beside it", "W", 'c', 1},
        {"past it", "W", 'd', 0},          {"past it, towards the next", "WZ", 'd', 1},
        {"past two", "WXZ", 'e', 1},       {"aside, on the way to a far one", "Z", 'f', 1},
        {"round a mountain", "V", 'g', 1},
    };
    for (const bool isShip : {true, false}) {
        for (const auto& one : cases) {
            SCOPED_TRACE(one.what);
            WalkField field({"...f........",  //
                             "A..bc..de..Z",  //
                             "............",  //
                             "....W.X.....",  //
                             "^^^^^^^g^^^^",  //
                             "...V........"},
                            isShip ? Kinds::Ship() : Kinds::Tank());
            PlayerSettings::Instance().IsQuickMovement = true;
            // For a ship the drawing is turned into sea except for the ^ hexes, so these bar the
            // way for it just as they do for the tank, and the same expectations hold.
            for (const auto& tile : field.map().TilesTable) {
                if (isShip && field.letterAt(*tile) != '^') field.terrain("Sea", tile->PosX, tile->PosY);
            }
            // Enough movement for one order to reach even the farthest place in the table;
            // otherwise the order itself would fail and the waypoints would not be tested.
            field.unit.MaxMP = field.unit.CurrMP = 10;
            // The letters are added in the order in which they are to be visited: "WXZ" means W
            // first and Z last.
            for (const char place : one.sent) AddOrRemoveWaypoint(field.unitGO, field.hex(place));
            ASSERT_TRUE(field.order(one.place));
            EXPECT_EQ(field.unit.Waypoints->size(), one.left);
        }
    }
}

// From b the land towards Z leads through P, where the enemy stands, so at that moment there is no
// free way. Being blocked by an enemy must not be taken for being led away, or a unit brought up
// to attack would lose its target.
TEST(Waypoints, WhoeverIsLedBeforeAnEnemyOnHisWayKeepsThem) {
    WalkField field({"~.Z~~",  //
                     "..~~A",  //
                     "...Pb"});
    field.put("Soviet Union", Kinds::Infantry(), 'P');
    field.send('Z');
    ASSERT_TRUE(field.order('b'));
    EXPECT_TRUE(field.unit.HasWaypoints());
}

// With two health points, the step to b costs one in winter. A second loss would bring the unit to
// zero, so it stays on b for the other two turns, keeps its last point and is marked as held up.
TEST(Waypoints, WhoWouldFreezeToDeathOnHisWayRests) {
    WalkField field({"AbcZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    Rules::now().winterDamage = 1;
    for (const auto& tile : field.map().TilesTable) {
        tile->Season = "Winter";
        tile->SetRuntimeOptimizations();
    }
    field.send('Z');
    field.unit.CurrHP = 2;
    for (int turn = 0; turn < 3; ++turn) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'b');
    EXPECT_EQ(field.unit.CurrHP, 1);
    EXPECT_TRUE(field.unit.IsHeldUp) << "his player sees it";
}

// The short way is barred by E, and the other way leads up, over the top row and down again. A
// neutral or an enemy on the short way is walked round as long as Z isn't the enemy's. If Z
// belongs to the enemy, the unit stays where it is and faces him.
TEST(Waypoints, ForeignersAreGoneRoundButEnemiesHaltWhoeverComesForTheirTown) {
    for (const auto& [owner, isEnemys] :
         {std::pair{"Sweden", false}, std::pair{"Soviet Union", false}, std::pair{"Soviet Union", true}}) {
        SCOPED_TRACE(owner);
        SCOPED_TRACE(isEnemys);
        WalkField field({"....", ".^^.", ".^^.", ".^^.", "AEcZ"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put(owner, Kinds::Infantry(), 'E');
        if (isEnemys) field.hex('Z').terrainOwner = &field.player("Soviet Union");
        field.send('Z');
        // The way round has at most eleven steps (four up, three across, four down), so fourteen
        // turns are enough at one hex a turn.
        for (int turn = 0; turn < 14; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
            // Hidden again after each turn, so that the next plan has to rest on what the unit
            // remembers. Without that memory it would turn back to the short way as soon as E was
            // out of sight.
            field.hide('E');
        }
        EXPECT_EQ(field.place(), isEnemys ? 'A' : 'Z') << "out of sight isn't out of mind";
    }
}

// E is in sight on even turns and hidden on odd ones. If the plan followed sight alone, the unit
// would start round the mountains on one turn and come back on the next. The way round takes at
// most thirteen steps, so fourteen turns leave little room for such wavering.
TEST(Waypoints, AFarEnemyWhoIsSeenNowAndThenTurnsNobodyToAndFro) {
    WalkField field({"..........", ".^^^^^^^^.", "A.......EZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    field.unit.MaxMP = field.unit.CurrMP = 1;
    field.send('Z');
    for (int turn = 0; turn < 14; ++turn) {
        field.hex('E').SetVisible(turn % 2 == 0);
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'Z');
    field.unit.NextTurn();
    // The pointer itself is null again, not merely the list empty. The turn after the arrival is
    // what clears it.
    EXPECT_FALSE(field.unit.EnemiesSeen) << "who has arrived forgets them";
}

// The row is one hex wide and has no way round. The unit runs into someone it couldn't see, and
// after he is hidden again the answer must still tell an enemy from a neutral, who merely
// obstructs the path.
TEST(Waypoints, WhomHeHasMetUnseenAUnitRemembers) {
    for (const auto& [owner, halt] :
         {std::pair{"Soviet Union", "halt.enemy"}, std::pair{"Sweden", "info-obstructed path"}}) {
        SCOPED_TRACE(owner);
        WalkField field({"AE.Z"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put(owner, Kinds::Infantry(), 'E');
        field.send('Z');
        field.hide('E');
        MoveToWayPoint(field.unitGO);
        field.finish();
        field.unit.NextTurn();
        field.hide('E');
        EXPECT_EQ(DescribeHalt(field.unitGO), Translate(halt));
    }
}

// A remembered hex must not bar the way for good. In one case nobody stands on E any more, in the
// other a unit that is now allied does. Both times the unit goes straight through.
TEST(Waypoints, WhoHasGoneOrMadePeaceBarsNoWay) {
    for (const bool isFriend : {false, true}) {
        SCOPED_TRACE(isFriend);
        WalkField field({"....", ".^^.", "AEcZ"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.alliance("Finland", "Sweden");
        if (isFriend) field.put("Sweden", Kinds::Infantry(), 'E');
        const Tile& met = field.hex('E');
        field.hide('E');
        field.unit.MaxMP = field.unit.CurrMP = 2;
        // The memory is planted by hand: a list with one entry, the position of E. The casts are
        // needed because braces don't allow narrowing.
        field.unit.EnemiesSeen =
            std::make_shared<std::vector<Coordinates>>(1, Coordinates{int16_t(met.PosX), int16_t(met.PosY)});
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        // Two movement points lead over E to c. A unit that still avoided E would be on the way
        // round instead.
        EXPECT_EQ(field.place(), 'c');
    }
}

// A row of enemies controls the straight road, and they are seen on every second turn. Control
// makes the road slow even when they are out of sight, so the unit has to choose one way and keep
// to it. Control also reaches out of mountains that the unit can't enter, while scouts exert none.
TEST(Waypoints, WhomAnEnemyBesideTheWayHoldsUpKnowsItAlsoFromAfar) {
    const struct {
        const char* what;
        bool isScout;  // who controls nothing
        const char* ground;
    } cases[] = {{"on plain land", false, "Plain"},
                 {"on mountains that are closed to the unit", false, "Mountain"},
                 {"who holds nobody up", true, "Plain"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(
            {"....................", ".^^^^^^^^^^^^^^^^^^.", "..A................Z", "^^^EEEEEEEEEEEEEEEEE"});
        PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
        std::vector<Tile*> enemies;
        for (const auto& tile : field.map().TilesTable) {
            if (field.letterAt(*tile) != 'E') continue;
            // The ground is changed before the enemy is put on it, so he stands on the mountain
            // although the moving unit couldn't go there.
            field.terrain(one.ground, tile->PosX, tile->PosY);
            field.put("Soviet Union", Kinds::Infantry(), tile->PosX, tile->PosY).IsRecon = one.isScout;
            enemies.push_back(tile.get());
        }
        // At one point a hex, fifteen turns make thirty hexes. The way over the top row needs at
        // most 25, so a unit that keeps to it arrives, while one that walks to and fro doesn't.
        field.unit.MaxMP = field.unit.CurrMP = 2;
        field.send('Z');
        for (int turn = 0; turn < 15; ++turn) {
            for (Tile* tile : enemies) tile->SetVisible(turn % 2 == 0);
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'Z') << "it doesn't walk to and fro";
    }
}

// The top row is a dead end whose last open hex is nearer to T in a straight line than c is. The
// unit must not be drawn into it: it goes to c, next to the enemy who bars the real way, and stays
// there.
TEST(Waypoints, AnArmyHaltsBeforeTheEnemyAndNotWhereItIsNearerAsTheCrowFlies) {
    for (const char* const friends : {"Finland", "Soviet Union"}) {
        WalkField field({".......^^^^^^^^^^", ".^^^^^^^^^^^^^^^", "A..cE..........T"});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        // The target is occupied too, by a friend or by an enemy, and this must not change where
        // the unit halts.
        field.put(friends, Asleep(), 'T');
        field.send('T');
        for (int turn = 0; turn < 8; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'c') << friends;
    }
}

// The way leads through F, where a friend stands and the enemy beside it has control. The unit
// could neither go on from there nor stay, so it must not start at all: setting out would cost its
// entrenchment and gain nothing.
TEST(Waypoints, NobodyLeavesHisTrenchesForAWayThatAnEnemyControls) {
    WalkField field({"^E^^^", "AFbcZ"});
    PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
    field.put("Finland", Kinds::Infantry(), 'F');
    field.put("Soviet Union", Kinds::Infantry(), 'E');
    field.unit.EntrenchmentLevel = 3;
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'A');
    EXPECT_EQ(field.unit.EntrenchmentLevel, 3) << "it can't pass beside the enemy";
}

// The mine lies on the target itself. The unit doesn't know of it and so has to enter the hex, on
// foot as well as from a transport, instead of halting in front of it.
TEST(Waypoints, AHiddenMineStopsOnlyWhoWalksIntoIt) {
    for (const bool isLanding : {false, true}) {
        SCOPED_TRACE(isLanding);
        WalkField field({"AM"});
        PlayerSettings::Instance().IsQuickMovement = true;
        Unit mine = Kinds::Infantry();
        mine.IsMine = true;
        field.put("Soviet Union", mine, 'M');
        if (isLanding) field.embark();
        field.send('M');
        MoveToWayPoint(field.unitGO);
        EXPECT_TRUE(field.isInSlotOf('M')) << "before it he would wait for friends who aren't there";
    }
}

// Gives the reason for each kind of obstacle, and none if the way is open. A mountain gives the
// same answer whether or not the target is the enemy's, because no enemy stands in the way.
TEST(Waypoints, WhoeverWaitsTellsWhatFor) {
    const struct {
        Drawing ground;  // friends stay at F, an enemy at E
        const char* reason;
        int health = 10;
        bool isEnemys = false;  // the target
    } cases[] = {{{"A..Z"}, ""},
                 {{"AE.Z"}, "halt.enemy"},
                 {{"AF.Z"}, "halt.friends"},
                 {{"A..Z"}, "halt.winter", 1},
                 {{"A^.Z"}, "info-obstructed path"},
                 {{"A^.Z"}, "info-obstructed path", 10, true},
                 {{"A~~Z"}, "info-troops at sea"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.reason);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        Rules::now().winterDamage = 1;
        for (const auto& tile : field.map().TilesTable) {
            if (field.letterAt(*tile) == 'F') field.put("Finland", Asleep(), 'F');
            if (field.letterAt(*tile) == 'E') field.put("Soviet Union", Kinds::Infantry(), 'E');
            // Winter damage is switched on for all cases but bites just here: with one health
            // point left, the first loss would be the last.
            if (one.health == 1) tile->Season = "Winter";
            tile->SetRuntimeOptimizations();
        }
        if (one.isEnemys) field.hex('Z').terrainOwner = &field.player("Soviet Union");
        field.unit.MaxMP = field.unit.CurrMP = 1;
        field.unit.CurrHP = one.health;
        field.send('Z');
        field.unit.NextTurn();
        FindPotentialTiles(field.unitGO);
        // Finding the reason may need a search of its own, so the reachable tiles are noted first
        // and compared afterwards. The tiles offered to the player must not change because he
        // asked.
        const auto reach = field.unitGO.listOfpotentialTiles;
        EXPECT_EQ(DescribeHalt(field.unitGO), Translate(one.reason));
        EXPECT_EQ(field.unitGO.listOfpotentialTiles, reach) << "a question changes nothing";
        // Once the other side has its turn, every case gives an empty answer, even those that had
        // a reason a moment before.
        TakeTurn(field.player("Soviet Union"));
        EXPECT_EQ(DescribeHalt(field.unitGO), "") << "rules see what the enemy sees now";
    }
}

// The airport is at A and Z is five hexes away, so there and back takes ten. With nine the plane
// stays and its player gets one message; with ten it leaves.
TEST(Waypoints, APlaneThatWouldFallOnTheWayWaits) {
    WalkField field({"A....Z"}, Kinds::Plane());
    PlayerSettings::Instance().IsQuickMovement = Rules::now().realisticPlanes = true;
    field.nation("Finland").town("Utti", 0, 0);
    field.hex('A').enumType = TileTypes::AIRPORT;
    field.send('Z');
    field.unit.CurrAutonomy = 9;
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'A');
    EXPECT_EQ(field.map().Notifications.size(), 1u) << "its player reads it";
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("halt.fuel"));
    field.unit.CurrAutonomy = 10;  // there and back
    MoveToWayPoint(field.unitGO);
    EXPECT_NE(field.place(), 'A');
}

// The airport is at the target, so no fuel for a way back is asked for, and even four units of it
// for five hexes don't keep the plane from landing.
TEST(Waypoints, APlaneComesHomeDry) {
    WalkField field({"A....Z"}, Kinds::Plane());
    PlayerSettings::Instance().IsQuickMovement = Rules::now().realisticPlanes = true;
    field.nation("Finland").town("Utti", field.hex('Z').PosX, 0);
    field.hex('Z').enumType = TileTypes::AIRPORT;
    field.send('Z');
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 3;  // for those below
    // If the plane paid the ground's cost of three a hex, six points would last for two hexes. It
    // covers all five in one call.
    field.unit.CurrMP = field.unit.MaxMP = 6;
    field.unit.CurrAutonomy = 4;  // bad weather has taken some
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'Z');
}

// The scout has spent its movement on the way to b. That is no halt, since it goes on next turn,
// so the answer is empty.
TEST(Waypoints, WhoHasMovedEnoughTodayLacksNoFuel) {
    Unit scout = Kinds::Infantry();
    scout.IsRecon = true;
    WalkField field({"AbZ"}, scout);
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 3;
    field.order('b');
    field.send('Z');
    EXPECT_EQ(DescribeHalt(field.unitGO), "");
    // Nothing but the fuel changes between the two questions, so the second answer can come from
    // nothing else.
    field.unit.CurrAutonomy = 1;
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("refusal.no fuel"));
}

// The obstacle stays the same for three turns while the unit has one movement point less at each
// attempt. The changing points must not make the old message look new, or the player would read it
// every turn.
TEST(Waypoints, InLastingBadWeatherWhoHasNoWaySaysSoOnce) {
    WalkField field({"A^.Z"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.send('Z');
    for (int turn = 0; turn < 3; ++turn) {
        ++field.map().turnCount;
        --field.unit.CurrMP;
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.map().Notifications.size(), 1u);
}
