/*
 * Checks where a unit stops, passes or changes places when friends or enemies crowd its road. The
 * tests draw a small map as rows of letters, where the unit under test starts at A, put other
 * units on lettered hexes and hand out goals with field.send. MoveToWayPoint then walks the unit,
 * NextTurn ends its day where a test lasts several, and the place is read back as a letter. Costs,
 * holders and quick movement are set before the walk, since the result depends on them. Some tests
 * ask for the halt or the news instead, and the last two exchange units by click or confirmation.
 */
#include "battle/moves/swap.h"
#include "battle/moves/walk_field.h"
#include "battle/moves/waypoints.h"
#include "battle/pointer/click.h"
#include "battle/selection.h"
#include "core/world/notification.h"
#include "host/input.h"
#include "i18n/translate.h"

// The two guns can be passed but not rested on, so the first hex where the tank may stop is b.
// From A to b are three hexes at 2 points each, which makes 6. The 1 point left over is less than
// the 2 for the next hex, so b is also as far as the tank can get today.
TEST(CrowdedWays, ATankDoesntStayBehindALineOfFriends) {
    WalkField field({"AFGb.Z"}, Kinds::Tank());
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) tile->MPCost = 2;
    for (const char place : {'F', 'G'}) field.put("Finland", Kinds::Gun(), place);
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b');
    EXPECT_EQ(field.unit.CurrMP, 1);
}

TEST(CrowdedWays, SlowTroopsGoRoundWhatWouldHoldThemForGood) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay on the road at F and O; r is its end, the wooded hill H costs most
    } cases[] = {{"ground dearer than all their movement", {"^^^^", "AH.Z", "...."}},
                 {"a depot, and behind it ground too far for today", {"....", "AF.Z", "^r^^"}},
                 {"a way round that begins behind it", {".....", ".^^^.", ".AF.Z", "^^^^^"}},
                 {"who wants to come the other way", {".....", ".^^^.", "AO.Z."}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground, [] {
            Unit gun = Kinds::Gun();
            // With 3 points a day, the costs set below decide everything: the hill H at 4 can't be
            // entered even with a full day's movement, open ground at 3 takes the whole day, and
            // the road at 1 leaves 2 over.
            gun.MaxMP = gun.CurrMP = 3;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            const bool isHeld = letter == 'F' || letter == 'O';
            // In AF.Z the step onto F costs 1 and leaves 2, too little for the open hex behind it
            // at 3. The unit would have to rest on F, which is taken, so waiting there would never
            // help and it has to go round.
            tile->MPCost = letter == 'H' ? 4 : isHeld || letter == 'r' ? 1 : 3;
            if (!isHeld) continue;
            Unit& holder = field.put("Finland", Asleep(), letter);
            // Both holders sleep on the road, but the one at O is also marked as held up and gets
            // a goal at A, against the marcher's direction. The one at F has no goal at all.
            holder.IsHeldUp = letter == 'O';
            if (holder.IsHeldUp) field.send(holder, {'A'});
        }
        field.send('Z');
        // The limit of 12 turns ends the loop if the unit never arrives. It then still has its
        // waypoint, and the check of the place below fails instead of the test running on.
        for (int turn = 0; turn < 12 && field.unit.HasWaypoints(); ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), 'Z');
    }
}

// The same two friends block the short road twice. If they haven't moved, they count as staying,
// and the unit takes the long way over the top row. If they have moved, they are expected to move
// on, and the unit waits at A rather than make the detour.
TEST(CrowdedWays, WhoIsOnlyInTheWayForNowSendsNobodyFarRound) {
    for (const bool hasMoved : {false, true}) {
        SCOPED_TRACE(hasMoved);
        WalkField field({"....", ".^^.", ".^^.", ".^^.", "AFFZ"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            // The flag becomes 0 or 1 as the number of moves. No turn is ended for these friends
            // below, only for the marcher, so the number stays as it is set here through all the
            // 14 turns.
            if (field.letterAt(*tile) == 'F')
                field.put("Finland", Kinds::Infantry(), tile->PosX, tile->PosY).NumberOfTimesTheUnitMoved =
                    hasMoved;
        }
        field.send('Z');
        // Up four rows, across three hexes and down again are about eleven steps, so 14 turns at 1
        // point are enough. The loop doesn't stop on arrival, so the unit must also stay at Z once
        // it is there.
        for (int turn = 0; turn < 14; ++turn) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), hasMoved ? 'A' : 'Z');
    }
}

