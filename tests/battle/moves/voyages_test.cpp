/*
 * Checks how units cross water or go round it: troops in boats, ships, and troops on land that may
 * need a port first. The tests draw a map, set the terrain of lettered hexes and place holders
 * before they send the unit. Most then repeat MoveToWayPoint and NextTurn for a limited number of
 * days and read the hex and IsOnBoat, which tells whether troops have landed. Others compare the
 * words of DescribeHalt, for a unit with a goal, and DescribeClosedWay, for a hex that is only
 * asked about. Rules and player settings are shared objects and are set before the walk.
 */
#include "battle/moves/closed_way.h"
#include "battle/moves/kept_ports.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/reach.h"
#include "battle/moves/swap.h"
#include "battle/moves/transport.h"
#include "battle/moves/walk_field.h"
#include "battle/moves/waypoints.h"
#include "battle/pointer/click.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "board/counters.h"
#include "core/units/kept_words.h"
#include "core/world/notification.h"
#include "host/input.h"
#include "i18n/translate.h"

// The warship at E lies beside the straight way from A to D. Zones of control are switched on, so
// a ship that stops passers-by would show here. Troops in boats must still reach D with a single
// order.
TEST(Voyages, TroopsAtSeaPassWarships) {
    Unit troops = Kinds::Infantry();
    troops.IsOnBoat = true;
    troops.Type = "Boat";
    WalkField field({"~E~~~", "A~b~D"}, troops);
    for (const char place : {'A', 'b', 'D'}) field.terrain("Sea", field.hex(place).PosX, 0);
    PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
    field.put("Soviet Union", Kinds::Ship(), 'E');
    ASSERT_TRUE(field.order('D'));
    EXPECT_EQ(field.place(), 'D') << "as it was marked";
}

// A at the end means that the troops are still aboard, any other letter that they have landed.
// Compare the two rows with ATb: behind a friendly garrison the hex on the far side is not for
// them, since they could land there only past him, but when an enemy holds the port they do go
// ashore at b.
TEST(Voyages, TroopsAtSeaGoAshoreBesideAGarrisonedPort) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay in the port T and at F, the enemy at E
        char place;
        const char* holder = "Finland";
    } cases[] = {{"beside the ship", {"~AT", "~~b"}, 'b'},
                 {"but not on its other side", {"~~~", "ATb"}, 'A'},
                 {"not before the enemy", {"~AT.", "~~.E"}, 'A'},
                 {"nor on a mountain", {"~AT", "~~^"}, 'A'},
                 {"further along the coast", {"~TF", "~Fb", "~A~"}, 'b'},
                 {"where all nearer is full", {"~~TFb", "A~~~~"}, 'b'},
                 {"but not who lies at its side", {"~TFFFFb", "~A~~~~~"}, 'A'},
                 {"nor by a long way on land", {"~~~~~~~", "~ATF...", "~~F^..."}, 'A'},
                 {"but not beyond the sea", {"~TF", "~A~", "~.~"}, 'A'},
                 {"nor where all is full", {"~AT", "~~F"}, 'A'},
                 {"before an enemy in the port", {"~AT", "~~b"}, 'b', "Soviet Union"},
                 {"on his other side", {"~~~", "ATb"}, 'b', "Soviet Union"},
                 {"but not where he has the whole island", {"~AT", "~~~"}, 'A', "Soviet Union"},
                 {"nor where friends fill it", {"~AT", "~~F"}, 'A', "Soviet Union"},
                 {"beside a line of his troops", {"~AEEEET", "~~EEEEE", "~~b^^^^"}, 'b', "Soviet Union"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.embark();
        // The goal counts as a town worth victory points in all the rows, also where a friend
        // already holds it.
        field.hex('T').IsVictoryPoint = true;
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'T') field.put(one.holder, Kinds::Gun(), letter);
            if (letter == 'F') field.put("Finland", Kinds::Gun(), tile->PosX, tile->PosY);
            if (letter == 'E') field.put("Soviet Union", Kinds::Gun(), tile->PosX, tile->PosY);
        }
        field.send('T');
        EXPECT_FALSE(IsAtTakenWaypoint(field.unitGO)) << "at sea nobody has arrived";
        // Two days, so whoever has landed or waits must also keep to it on the second and not turn
        // back.
        for (int day = 0; day < 2; ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), one.place);
        EXPECT_EQ(field.unit.IsOnBoat, one.place == 'A');
    }
}

// The beach T and the hexes beside it are full. The two other beaches, b and c, lie behind the
// mountains in the enemy's country. The troops must close in on T and wait there, and neither
// beach may draw them away.
TEST(Voyages, TroopsAtSeaWaitOffAFullBeachUntilThereIsRoom) {
    WalkField field({"~~~~~~A~~~~~~",  //
                     "~~~~~~~~~~~~~",  //
                     "~~~~~~~~~~~~~",  //
                     "~~~^^FTF^^~~~",  // behind it lies the enemy's country, with two more beaches
                     "~~beeeeeeec~~"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.embark();
    field.nation("Soviet Union");
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'F') field.put("Finland", Asleep(), tile->PosX, tile->PosY);
        if (letter == 'b' || letter == 'e' || letter == 'c')
            tile->terrainOwner = &field.player("Soviet Union");
    }
    const Unit& garrison = field.put("Finland", Asleep(), 'T');
    field.send('T');
    const Tile& beach = field.hex('T');
    // Larger than the three rows between A and T, so the first day's comparison can't fail for a
    // unit that closes in. After that the bound is the distance of the day before.
    int32_t distance = 9;
    for (int day = 0; day < 6; ++day) {
        // A friend fills b on even days and c on odd ones, so the beach that is free changes
        // daily. A unit that runs after the free one would sail back and forth. He is taken off
        // the map again after the move.
        Unit& other = field.put("Finland", Asleep(), day % 2 == 0 ? 'b' : 'c');
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
        LeaveHex(*other.unitGO);
        const int32_t left = Utils::GetHeuristicDistance(*field.unitGO.tileGO->tile, beach);
        EXPECT_LE(left, distance) << "it doesn't sail away";
        distance = left;
    }
    EXPECT_EQ(distance, 1);
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("halt.friends"));
    // As soon as the garrison leaves, one more move has to bring the waiting troops ashore at T.
    LeaveHex(*garrison.unitGO);
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'T');
}

