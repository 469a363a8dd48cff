/*
 * Checks what a click on the map does or says when the selected unit can't simply go there. The
 * tests draw a map, select a unit and pass a click to Obey, or hold keys and point at a hex as a
 * player would. The answer is read from the board's floating texts, from the selection or from
 * where the units stand. Three tests ask DescribeClosedWay directly, without a click. The key for
 * waypoints is set before the click, because the refusal names it.
 */
#include "battle/moves/closed_way.h"
#include "battle/moves/walk_field.h"
#include "battle/pointer/click.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection.h"
#include "host/input.h"
#include "ports/map_camera.h"
#include "ui/dialogs.h"

TEST(FarClicks, NobodyIsSentToAFriendsPlaceWithoutAWord) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    const char* const taken = "Another unit is in the way.";
    const char* const far = "Further than one turn: Left Ctrl + click";
    // The fourth hex is within a turn for infantry, so the click fails only because it is taken.
    // One hex further the distance is the reason, and then the holder isn't mentioned.
    const std::tuple<Drawing, Unit, const char*> places[] = {{{"A...b"}, Kinds::Infantry(), taken},
                                                             {{"A....b"}, Kinds::Infantry(), far},
                                                             {{"A....b"}, Kinds::Plane(), far},
                                                             {{"A~~b"}, Kinds::Ship(), taken}};
    for (const auto& [ground, kind, word] : places) {
        WalkField field(ground, kind);
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        if (kind.Type == "Boat") field.terrain("Harbour", field.hex('b').PosX, 0);
        const Unit& holder = field.put("Finland", Kinds::Infantry(), 'b');
        SelectUnit(field.unitGO, false);
        Obey({field.at('b'), holder.unitGO, true, false});
        const auto& texts = Board::instance->floatingTexts.objects();
        ASSERT_EQ(texts.size(), 1u) << word;
        EXPECT_EQ(texts[0]->text, word);
    }
}

TEST(FarClicks, AClickOutOfReachTellsWhatLeadsThere) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    // One reason for each row: a neighbour's land without a war, distance, mountains and water.
    // The hidden enemy must not show in any of the words.
    const std::tuple<Drawing, const char*, QString> places[] = {
        {{"Ab"}, "Sweden", "Not at war: Sweden"},
        {{"A......b"}, "Finland", "Further than one turn: Left Ctrl + click"},
        {{"A^^b"}, "Finland", "Path is obstructed"},
        {{"A~~b"}, "Finland", "Troops go to sea from harbours"},
    };
    for (const auto& [ground, owner, word] : places) {
        WalkField field(ground);
        field.nation("Sweden");
        field.hex('b').terrainOwner = &field.player(owner);
        field.put("Soviet Union", Kinds::Infantry(), 'b');
        field.hide('b');  // a silent click would betray who hides there
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        SelectUnit(field.unitGO, false);
        Obey({field.at('b'), nullptr});
        // A refused click must not move the unit, not even part of the way.
        EXPECT_EQ(field.place(), 'A');
        const auto& texts = Board::instance->floatingTexts.objects();
        ASSERT_EQ(texts.size(), 1u) << word.toStdString();
        EXPECT_EQ(texts[0]->text, word);
    }
}

TEST(FarClicks, AClickOnARiverTellsOfBridges) {
    WalkField field({"Ab"});
    field.hex('b').enumType = TileTypes::RIVER;
    SelectUnit(field.unitGO, false);
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('b')), "Only a bridge leads over the river");
}

TEST(FarClicks, AClickBeyondTheSeaTellsWhoeverIsInPortToBoard) {
    WalkField field({"A~~b"});
    field.hex('A').enumType = TileTypes::HARBOUR;
    EXPECT_EQ(DescribeClosedWay(field.unitGO, field.hex('b')), "Board a ship");
}