// Both friends in the column have moved and so are only passing, as in the test before, but here
// open ground lies right beside them. The unit should use it at once instead of standing at A. All
// open hexes share the same letter, so the check says that it has left A, not which hex it took.
TEST(CrowdedWays, WhoCantFollowHisColumnMarchesBesideIt) {
    WalkField field({"Z.", "..", "..", "..", "F.", "F.", "A."});
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        if (field.letterAt(*tile) == 'F')
            field.put("Finland", Kinds::Infantry(), tile->PosX, tile->PosY).NumberOfTimesTheUnitMoved = 1;
    }
    field.unit.MaxMP = field.unit.CurrMP = 2;
    field.send('Z');
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), '.');
}

// Two units want to go opposite ways on a road one hex wide. Only the other one is given a move,
// so finding the unit at F and the other at A proves that they were exchanged in that single call.
TEST(CrowdedWays, WhoMeetsOnANarrowWayChangesPlaces) {
    for (const bool isBeforeFullTown : {false, true}) {
        SCOPED_TRACE(isBeforeFullTown);
        WalkField field({"aAF.f"}, [] {
            Unit gun = Kinds::Gun();
            gun.MaxMP = gun.CurrMP = 1;
            return gun;
        }());
        PlayerSettings::Instance().IsQuickMovement = true;
        Unit& other = field.put("Finland", Kinds::Gun(), 'F');
        other.MaxMP = other.CurrMP = 1;
        field.send('f');
        field.send(other, {'a'});
        // Here the unit's goal f is full, so it would stop at F, just before it, and bar the road.
        // The other has to be marked as held up for the exchange to be justified in this case.
        if (isBeforeFullTown) {
            field.put("Finland", Asleep(), 'f');
            other.IsHeldUp = true;  // he has waited for the unit, which would rest there
        }
        MoveToWayPoint(*other.unitGO);
        EXPECT_EQ(field.place(), 'F');
        EXPECT_EQ(field.letterAt(*other.unitGO->tileGO->tile), 'A');
    }
}

// The unit at A has a goal that would suit an exchange, but it sleeps, and a sleeper isn't pushed
// out of his place. The marcher has 1 point, so he can't step over A to reach a either.
TEST(CrowdedWays, WhoSleepsInAPassChangesNoPlaces) {
    WalkField field({"aAF.f"});
    PlayerSettings::Instance().IsQuickMovement = true;
    Unit& marcher = field.put("Finland", Kinds::Infantry(), 'F');
    field.send('f');
    field.send(marcher, {'a'});
    field.unit.AsleepState = AsleepStates::SLEEP;
    marcher.MaxMP = marcher.CurrMP = 1;
    MoveToWayPoint(*marcher.unitGO);
    EXPECT_EQ(field.place(), 'A');
}

// Both units want the same full town T, and sleepers fill the ground that leads round the
// mountains. An exchange would bring one nearer only by sending the other back, so neither of the
// two moves may change the order.
TEST(CrowdedWays, WhoGathersBeforeAFullTownChangesNoPlaces) {
    WalkField field({"T^^AF.", "G^^^^G", "GGGGGG"});
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'T' || letter == 'G') field.put("Finland", Asleep(), tile->PosX, tile->PosY);
    }
    field.send('T');
    Unit& other = field.put("Finland", Kinds::Infantry(), 'F');
    field.send(other, {'T'});
    for (const Unit* unit : {&field.unit, &other}) MoveToWayPoint(*unit->unitGO);
    EXPECT_EQ(field.place(), 'A') << "the other would give the place back, turn after turn";
}

TEST(CrowdedWays, BesideAFullTownAUnitTakesWhatRoomThereIs) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay in the town T and at F, the enemy at E; his empty land is e
        // Where the unit should stand after one move. A means that it stays, and then it must
        // count as having reached its taken goal even before it moves.
        char place;
        Unit kind = Kinds::Infantry();
    } cases[] = {
        {"a friend on the only way through the mountains", {"^TFA", "^^^^"}, 'A'},
        {"room behind him", {"TFA", "b^^"}, 'b'},
        {"but so many before him that nobody gets past in a day", {"bTFFFFA"}, 'A'},
        {"but before the enemy", {"TFA", ".^^", "E^^"}, 'A'},
        {"on land just taken from him", {"TbA", "ee^"}, 'b'},
        {"a way round the mountains", {"T^A", "b.."}, 'b'},
        {"ships pass one another", {"bTFA."}, 'b', Kinds::Ship()},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground, one.kind);
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            // For the ship, the hex is turned into sea before anybody is put on it, so the same
            // letters serve on land and on water.
            if (one.kind.Type == "Boat") field.terrain("Sea", tile->PosX, tile->PosY);
            const char letter = field.letterAt(*tile);
            if (letter == 'T' || letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
            if (letter == 'E') field.put("Soviet Union", Kinds::Gun(), letter);
            // Only the land is the enemy's here and nobody stands on it. That separates this case
            // from the one with a gun at E, beside which the unit must not rest.
            if (letter == 'e') tile->terrainOwner = &field.player("Soviet Union");
        }
        field.send('T');
        EXPECT_EQ(IsAtTakenWaypoint(field.unitGO), one.place == 'A');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), one.place);
    }
}