TEST(Voyages, TroopsAtSeaGoOnFromTheSideOfAFullPort) {
    WalkField field({"~TFFFF..", "~A~~~~~Z"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.embark();
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        if (letter == 'T' || letter == 'F') field.put("Finland", Asleep(), tile->PosX, tile->PosY);
    }
    field.send(field.unit, {'T', 'Z'});
    for (int day = 0; day < 4 && field.unit.HasWaypoints(); ++day) {
        // The full port is only a stop on the way. Giving it up leaves Z as the next goal, so the
        // troops must not land or wait beside T for good.
        if (IsAtTakenWaypoint(field.unitGO)) GiveUpWaypoint(field.unit);
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'Z');
}

// A beach is free in the last row, so staying aboard is a choice. Troops wait off a town that was
// attacked today or taken a short time ago, because room may soon be needed or found there, and
// otherwise go ashore.
TEST(Voyages, TroopsAtSeaStayBesideATownOnlyWhileItIsFoughtFor) {
    const struct {
        const char* what;
        const char* holder;
        bool hasAttacked, isTown;
        // The limit lies between 3 and 4 rounds: at 3 the town still counts as lately taken, at 4
        // it doesn't. In the last row the 0 would count as lately too, but the hex is no town, so
        // the troops land.
        uint8_t heldFor;  // rounds
        bool staysAtSea;
    } cases[] = {{"attacked today", "Soviet Union", true, true, 255, true},
                 {"not attacked", "Soviet Union", false, true, 255, false},
                 {"lately taken", "Finland", false, true, 3, true},
                 {"taken long ago", "Finland", false, true, 4, false},
                 {"no town", "Finland", false, false, 0, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field({"~AT", "~FG", "~.."});
        PlayerSettings::Instance().IsQuickMovement = true;
        field.embark();
        for (const char place : {'F', 'G'}) field.put("Finland", Asleep(), place);
        field.put(one.holder, Kinds::Gun(), 'T');
        field.hex('T').IsVictoryPoint = one.isTown;
        field.hex('T').NumberOfTurnsSinceVPGotCaptured = one.heldFor;
        field.send('T');
        // Set after the goal is given and before the move, which is when the attack has to count.
        field.unit.HasAttacked = one.hasAttacked;
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.unit.IsOnBoat, one.staysAtSea);
    }
}

// Three hexes of land lie between the boat and T, while the sea leads round only by the seventh
// row. One move must already put the troops ashore.
TEST(Voyages, TroopsAtSeaCrossANarrowLandOnFoot) {
    WalkField field({"A~...T~", "~~....~", "~~....~", "~~....~", "~~....~", "~~....~", "~~~~~~~"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.embark();
    field.send('T');
    MoveToWayPoint(field.unitGO);
    EXPECT_FALSE(field.unit.IsOnBoat) << "by sea it is far round";
}

// The town lies inland, so the boat has to choose a coast from which a march can reach it. T means
// that they arrived, c that they stand before its garrison, and A that landing would lead nowhere,
// as on the island that mountains cut in two.
TEST(Voyages, TroopsAtSeaLandForATownFarBehindTheCoast) {
    const struct {
        const char* what;
        Drawing ground;  // an enemy at E, his land e; friends stay at F; ice *, a neutral strait n
        char place;      // at last
        const char* owner = "Finland";
    } cases[] = {{"their own", {"A~~.........T"}, 'T'},
                 {"the enemy's, with a garrison", {"A~~........cT"}, 'c', "Soviet Union"},
                 {"beyond the enemy's coast, but also their own",
                  {"~~~ee.......T", "A~~^^^^^^^^^.", "~~~.........."},
                  'T'},
                 {"round an enemy's ship", {"~~E~~........T", "~~~^^^^^^^^^^^", "A~~~~~~~~~~~~~"}, 'T'},
                 {"beside friends on the beach", {"~~F........T", "A~.........."}, 'T'},
                 {"behind a frozen bay", {"A~.**T"}, 'T'},
                 {"a port behind a closed strait", {"A~~nn~~~~~T", "~~........c"}, 'c', "Soviet Union"},
                 {"on an island that no ship reaches", {"A~.^^.T"}, 'A'}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.embark();
        field.nation("Soviet Union");
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'e') tile->terrainOwner = &field.player("Soviet Union");
            if (letter == 'F') field.put("Finland", Asleep(), 'F');
            // The drawing has no sign of its own for ice or a strait, so both letters are made
            // into sea here. The strait then gets a neutral owner, and only the hexes marked *
            // freeze.
            if (letter == '*' || letter == 'n') field.terrain("Sea", tile->PosX, tile->PosY);
            if (letter == 'n') tile->terrainOwner = &field.nation("Sweden").player("Sweden");
            tile->isFrozen = letter == '*';
            if (letter == 'E') {
                field.terrain("Sea", tile->PosX, tile->PosY);
                field.put("Soviet Union", Kinds::Ship(), 'E');
            }
        }
        field.hex('T').terrainOwner = &field.player(one.owner);
        // Only the rows that end at c put a garrison into the town. The others must be able to
        // enter it.
        if (one.place == 'c') field.put("Soviet Union", Kinds::Infantry(), 'T');
        field.send('T');
        for (int day = 0; day < 20 && field.unit.HasWaypoints(); ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), one.place);
        // The halt has to agree with the place: nothing to say in the town, the enemy before his
        // garrison, and an obstructed path for those who never set out.
        EXPECT_EQ(
            DescribeHalt(field.unitGO),
            one.place == 'T' ? "" : Translate(one.place == 'c' ? "halt.enemy" : "info-obstructed path"));
    }
}