TEST(FarClicks, NobodyIsToldToBoardAShipWhomWaypointsLeadRoundTheSea) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    // Land joins the two shores only in the last of 14 rows, where w lies. With a waypoint there,
    // the way to Z goes on from w over land and no ship is needed. Without it, the way starts in
    // the port at A, and one text is expected.
    for (const bool leadsRound : {true, false}) {
        Drawing ground(14, ".~~.");
        ground.front() = "A~~Z";
        ground.back() = ".w..";
        WalkField field(ground);
        const Tile& port = field.hex('A');
        field.nation("Finland").town("Turku", port.PosX, port.PosY);
        field.terrain("Harbour", port.PosX, port.PosY);
        SelectUnit(field.unitGO, false);
        if (leadsRound) field.send('w');
        PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
        PlayerSettings::Instance().MoveUnit = KeyCode::Mouse0;
        for (const KeyCode key : {KeyCode::LeftControl, KeyCode::Mouse0}) Input::Press(key);
        Host::Frame(0.02);
        PointAtHex(field.at('Z'));
        // The keys are let go and a frame passes, so the second round doesn't start with them
        // still held.
        Input::ReleaseAll();
        Host::Frame(0.02);
        EXPECT_EQ(Board::instance->floatingTexts.objects().size(), leadsRound ? 0u : 1u);
    }
}

TEST(FarClicks, AClickOnAFriendsShipFarAwayTellsWhatLeadsThere) {
    WalkField field({"A......b"});
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    field.alliance("Finland", "Sweden");
    PlayerSettings::Instance().Waypoints = KeyCode::LeftControl;
    const Unit& friendly = field.put("Sweden", Kinds::Infantry(), 'b');
    SelectUnit(field.unitGO, false);
    Obey({field.at('b'), friendly.unitGO});
    EXPECT_EQ(Board::instance->floatingTexts.objects().size(), 1u) << "he isn't meant himself, but his place";
}

// The enemy's plane is above the garrison and is what gets hit by the pointer. The exchange must
// still reach the friend below, both with Shift and a click and with a finger held down.
TEST(FarClicks, AGarrisonUnderAnEnemysPlaneIsRelieved) {
    for (const bool byFinger : {false, true}) {
        WalkField field({"Ab"});
        const Unit& garrison = field.put("Finland", Kinds::Infantry(), 'b');
        UnitGO& plane = *field.put("Soviet Union", Kinds::Plane(), 'b').unitGO;
        SelectUnit(field.unitGO, false);
        if (byFinger) {
            // The touch starts far off the map. The plane is then pointed at twice, 0.6 seconds
            // apart, which counts as a long press and must open the window that asks for
            // confirmation.
            Input::MoveTouch(1, {-1e6, -1e6});
            Host::Frame(0.02);
            PointAtUnit(plane);
            Host::RunFor(0.6);
            PointAtUnit(plane);
            // Stops the test here if no window opened, since the next line reaches the button
            // through it.
            ASSERT_TRUE(ConfirmationWindowGO::active);
            ConfirmationWindowGO::active->yes_button.Click();
            Input::EndTouch(1);
        } else {
            Input::Press(KeyCode::LeftShift);
            Host::Frame(0.02);
            Obey({field.at('b'), &plane});
            Input::Release(KeyCode::LeftShift);
        }
        Host::RunFor(0.1);
        EXPECT_EQ(field.place(), 'b') << byFinger;
        EXPECT_EQ(garrison.unitGO->tileGO, &field.at('A')) << byFinger;
    }
}

// Friend and enemy share one hex, so the same click has two meanings. With nothing selected it
// picks the friend. With an attacker ready it means the enemy, and the selection stays. Once that
// unit has attacked, it can't mean the enemy any more and picks the friend again.
TEST(FarClicks, AClickOnAnEnemyMeansWhoeverHeHidesAboveOrBelow) {
    const Unit plane = Kinds::Plane(), tank = Kinds::Tank();
    for (const auto& [enemyKind, ownKind] : {std::pair(plane, tank), std::pair(tank, plane)}) {
        SCOPED_TRACE(enemyKind.Type.text().toStdString());
        WalkField field({"A.b"}, enemyKind);  // each fights its own kind
        const Unit& own = field.put("Finland", ownKind, 'b');
        const Click click{field.at('b'), field.put("Soviet Union", enemyKind, 'b').unitGO};
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, own.unitGO);
        SelectUnit(field.unitGO, false);
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, &field.unitGO) << "it goes for the enemy";
        field.unit.HasAttacked = true;
        Obey(click);
        EXPECT_EQ(Selection::now().selectedUnitGO, own.unitGO);
    }
}