// Seven friends lie between A and T, so the unit stops eight hexes short. It may give up the
// waypoint, because nothing nearer is free, but this must be reported as a way not found and not
// pass for an arrival.
TEST(CrowdedWays, WhoIsKeptFarFromAFullTownHasNotReachedIt) {
    WalkField field({"TFFFFFFFA"});
    for (const auto& tile : field.map().TilesTable) {
        if (field.letterAt(*tile) != 'A') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
    }
    field.send('T');
    ASSERT_TRUE(IsAtTakenWaypoint(field.unitGO));
    GiveUpWaypoint(field.unit);
    EXPECT_FALSE(field.unit.HasWaypoints());
    ASSERT_EQ(field.map().Notifications.size(), 1u);
    EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
}

TEST(CrowdedWays, NobodyWaitsForRoomBehindATownThatHeCantPass) {
    Unit slow = Kinds::Gun();
    slow.MaxMP = slow.CurrMP = 3;
    // Nobody gets past the friends at F and in the town T in a day.
    WalkField field({"^^^A^", "^Fb^.", "^F^c.", "FT^^^", "^.^^^"}, slow);
    PlayerSettings::Instance().IsQuickMovement = true;
    // Going back to A would use up all 3 points of a day, which makes every return there as dear
    // as possible.
    field.hex('A').MPCost = 3;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'T' || letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
    }
    field.send('T');
    // The place is noted at the end of each turn, because a unit that walks to and fro between two
    // hexes could pass a check of the last place alone.
    std::string places;
    for (int turn = 0; turn < 6; ++turn) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
        places += field.place();
    }
    // The first two of the six turns are left open for getting there. From the third on the unit
    // has to rest at c and not try b again.
    EXPECT_EQ(places.substr(2), "cccc") << places;
}

TEST(CrowdedWays, AnArmyGathersBeforeAGoalThatAnEnemyHolds) {
    for (const bool isBeyondIce : {false, true}) {
        SCOPED_TRACE(isBeyondIce);
        WalkField field({"AbcdE"});
        // In the second round d becomes frozen sea. The expected places are the same, so troops
        // must be able to gather on ice as on land.
        Tile& last = field.hex('d');
        if (isBeyondIce) field.terrain("Sea", last.PosX, last.PosY);
        last.isFrozen = isBeyondIce;
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'E');
        Unit& second = field.put("Finland", Kinds::Infantry(), 'b');
        // The goal is sent again in every call, as a player might repeat an order, and the round
        // is counted up so that the turns differ. The last check shows that four such orders still
        // leave one waypoint.
        const auto march = [&](Unit& unit) {
            field.send(unit, {'E'});
            unit.NextTurn();
            ++field.map().turnCount;
            MoveToWayPoint(*unit.unitGO);
            return field.letterAt(*unit.unitGO->tileGO->tile);
        };
        EXPECT_EQ(march(second), 'd');
        EXPECT_EQ(march(field.unit), 'c') << "behind the first";
        EXPECT_TRUE(field.map().Notifications.empty());
        for (int turn = 0; turn < 3; ++turn) EXPECT_EQ(march(field.unit), 'c');
        // The unit has stood at c for three more rounds without gaining anything, and that makes
        // one notification, not three. The size is asserted first because the next line reads the
        // first element.
        ASSERT_EQ(field.map().Notifications.size(), 1u) << "who gains nothing says so once";
        EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
        EXPECT_EQ(field.unit.Waypoints->size(), 1u);
    }
}

TEST(CrowdedWays, WhoComesNoNearerToAFullTownSaysSo) {
    WalkField field({"AFT"});
    for (const char place : {'F', 'T'}) field.put("Finland", Asleep(), place);
    field.send('T');
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("halt.friends"));
}