// A passage of two hexes leads from the south coast up to T. Without a guard it is the short way,
// and the troops land on the first day. With a gun beside it and zones of control on, they stay
// aboard and sail round the island.
TEST(Voyages, TroopsAtSeaSailRoundAnIslandRatherThanMarchPastEnemies) {
    for (const bool isGuarded : {false, true}) {
        SCOPED_TRACE(isGuarded);
        WalkField field(
            {"~~~~~~~~~~~~~", "~^^^^^T^^^^^~", "~^^^^^.E^^^^~", "~^^^^^.^^^^^~", "~~~~~~A~~~~~~"});
        PlayerSettings::Instance().IsQuickMovement = Rules::now().zoneOfControl = true;
        field.embark();
        field.nation("Soviet Union");
        for (const auto& tile : field.map().TilesTable) {
            if (tile->enumType != TileTypes::SEA) tile->terrainOwner = &field.player("Soviet Union");
        }
        if (isGuarded) field.put("Soviet Union", Kinds::Gun(), 'E');
        field.send('T');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.unit.IsOnBoat, isGuarded);
    }
}

// The enemy's ship shuts the strait in the top row, and the other way leads down one side, along
// the last row and up again. With 4 rows that is 3 down and 3 up, which is worth it. With 40 it is
// 39 each way, so the boat waits at c.
TEST(Voyages, TroopsAtSeaGoRoundAnEnemyInAStraitIfThatIsntFar) {
    for (const size_t rows : {4, 40}) {
        SCOPED_TRACE(rows);
        Drawing ground(rows, "~^^^^^~");
        ground.front() = "A~cE~~T";
        ground.back() = "~~~~~~~";
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const char sea : {'A', 'c', 'E'}) field.terrain("Sea", field.hex(sea).PosX, field.hex(sea).PosY);
        field.unit.EmbarkDisembarkBoat();
        Unit& ship = field.put("Soviet Union", Kinds::Ship(), 'E');
        field.send('T');
        const auto sail = [&field] {
            for (int day = 0; day < 10; ++day) {
                // A unit that has arrived has no waypoint left and isn't moved, but its days still
                // pass, so the function can be called again.
                if (field.unit.HasWaypoints()) MoveToWayPoint(field.unitGO);
                field.unit.NextTurn();
            }
            return field.place();
        };
        EXPECT_EQ(sail(), rows == 4 ? 'T' : 'c');
        // With the strait open again the waiting boat must go on by itself, without a new order.
        // The one that went round is already at T and has to stay there.
        LeaveHex(*ship.unitGO);
        EXPECT_EQ(sail(), 'T');
    }
}

// Two obstacles at once: an enemy in the straight way and a full port at its end. The troops must
// not stop before the enemy, although T couldn't take them anyway. The distance is compared and
// not the hex, since more than one hex of sea touches T.
TEST(Voyages, TroopsAtSeaSailRoundAnEnemyToWaitOffAFullPort) {
    WalkField field({"A~E~~T", "~^^^^~", "~~~~~~"});
    PlayerSettings::Instance().IsQuickMovement = true;
    field.embark();
    field.terrain("Sea", field.hex('E').PosX, field.hex('E').PosY);
    field.put("Soviet Union", Kinds::Ship(), 'E');
    field.put("Finland", Asleep(), 'T');
    field.send('T');
    for (int day = 0; day < 4; ++day) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(Utils::GetHeuristicDistance(*field.unitGO.tileGO->tile, field.hex('T')), 1);
}

// The player points at the town b, but a ship can only lie in the harbour h beside it. The
// waypoint is therefore set on h.
TEST(Voyages, AShipThatIsSentToAPortTownGoesIntoItsHarbour) {
    WalkField field({"A~~hb"}, Kinds::Ship());
    field.hex('h').enumType = TileTypes::HARBOUR;
    field.hex('b').enumType = TileTypes::CITY;
    field.hex('b').terrainOwner = &field.player("Finland");
    SelectUnit(field.unitGO, false);
    PlayerSettings& keys = PlayerSettings::Instance();
    keys.Waypoints = KeyCode::LeftControl;
    keys.MoveUnit = KeyCode::Mouse0;
    for (const KeyCode key : {KeyCode::LeftControl, KeyCode::Mouse0}) Input::Press(key);
    Host::Frame(0.02);
    PointAtHex(field.at('b'));
    EXPECT_EQ(FindFirstWaypoint(field.unit), &field.hex('h'));
    // Puts the goal on the town itself. Pointing at the town once more must then find and remove
    // this old goal, although a new one would be set on h.
    field.send('b');  // while an enemy held it
    PointAtHex(field.at('b'));
    EXPECT_FALSE(field.unit.HasWaypoints()) << "it no longer goes there";
    Input::ReleaseAll();
    // The tiles within reach are worked out before the click is obeyed, which now is a plain move
    // and no waypoint.
    FindPotentialTiles(field.unitGO);
    Obey({field.at('b'), nullptr});
    field.finish();
    EXPECT_EQ(field.place(), 'h');
    // Troops in a boat are the exception to the harbour: for them the town stays the place itself,
    // since they can go ashore there.
    Unit aboard = Kinds::Infantry();
    aboard.EmbarkDisembarkBoat();
    EXPECT_EQ(&FindPlaceFor(aboard, field.at('b')), &field.at('b')) << "troops land in the town";
}

// The ship starts in the lower sea, whose western end is close to T as the crow flies but is cut
// off from it by a row of land. The only useful way is up the eastern edge and through S to b. If
// that is closed, sailing west would gain nothing, so the ship must stay at A.
TEST(Voyages, ShipsSailForNothingAtAnotherSea) {
    for (const bool isOpen : {true, false}) {
        SCOPED_TRACE(isOpen);
        WalkField field({"Tb~~~~S~", ".......~", "~~~~~~~A"}, Kinds::Ship());
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const char place : {'A', 'b', 'S'})
            field.terrain("Sea", field.hex(place).PosX, field.hex(place).PosY);
        if (!isOpen) {
            // Giving the hexes around S to a neutral country closes the passage, while S itself is
            // left as it was.
            for (Tile* tile : field.hex('S').neighbours)
                tile->terrainOwner = &field.nation("Sweden").player("Sweden");
        }
        field.put("Soviet Union", Kinds::Infantry(), 'T');
        field.send('T');
        for (int day = 0; day < 5; ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), isOpen ? 'b' : 'A');
    }
}

// The way home runs past six enemy ships in the row below, and the harbour T is full. The ship has
// to come as far as b, the free hex beside it. A taken goal alone must not count as reached while
// the ship is still far off at A.
TEST(Voyages, ADamagedShipAmongEnemiesComesHomeToAFullHarbour) {
    WalkField field({"A.....bT", "EEEEEE~~"}, Kinds::Ship());
    PlayerSettings::Instance().IsQuickMovement = true;
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        // The whole drawing is water, so every letter and dot is made into sea, and only T into a
        // harbour.
        field.terrain(letter == 'T' ? "Harbour" : "Sea", tile->PosX, tile->PosY);
        if (letter == 'E') field.put("Soviet Union", Kinds::Ship(), tile->PosX, tile->PosY);
        if (letter == 'T') field.put("Finland", Asleep(), 'T');
    }
    field.send('T');
    EXPECT_FALSE(IsAtTakenWaypoint(field.unitGO)) << "it isn't there yet";
    for (int day = 0; day < 3; ++day) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'b');
}

// The same voyage of four hexes is tried by a ship and by troops in a boat. Only the goal differs:
// Z is sea for the ship and stays land for the troops.
TEST(Voyages, ShipsThatRunDryTellSo) {
    for (const bool areTroops : {false, true}) {
        SCOPED_TRACE(areTroops);
        WalkField field({"A~~~Z"}, areTroops ? Kinds::Infantry() : Kinds::Ship());
        PlayerSettings::Instance().IsQuickMovement = true;
        field.terrain("Sea", 0, 0);
        if (areTroops) field.unit.EmbarkDisembarkBoat();
        if (!areTroops) field.terrain("Sea", field.hex('Z').PosX, 0);
        // At 2 points a day the four hexes take more than one turn, so the supplies decide. With 3
        // nothing is said, with 2 the refusal speaks of fuel, and so the limit lies between them.
        field.unit.CurrMP = field.unit.MaxMP = 2;
        field.unit.CurrAutonomy = 3;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), "") << "it just suffices";
        field.unit.CurrAutonomy = 2;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), Translate("info-too little fuel"));
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        // Setting out with too little must lead to one notification, and to the one about supplies
        // rather than the one about a missing path.
        ASSERT_EQ(field.map().Notifications.size(), 1u);
        EXPECT_EQ(field.map().Notifications[0]->Type, NotificationTypes::UNIT_NO_SUPPLIES);
    }
}

// E lies across the water, and the two shores meet only in the last row, where an enemy at F bars
// the way. From the bay, b would be nearer to E but thirteen rows from the crossing, so the unit
// stays at A and says so. From the crossing it moves up to c.
TEST(Voyages, NobodyGathersAcrossABayThatIsFarToGoRound) {
    for (const bool isAtTheBay : {false, true}) {
        SCOPED_TRACE(isAtTheBay);
        Drawing ground(14, "..~.");
        ground.front() = isAtTheBay ? "Ab~E" : ".b~E";
        ground.back() = isAtTheBay ? "..F." : "AcF.";
        // The letter c is drawn in the last two rows, so either of the hexes before the enemy is
        // accepted.
        if (!isAtTheBay) ground[12] = ".c~.";
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.put("Soviet Union", Kinds::Infantry(), 'F');
        Tile& goal = field.hex('E');
        goal.terrainOwner = &field.player("Soviet Union");
        field.send('E');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place(), isAtTheBay ? 'A' : 'c');
        EXPECT_EQ(field.map().Notifications.size(), isAtTheBay ? 1u : 0u) << "he says so";
    }
}