TEST(CrowdedWays, WhoHasWaitedForFriendsStillSaysThatHeHasNoWay) {
    WalkField field({"AFbZ"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.put("Finland", Kinds::Infantry(), 'F').NumberOfTimesTheUnitMoved = 1;
    field.unit.MaxMP = field.unit.CurrMP = 1;
    field.send('Z');
    const Tile& pass = field.hex('b');
    // The number of notifications after each move. On the first day b is still open and the friend
    // at F is only passing, so nothing is said. The mountain is set at the end of the pass, so
    // from the second day there is no way, which is told once and not repeated on the third.
    for (const size_t news : {0, 1, 1}) {
        ++field.map().turnCount;
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.map().Notifications.size(), news);
        field.unit.NextTurn();
        field.terrain("Mountain", pass.PosX, pass.PosY);
    }
}

TEST(CrowdedWays, AnArmyGathersOnlyWhereItMayGoOn) {
    const struct {
        const char* what;
        Drawing ground;  // his land E, with his troops at F
        bool isWinter;
        char place;
        const char* goal = "Plain";  // with troops of his, or a ship; his mountain is empty
    } cases[] = {{"the sea", {"Abc~E"}, false, 'A'},
                 {"the sea in winter, and a line of troops", {"A~bFE"}, true, 'b'},
                 {"a line of troops", {"AbcFE"}, false, 'c'},
                 {"a river", {"Abc=E"}, false, 'c'},
                 {"nothing: his ship lies at the shore", {"AbcE"}, false, 'c', "Sea"},
                 {"the sea around his ship", {"Abc~E"}, false, 'A', "Sea"},
                 {"nobody, but it is a mountain", {"AbcE"}, false, 'A', "Mountain"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        Tile& goal = field.hex('E');
        field.terrain(one.goal, goal.PosX, goal.PosY);
        for (const auto& tile : field.map().TilesTable) {
            // Only sea hexes freeze, so this has to follow the change of the goal's terrain above.
            // In A~bFE the ice lets the unit cross to b, while in Abc~E the open sea keeps it at
            // A.
            tile->isFrozen = one.isWinter && tile->enumType == TileTypes::SEA;
            if (field.letterAt(*tile) == 'F') field.put("Soviet Union", Kinds::Infantry(), 'F');
        }
        PlayerSettings::Instance().IsQuickMovement = true;
        // Nobody is put on the mountain; the enemy just owns it. The unit therefore stays for the
        // ground itself and not for a defender.
        if (goal.enumType == TileTypes::MOUNTAIN) {
            goal.terrainOwner = &field.player("Soviet Union");
        } else {
            const bool isSea = goal.enumType == TileTypes::SEA;
            field.put("Soviet Union", isSea ? Kinds::Ship() : Kinds::Infantry(), 'E');
        }
        field.send('E');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), one.place);
        const auto& news = field.map().Notifications;
        // The place and the news go together: whoever stays at A must report it once, and whoever
        // could gather nearer keeps quiet.
        ASSERT_EQ(news.size(), one.place == 'A' ? 1u : 0u) << "he says so";
        if (!news.empty()) {
            EXPECT_EQ(news[0]->Type, NotificationTypes::UNIT_CANNOT_FIND_PATH);
        }
    }
}

TEST(CrowdedWays, WhoeverRelievesAGarrisonStays) {
    const struct {
        const char* what;
        std::string sent;  // where the garrison was to go before
        AsleepStates state;
        // How many waypoints the unit keeps after the exchange. It loses its own goal c when it
        // relieves someone who stays or sleeps, and keeps it when the two only pass each other on
        // the way.
        size_t left;
    } cases[] = {{"a garrison", "", AsleepStates::NONE, 0},
                 {"one that sleeps on its way", "A", AsleepStates::SLEEP, 0},
                 {"one that only comes towards him", "A", AsleepStates::NONE, 1}};
    for (const bool isGarrisonSelected : {false, true}) {
        for (const auto& one : cases) {
            SCOPED_TRACE(one.what);
            SCOPED_TRACE(isGarrisonSelected);
            WalkField field({"Abc"});
            field.send('c');
            Unit& garrison = field.put("Finland", Kinds::Infantry(), 'b');
            garrison.AsleepState = one.state;
            // An empty text has no letter to send to, so the garrison then gets no goal.
            if (!one.sent.empty()) field.send(garrison, {one.sent[0]});
            UnitGO *selected = &field.unitGO, *clicked = garrison.unitGO;
            // The exchange must come out the same whichever of the two is selected and whichever
            // is clicked.
            if (isGarrisonSelected) std::swap(selected, clicked);
            SelectUnit(*selected, false);
            Input::Press(KeyCode::LeftShift);
            Host::Frame(0.02);
            Obey({*clicked->tileGO, clicked});
            Input::Release(KeyCode::LeftShift);
            EXPECT_EQ(field.place(), 'b');
            EXPECT_EQ(field.unit.Waypoints->size(), one.left) << "it would leave tomorrow";
        }
    }
}

// An allied unit gives up its hex but not its orders: its goal c must survive the exchange. The
// alliance is refreshed before the swap is confirmed, so that both see each other as friends.
TEST(CrowdedWays, AFriendWhoMakesRoomKeepsHis) {
    WalkField field({"cbA"});
    field.alliance("Finland", "Sweden");
    RefreshAlliancesAndWarsForCurrentPlayers();
    Unit& friends = field.put("Sweden", Kinds::Infantry(), 'b');
    field.send(friends, {'c'});
    SelectUnit(field.unitGO, false);
    ConfirmationSwap(*friends.unitGO);
    EXPECT_EQ(field.place(), 'b');
    EXPECT_TRUE(friends.HasWaypoints());
}