// Compares the march round the sea with the voyage across. With 4 rows and a width of 2 it is 3
// down, 3 across and 3 up, 9 against 3, and the unit still walks. With 14 rows it is 29 against 3,
// and it waits for a ship. With a width of 40 it is 47 against 41, so it walks again.
TEST(Voyages, NobodyMarchesRoundASeaThatAShipCrossesInHalfTheTime) {
    const struct {
        const char* what;
        size_t rows;
        // Must be even, because the last row is built from two halves around N. For 2 that gives a
        // dot, a dot, N and a dot, four hexes like the other rows. An odd width would come out one
        // short.
        size_t width;  // of the sea
        bool isNeutral = false;
        bool asksForShip = true;
        bool hasSetOut = false;
    } cases[] = {{"a bay", 4, 2, false, false},
                 {"a sea", 14, 2},
                 {"on which it has set out", 14, 2, false, false, true},
                 {"along its coast", 4, 40, false, false},
                 {"behind which lies a neutral land", 4, 2, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        const std::string sea(one.width, '~');
        Drawing ground(one.rows, '.' + sea + '.');
        ground.front() = 'A' + sea + 'Z';
        ground.back() = '.' + std::string(one.width / 2, '.') + 'N' + std::string(one.width / 2, '.');
        WalkField field(ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        const Tile& port = field.hex('A');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.nation("Sweden");
        if (one.isNeutral) field.hex('N').terrainOwner = &field.player("Sweden");
        // A unit that has already set out goes on marching, even where another would wait for a
        // ship. But when it is asked about a hex that isn't its goal yet, the answer is the ship
        // all the same.
        field.unit.HasSetOut = one.hasSetOut;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')),
                  one.asksForShip || one.hasSetOut ? Translate("tutorial.task.loadShip") : "")
            << "it has no waypoint there yet";
        field.send('Z');
        MoveToWayPoint(field.unitGO);
        EXPECT_EQ(field.place() == 'A', one.asksForShip);
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')),
                  one.asksForShip ? Translate("tutorial.task.loadShip") : "");
        // The port is out of order now. Whoever needs a ship must read that instead of being told
        // to board one, while whoever can march still reads nothing.
        field.hex('A').NumberOfTurnsAtLowProd = 1;
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')),
                  one.asksForShip ? Translate("refusal.destroyed") : "");
        // The port is now a waypoint too, and the halt must give the same reason as the
        // description of the way.
        field.send(field.unit, {'A', 'Z'});
        if (one.asksForShip) {
            EXPECT_EQ(DescribeHalt(field.unitGO), Translate("refusal.destroyed"));
        }
    }
}

// With 1 point a day the unit can't pass two sleepers in a row. That is why it halts, and a ship
// must not be offered for it, although A is a port and the way round is long. For a goal on the
// water itself the answer is still the ship.
TEST(Voyages, NobodyNeedsAShipToGetPastFriends) {
    Drawing bay(14, ".~.");  // round which it is far only where nobody rests
    bay.front() = "...";
    bay[12] = "A~Z";
    bay[13] = "bc.";
    for (const Drawing& ground : {Drawing{"~~~~", "AbcZ", ".^^.", ".^^.", ".^^.", "...."}, bay}) {
        SCOPED_TRACE(ground[1]);
        Unit slow = Kinds::Gun();
        slow.MaxMP = slow.CurrMP = 1;
        WalkField field(ground, slow);
        const Tile& port = field.hex('A');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        for (const char place : {'b', 'c'}) field.put("Finland", Asleep(), place);
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), Translate("halt.friends"));
        EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('~')), Translate("tutorial.task.loadShip"));
    }
}

// The step to d leads towards the sleepers at b and c and so towards Z. An order by hand in the
// right direction must not cost the unit its waypoint, even though the way is blocked further on.
TEST(Voyages, WhoeverIsLedTowardsFriendsInHisWayKeepsHisWaypoint) {
    Drawing bay(15, ".~.");
    bay[0] = "...";
    bay[12] = "A~.";
    bay[13] = "d~Z";
    bay[14] = "bc.";
    Unit slow = Kinds::Gun();
    slow.MaxMP = slow.CurrMP = 1;
    WalkField field(bay, slow);
    const Tile& port = field.hex('A');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    for (const char place : {'b', 'c'}) field.put("Finland", Asleep(), place);
    field.send('Z');
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), Translate("halt.friends"));
    ASSERT_TRUE(field.order('d'));
    EXPECT_TRUE(field.unit.HasWaypoints());
}

// Straight on it is 9 hexes to Z. Round the mountains it is 4 down, 9 across and 4 up, which makes
// 17. That is less than twice as far, so the unit goes round and has nothing to report.
TEST(Voyages, WhoIsntLongOnHisWayRoundFriendsGoesIt) {
    Drawing ground(6, ".^^^^^^^^.");
    ground[0] = "~~~~~~~~~~";
    ground[1] = "A...bc...Z";
    ground[5] = "..........";
    WalkField field(ground);
    field.unit.MaxMP = field.unit.CurrMP = 1;
    const Tile& port = field.hex('A');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    for (const char place : {'b', 'c'}) field.put("Finland", Asleep(), place);
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z')), "");
}

// There is a port at A and water beside it, which would suggest a ship. But the goal is a river,
// where nobody could stand after landing, so the missing bridge has to be named.
TEST(Voyages, NoShipTakesTroopsWhereNobodyCanStand) {
    WalkField field({"A~r", "..."});
    const Tile& port = field.hex('A');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    field.hex('r').enumType = TileTypes::RIVER;
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('r')), Translate("info-needs bridge"));
}

// Whoever goes to the port P by hand on the way to Z must keep the goal. That holds both where the
// sea separates the shores completely and where the last of 40 rows joins them, since nobody would
// march that far round.
TEST(Voyages, WhoeverGoesToAPortToSailKeepsThem) {
    for (const char* coast : {".~~~.", "....."}) {
        Drawing ground(40, ".~~~.");
        ground[0] = ".A~~Z";
        ground[1] = "P~~~.";
        ground.back() = coast;
        WalkField field(ground);
        const Tile& port = field.hex('P');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.send('Z');
        ASSERT_TRUE(field.order('P'));
        EXPECT_TRUE(field.unit.HasWaypoints()) << coast;
    }
}

// The goal lies overseas, so the way to it begins at the port P in the west. A step to b leads
// there and keeps the waypoint. A step to c leads away from it, and the waypoint is dropped.
TEST(Voyages, WhoeverIsLedTowardsAPortToSailKeepsThem) {
    for (const char place : {'b', 'c'}) {
        WalkField field({"....Z....", "~~~~~~~~~", "~~~~~~~~~", "P..bAc..."});
        const Tile& port = field.hex('P');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        field.send('Z');
        ASSERT_TRUE(field.order(place));
        EXPECT_EQ(field.unit.HasWaypoints(), place == 'b');
    }
}

// Finland's towns are P, its port, and F; the enemy's E. Z is the enemy's town, too, unless it is friendly.
static void SettleLand(WalkField& field, bool isFriendly) {
    for (const auto& tile : field.map().TilesTable) {
        const char letter = field.letterAt(*tile);
        // P and F are Finnish in any case, while the flag decides about Z. Letters other than
        // these four found no town.
        const bool isOwn = letter == 'P' || letter == 'F' || (letter == 'Z' && isFriendly);
        if (isOwn) field.nation("Finland").town("Turku", tile->PosX, tile->PosY);
        if (!isOwn && (letter == 'E' || letter == 'Z'))
            field.nation("Soviet Union").town("Leningrad", tile->PosX, tile->PosY);
    }
    // The drawing must have a P, as it is looked up without a check. The territory is spread last,
    // when all the towns stand and have their owners.
    field.terrain("Harbour", field.hex('P').PosX, field.hex('P').PosY);
    field.map().territory.Spread(field.map());
}

// The port P is full in all the rows. If the unit is to sail from there, it must wait for room and
// says that friends hold it up. If it can march to Z, the port was only a stop on the way, which
// counts as reached from the hex beside it.
TEST(Voyages, WhoIsSentByWayOfAPortSailsOnOnlyWhereHeCantMarch) {
    const struct {
        const char* what;
        Drawing ground;
        bool sailsOn, isFriendly = false, takesPort = false;
    } cases[] = {{"overseas", {"AP~~~~~~~~Z", "..~~~~~~~~."}, true},
                 {"through its own country", {"AP~~~F~~~~Z", "..........."}, false, true},
                 {"over a common border", {"AP~~~~~~~~Z", "..........."}, false},
                 {"behind the front", {"AP~~~E~~~~Z", "..........."}, true},
                 {"far inland there", {"AP...E...Z", "~~........"}, false},
                 {"cut off by the enemy", {"AP~~~E~~~~Z", "..........."}, true, true},
                 {"from a port that it comes to take", {"AP~~~E~~~~Z", "..........."}, false, false, true},
                 {"beyond a river", {"AP=Z", "~~~~"}, true, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        SettleLand(field, one.isFriendly);
        field.put("Finland", Asleep(), 'P');
        Tile& port = field.hex('P');
        // The port belongs to the enemy only while the waypoints are set and is handed back right
        // after. The unit came to take it and not to board there, and this must still hold when it
        // is asked later.
        if (one.takesPort) port.ownerPlayer = &field.player("Soviet Union");
        for (const char place : {'P', 'Z'}) AddOrRemoveWaypoint(field.unitGO, field.hex(place));
        port.ownerPlayer = &field.player("Finland");
        EXPECT_EQ(IsAtTakenWaypoint(field.unitGO), !one.sailsOn);
        EXPECT_EQ(DescribeHalt(field.unitGO), one.sailsOn ? Translate("halt.friends") : "");
    }
}

// The third argument is the stop before the goal. The answer must begin with the name of that
// port, since the unit stands elsewhere and wouldn't know where to board.
TEST(Voyages, WhoIsSentPastAPortReadsWhereHeBoards) {
    WalkField field({"AP~~~~Z"});
    SettleLand(field, true);
    field.hex('P').CityName = "Hanko";
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('Z'), &field.hex('P')), "Hanko: Board a ship");
}

// With no movement at all the unit can't reach the port next to it. Telling of the closed way and
// moving must both cope with 0 points and leave it at A.
TEST(Voyages, ABatteryThatCantMoveTakesNoShip) {
    WalkField field({"AP~~~~Z"});
    SettleLand(field, true);
    field.unit.MaxMP = field.unit.CurrMP = 0;
    field.send(field.unit, {'P', 'Z'});
    TellOfClosedWay(field.unitGO, *field.hex('Z').tileGO, &field.hex('P'));
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'A');
}

// Rails lie only under A and P. The train goes to P and drops that waypoint, but it can't board
// there, so its halt must speak of an obstructed path and not of a ship.
TEST(Voyages, AnArmouredTrainDoesntWaitForAShip) {
    WalkField field({"AP~~~~Z"});
    PlayerSettings::Instance().IsQuickMovement = true;
    SettleLand(field, true);
    for (const char place : {'A', 'P'}) field.hex(place).Railroad = true;
    field.unit.IsArmouredTrain = true;
    field.send(field.unit, {'P', 'Z'});
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(FindFirstWaypoint(field.unit), &field.hex('Z'));
    field.unit.NextTurn();
    EXPECT_EQ(DescribeHalt(field.unitGO), Translate("info-obstructed path"));
}

// F is a second harbour and free, close to the full port P. The unit should wait at b, beside the
// port it was sent to, and not fill up the other one.
TEST(Voyages, WhoeverWaitsForAFullPortLeavesAnotherFree) {
    WalkField field({".F.~~~", "AbP~~Z"});
    PlayerSettings::Instance().IsQuickMovement = true;
    SettleLand(field, true);
    field.terrain("Harbour", field.hex('F').PosX, field.hex('F').PosY);
    field.put("Finland", Asleep(), 'P');
    field.send(field.unit, {'P', 'Z'});
    MoveToWayPoint(field.unitGO);
    EXPECT_EQ(field.place(), 'b');
}

// An ally's unit stands in P. If a computer plays that ally, P won't become free for the two
// units, and each looks for the port from which it gets to Z soonest. A person may still make
// room, so then both keep P.
TEST(Voyages, WhoeverCantSailFromAnAlliedComputersPortTakesTheSoonestAndReadsWhich) {
    const struct {
        const char* what;
        Drawing coast;      // ports P, F and G; a computer keeps P
        // The first letter belongs to the unit at A, the second to the one at B. FG means that the
        // second goes elsewhere, because waiting for the first to sail would take longer than the
        // way to G.
        const char* ports;  // that two units take, one after the other
        bool isPersons = false;
    } cases[] = {
        {"the next one", {"..F~~~", "ABP~~Z"}, "FF"},
        {"not a person's", {"..F~~~", "ABP~~Z"}, "PP", true},
        {"not the nearer one, from where it is further",
         {"....AB....", ".F..P...G.", "~~~~~~~~~~", "~~~~~~~~~~", "~~~~~~~~~Z"},
         "GG"},
        {"another for the second, if the wait is longer than the way",
         {"....AB....", "..G.P.F...", "~~~~~~~~~~", "~~~~~~~~~~", "~~~~~Z~~~~"},
         "FG"},
        {"not past an enemy's ship",
         {"....AB....", "..G.P.F...", "~~~~~~~~~~", "~~~~~~~~~~", "~~~~~Z~~~E"},
         "GG"},
        {"not across the strait",
         {"..AB..........", "....P........F", "~~~~~~~~~~~~~~", "~~~~~~~~~~~~~~", "...GGGGGG.....",
          "......Z......."},
         "FF"},
        {"none from where it is far round",
         {"..F~~~~~~~~~~~~~~~~~~~~~~~~", "AB.....................~~~~", "..P~~~~~..............~~~~~",
          "..~~Z~~~..............~~~~~", "..~~~~~~~~~~~~~~~~~~~~~~~~~"},
         "PP"}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.coast);
        SettleLand(field, true);
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'E') {
                field.terrain("Sea", tile->PosX, tile->PosY);
                field.put("Soviet Union", Kinds::Ship(), 'E');
            }
            if (letter != 'F' && letter != 'G') continue;
            field.nation("Finland").town("Hanko", tile->PosX, tile->PosY);
            field.terrain("Harbour", tile->PosX, tile->PosY);
            // G is known by a city name, while F has only the name of its kind. The notification
            // for F must therefore end with the translated words for a small harbour.
            tile->CityName = letter == 'F' ? QString() : QChar(letter);
            if (letter == 'F') tile->Name = "SmallHarbour";
        }
        field.alliance("Finland", "Sweden");
        field.player("Sweden").IsComputer = !one.isPersons;
        field.put("Sweden", Kinds::Infantry(), 'P');
        Unit& second = field.put("Finland", Kinds::Infantry(), 'B');
        for (Unit* const unit : {&field.unit, &second}) field.send(*unit, {'P', 'Z'});
        LeaveKeptPorts(field.player("Finland"));
        EXPECT_EQ(field.letterAt(*FindFirstWaypoint(field.unit)), one.ports[0]);
        EXPECT_EQ(field.letterAt(*FindFirstWaypoint(second)), one.ports[1]);
        // The set merges equal letters: FF gives one port and so one notification for both units,
        // FG gives two. If they keep P, nothing has changed and nothing is told.
        const std::set<char> taken(one.ports, one.ports + 2);
        ASSERT_EQ(field.map().Notifications.size(), taken.contains('P') ? 0 : taken.size()) << "one for both";
        if (taken.contains('F')) {
            EXPECT_TRUE(ReadWords(field.map().Notifications[0]->Reason).endsWith(Translate("Small harbour")));
        }
    }
}

// The first waypoint b lies beside the port but isn't the port itself. Once there, the unit must
// stay and wait for a ship to Z, and neither march round the 14 rows nor walk into P unasked.
TEST(Voyages, WhoeverHasReachedAPlaceAsksThereForAShip) {
    Drawing ground(14, "..~~.");
    ground.front() = "AbP~Z";
    ground.back() = ".....";
    WalkField field(ground);
    PlayerSettings::Instance().IsQuickMovement = true;
    const Tile& port = field.hex('P');
    field.nation("Finland").town("Turku", port.PosX, port.PosY);
    field.terrain("Harbour", port.PosX, port.PosY);
    field.send(field.unit, {'b', 'Z'});
    for (int day = 0; day < 2; ++day) {
        MoveToWayPoint(field.unitGO);
        field.unit.NextTurn();
    }
    EXPECT_EQ(field.place(), 'b');
}

// Landing in P is right only if the march goes on from there. Where Z can be reached by sea alone,
// or the enemy's town E lies on the land way, the troops must pass the port without leaving their
// boats.
TEST(Voyages, TroopsInBoatsLandInAPortOnlyToMarchOn) {
    Drawing cape(10, "~^^^^^^^^^~");
    cape.front() = "~P...E...Z~";
    cape[1].front() = 'A';
    cape.back() = "~~~~~~~~~~~";
    const struct {
        const char* what;
        Drawing ground;
        bool landsInPort;
    } cases[] = {{"by land", {"~~~~~~~~~~~", "A~~P~~~~~~Z", "~~~........"}, true},
                 {"overseas", {"~~~~~~~~~~~", "A~~P~~~~~~Z", "~~~~~~~~~~~"}, false},
                 {"round a cape, though the enemy's country is nearer", cape, false}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        SettleLand(field, true);
        field.embark();
        field.send(field.unit, {'P', 'Z'});
        bool hasLanded = false;
        for (int day = 0; day < 20 && field.unit.HasWaypoints(); ++day) {
            if (IsAtTakenWaypoint(field.unitGO)) GiveUpWaypoint(field.unit);
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
            // Remembers a landing on any of the days, because the last place doesn't show it. Z is
            // left out, since going ashore there is the purpose of the voyage.
            hasLanded |= !field.unit.IsOnBoat && field.place() != 'Z';
        }
        EXPECT_EQ(hasLanded, one.landsInPort);
        EXPECT_EQ(field.place(), 'Z');
    }
}

// The move to b leads past the port P, so P is dropped and Z becomes the next goal. Undoing the
// move must bring back both the waypoint and the port that the unit remembers having left, and the
// same order must then work again.
TEST(Voyages, WhoeverIsLedPastAPortByHandSailsOn) {
    for (const char* const start : {"Sea", "Harbour"}) {
        SCOPED_TRACE(start);
        Drawing cape(10, "~^^^^^^^^^~");
        cape.front() = "~P...E...Z~";
        cape[2].front() = 'A';
        cape[5].front() = 'b';
        cape.back() = "~~~~~~~~~~~";
        WalkField field(cape);
        PlayerSettings::Instance().IsQuickMovement = true;
        SettleLand(field, true);
        field.terrain("Sea", field.hex('b').PosX, field.hex('b').PosY);
        field.terrain(start, field.hex('A').PosX, field.hex('A').PosY);
        EmbarkDisembarkBoat(field.unitGO);
        // Noted before the order, so that the undo can be compared with it whether the unit
        // started at sea or in a harbour.
        const Tile* const boardedIn = FindPortLeft(field.unit);
        field.send(field.unit, {'P', 'Z'});
        ASSERT_TRUE(field.order('b'));
        UndoMove(field.unitGO);
        EXPECT_EQ(FindFirstWaypoint(field.unit), &field.hex('P'));
        EXPECT_EQ(FindPortLeft(field.unit), boardedIn);
        ASSERT_TRUE(field.order('b'));
        EXPECT_EQ(FindFirstWaypoint(field.unit), &field.hex('Z'));
        for (int day = 0; day < 20 && field.unit.HasWaypoints(); ++day) {
            // The order by hand belongs to the day that ends here, so the turn is ended before the
            // unit moves on by itself. From then on it has to be aboard every day until it stands
            // at Z.
            field.unit.NextTurn();
            MoveToWayPoint(field.unitGO);
            EXPECT_TRUE(field.unit.IsOnBoat || field.place() == 'Z');
        }
        EXPECT_EQ(field.place(), 'Z');
    }
}

// From A the land way to Z is 10 hexes, and the sea leads round the cape by the last row. With 6
// rows the troops who have put to sea keep sailing. With 40 rows that is 39 down and 39 up, so
// they land again and march.
TEST(Voyages, WhoeverHasLeftAPortByHandSailsOnUnlessItIsFarRound) {
    const struct {
        size_t rows;
        bool isSwapped;
    } cases[] = {{6, false}, {6, true}, {40, false}};
    for (const auto& [rows, isSwapped] : cases) {
        SCOPED_TRACE(rows);
        Drawing cape(rows, "~^^^^^^^^^^^~");
        cape[0] = "~A.........Z~";
        // Replaces the first two signs of the row, sea and mountain, by b and open ground. The
        // length stays 13, so the columns still match the other rows.
        cape[1].replace(0, 2, "b.");
        cape.back() = "~~~~~~~~~~~~~";
        WalkField field(cape);
        PlayerSettings::Instance().IsQuickMovement = true;
        field.terrain("Harbour", field.hex('A').PosX, field.hex('A').PosY);
        field.terrain("Sea", field.hex('b').PosX, field.hex('b').PosY);
        EmbarkDisembarkBoat(field.unitGO);
        if (isSwapped) {
            Unit& other = field.put("Finland", Kinds::Infantry(), 'b');
            other.EmbarkDisembarkBoat();
            // The unit gets from the port to b by changing places with a boat instead of by an
            // order. It must count as having left the port just the same.
            SwapUnits(field.unitGO, *other.unitGO);
        } else {
            ASSERT_TRUE(field.order('b'));
        }
        AddOrRemoveWaypoint(field.unitGO, field.hex('Z'));
        bool hasLanded = false;
        for (int day = 0; day < 20 && field.unit.HasWaypoints(); ++day) {
            field.unit.NextTurn();
            MoveToWayPoint(field.unitGO);
            hasLanded |= !field.unit.IsOnBoat && field.place() != 'Z';
        }
        EXPECT_EQ(hasLanded, rows == 40);
        EXPECT_EQ(field.place(), 'Z');
    }
}

// The town is full, so the troops look for room near it, but only where they can later reach it on
// foot. In the first row the hexes west of the river are nearer to the boat, yet they lead
// nowhere, and b behind the town is right.
TEST(Voyages, TroopsAtSeaLandForAFullTownWhereTheyCanGoOnToIt) {
    const struct {
        const char* what;
        Drawing ground;  // friends stay in the town T and at F
        char place;
    } cases[] = {
        {"not between the sea and a river", {"~~~~~~~~", "A~.=TFb.", "~~.=FF=."}, 'b'},
        {"from a port, not on the coast that they leave", {".A~~TF", "^F~~FF", "^FFFFF"}, 'A'},
        {"from a port, unless they are nearer there", {"A~~~TF", ".~~~bF", ".~~~FF", ".....F"}, 'b'}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.what);
        WalkField field(one.ground);
        PlayerSettings::Instance().IsQuickMovement = true;
        for (const auto& tile : field.map().TilesTable) {
            const char letter = field.letterAt(*tile);
            if (letter == 'T' || letter == 'F') field.put("Finland", Asleep(), tile->PosX, tile->PosY);
        }
        field.embark();
        // Only the drawings with A in their first row start in a port. In the first one A lies in
        // the second row, and the boat starts at sea.
        if (one.ground[0].find('A') != std::string::npos)
            field.terrain("Harbour", field.hex('A').PosX, field.hex('A').PosY);
        field.send('T');
        for (int day = 0; day < 3; ++day) {
            MoveToWayPoint(field.unitGO);
            field.unit.NextTurn();
        }
        EXPECT_EQ(field.place(), one.place);
        // Waiting at A means waiting aboard. Going ashore on the coast that they are leaving would
        // be no step towards the town.
        EXPECT_EQ(field.unit.IsOnBoat, one.place == 'A');
    }
}
