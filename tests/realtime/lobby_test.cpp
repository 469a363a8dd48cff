/*
 * Plays through the multiplayer lobby by pressing the buttons of the menus and checks what the
 * player's client, his screen and the others in the room then hold. The player is Mika, whose
 * client reaches the Hall over a wire, while guests such as Anna and Olga send their messages to
 * the same rooms by hand. An act is usually followed by Wait() or Host::RunFor(), as its result
 * shows after some frames. A bare told() discards the messages shown so far, so that a later check
 * sees new ones alone. Setting hall->isSlow, cutting the lines or moving hall->now brings about
 * the awkward moments that most tests are about.
 */
#include "base/hash.h"
#include "battle/nation/holdings.h"
#include "core/players/turn.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/online/account/account_deletion_menu.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "menus/online/sign_in/login_menu.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_menu.h"
#include "ui/dialogs.h"

#include <QFile>
#include <QJsonArray>

using Lobby = RoomMenuTest;

TEST_F(Lobby, AGameStartsWhenEverybodyHasANationAndIsReady) {
    HostKarelia();
    const RoomClient::Member& mika = client.room()->members.at(1);
    EXPECT_TRUE(mika.isIntroduced && mika.nation.isEmpty() && !mika.isReady);
    EXPECT_EQ(mika.reached, HowFar::Read(Reunion::kNewWar));
    ASSERT_EQ(menu.players.size(), 4) << "Mika, who plays nothing yet, and three nations";
    Row("Finland").playAs_button.Click();
    Wait();
    Row("Finland").ready_toggle.Click();
    Wait();
    // Mika's own row has merged with the one of the nation he took: 4 - 1 = 3.
    EXPECT_EQ(menu.players.size(), 3);
    EXPECT_TRUE(menu.hint.text().contains(Translate("info-room needs people")));

    Hall::Guest anna(*hall, "Anna");
    Enter(anna);
    // Sends just the properties given, and the earlier ones stay in force. Anna is ready from the
    // first call on, so the second fails because of Sweden alone. The third takes a free nation
    // but withdraws her readiness, and the fourth changes nothing but that.
    const auto isOffered = [&](const QJsonObject& annas) {
        anna.Say("set", {{"me", annas}});
        Wait();
        return menu.start_button.visible();
    };
    EXPECT_FALSE(isOffered({{"Nm", "Finland"}, {"Rdy", true}})) << "it is Mika's";
    EXPECT_FALSE(isOffered({{"Nm", "Sweden"}})) << "the computer's";
    EXPECT_FALSE(isOffered({{"Nm", "Soviet Union"}, {"Rdy", false}}));
    EXPECT_TRUE(isOffered({{"Rdy", true}}));

    // Any press on the switch makes its nation the first one, also where it is on already.
    for (const char* nation : {"Finland", "Soviet Union", "Soviet Union"}) {
        Row(nation).playing_first_toggle.Click();
        Wait();
        EXPECT_EQ(client.room()->properties["Frst"].toString(), nation);
        EXPECT_TRUE(Row(nation).playing_first_toggle.value());
    }
    EXPECT_FALSE(Row("Finland").kick_button.visible() || Row("Sweden").kick_button.visible());
    Row("Soviet Union").kick_button.Click();
    Wait();
    // The lookup gives an empty object if no "left" has come, so this also holds when the key is
    // absent.
    EXPECT_TRUE(anna.texts["left"].isEmpty()) << "it is for good: he is asked";
    ConfirmationWindowGO::active->yes_button.Click();
    Wait();
    EXPECT_TRUE(anna.texts["left"]["why"].toString() == "info-kicked out");
    EXPECT_FALSE(menu.start_button.visible());
}

TEST_F(Lobby, AMapIsHostedFromItsScreen) {
    World(4, 4)
        .nation("Finland")
        .nation("Soviet Union")
        .game.SaveData(dataFolder.filePath("Maps/Karelia.sav"));
    On<MultiplayerGamesMenu>().ShowHostGameMenu();
    auto& host = On<HostGameMenu>();
    host.SelectScenario(QFileInfo(dataFolder.filePath("Maps/Karelia.sav")));
    Host::RunFor(0.2);
    // Picks the second nation of the saved map, so that "Frst" can't come out right merely because
    // the first nation is the default.
    host.nations[1].playsFirst.Click();
    host.hostRealtimeGame_button.Click();
    Wait();
    EXPECT_TRUE(menu.shown() && menu.header_players.visible());
    EXPECT_EQ(client.room()->properties["Frst"].toString(), "Soviet Union");
}

TEST_F(Lobby, OthersSeeWhatIsPlayed) {
    HostKarelia("tundra");
    Hall::Guest anna(*hall, "Anna");
    const QJsonObject seen = anna.texts["lobby"]["rooms"][0].toObject();
    EXPECT_EQ(seen["host"].toString(), "Mika");
    EXPECT_TRUE(seen["locked"].toBool());
    // Karelia has three nations and the computer plays one of them, as "AIs" shows below, which
    // leaves 3 - 1 = 2 places.
    EXPECT_EQ(seen["most"].toInt(), 2) << "computers need no place";
    const QJsonObject listed = seen["listed"].toObject();
    // keys() comes sorted, so the whole list can be compared. That also catches a property that is
    // listed by mistake: "AIs", for one, is known inside the room but must not appear here.
    EXPECT_EQ(listed.keys(), (QStringList{"Ctlg", "Desc", "MdSg", "Mds", "Scn", "Slt", "Sttgs"}));
    EXPECT_TRUE(listed["Sttgs"].toString().startsWith(R"({"isBackup":false,"saveLocked":true,)"));
    EXPECT_EQ(client.room()->properties["AIs"].toArray(), (QJsonArray{false, false, true}));

    // Mika's list shows the same room once he has left and somebody else hosts it.
    QJsonObject properties = listed;
    // Has to spell the same two bytes that Anna hashes her password with below. Otherwise "taiga"
    // would be refused as well.
    properties["Slt"] = "5a17";
    menu.leaveRoom_button.Click();
    Wait();
    EXPECT_TRUE(menu.header_rooms.visible());
    EXPECT_FALSE(menu.empty.text().isEmpty());
    anna.Say("create", {{"room", "Anna1"},
                        {"password", HashedPassword("taiga", "\x5a\x17")},  // as her program does
                        {"listed", properties}});
    Wait();
    ASSERT_EQ(menu.rooms.size(), 1);
    RealtimeRoomSlot& row = menu.rooms[0];
    EXPECT_EQ(row.hostUsername_text.text(), "Anna");
    // The description contains markup, which must appear as plain characters and not take effect
    // in the list.
    EXPECT_EQ(row.description_text.text(), Markup::Escape("<b>Short</b>"));
    EXPECT_EQ(row.slotButton.tooltip().split('\n').size(), 15);

    row.slotButton.Click();
    auto& prompt = On<SessionPasswordMenu>();
    const auto type = [&](const QString& password) {
        prompt.password_inputfield.SetValue(password);
        // A real press on the button takes the focus from the field. Without this line the check
        // that a wrong password brings the focus back would pass on its own.
        prompt.password_inputfield.SetFocused(false);  // by the press beside it
        prompt.verify_button.Click();
        Wait();
    };
    type("tundra");
    EXPECT_TRUE(told().contains(Translate("error-invalid password")));
    EXPECT_TRUE(prompt.shown());
    EXPECT_TRUE(prompt.password_inputfield.focused());
    type("taiga");
    EXPECT_TRUE(client.room() && !prompt.shown());
    anna.Say("leave", {});
    Wait();
    EXPECT_FALSE(client.room()) << "a lobby's room ends with its host";
    EXPECT_TRUE(told().contains(Translate("info-host left game")));
}

// A guest in Anna's lobby stays, hears of the change and says anew that he is ready.
TEST_F(Lobby, TheHostMayChangeWhatSheOffers) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna1", {{"Plrs", QJsonArray{"Finland"}}, {"AIs", QJsonArray{false}}});
    menu.JoinRoom("Anna1");
    Wait();
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    const auto me = [this] { return client.room()->members.at(client.room()->me); };
    // Anna is in a room already, so hosting "Anna2" changes what "Anna1" offers and keeps its
    // name. In the first pass Finland is still offered, so Mika keeps it but is no longer ready.
    // In the second Norway has replaced it, and his nation becomes empty.
    for (const char* nation : {"Finland", "Norway"}) {
        const QJsonObject inside{{"Plrs", QJsonArray{nation}}, {"AIs", QJsonArray{false}}};
        HostRoom(anna, "Anna2", inside);
        HostRoom(anna, "Anna2", {{"Plrs", QJsonArray{nation, "Sweden"}}, {"AIs", QJsonArray{false, false}}});
        ASSERT_TRUE(client.room());
        EXPECT_EQ(client.room()->name, "Anna1");
        EXPECT_EQ(me().nation, nation == QString("Finland") ? "Finland" : "");
        EXPECT_FALSE(me().isReady);
    }
    told();
    // The change now asks for a mod that Mika doesn't have, so he can't stay and is told which one
    // it is.
    anna.Say("create", {{"listed", QJsonObject{{"Mds", "Winter"}, {"MdSg", "Winter#12"}}}});
    Wait();
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(told().contains("Winter"));
}

// Mika changes what he hosts, and the others don't know it yet.
TEST_F(Lobby, NobodyStartsWhatTheOthersArentReadyFor) {
    Hall::Guest anna(*hall, "Anna");
    HostKarelia();
    Enter(anna);
    ChooseNations(anna);
    ASSERT_TRUE(menu.start_button.visible());
    World leyte(4, 4);
    leyte.nation("Japan").nation("USA");
    // The service hears of the new map at once, but its answer to Mika waits. His client must hide
    // the button on its own account in between, and keep it hidden once the answer is there,
    // because Anna hasn't agreed to the new map.
    hall->isSlow = true;
    menu.CreateRoom(leyte.game, "", {});
    EXPECT_FALSE(menu.start_button.visible());
    hall->Deliver();
    Wait();
    EXPECT_FALSE(menu.start_button.visible());
    EXPECT_FALSE(client.isCreating());
}

TEST_F(Lobby, ARoomWithOtherModsStaysClosed) {
    Hall::Guest anna(*hall, "Anna");
    anna.Say("create",
             {{"room", "Anna1"}, {"listed", QJsonObject{{"Mds", "Winter"}, {"MdSg", "Winter#12"}}}});
    Wait();
    menu.rooms[0].slotButton.Click();
    Wait();
    // Not even an attempt to enter may be under way: what the room lists is enough to turn him
    // away.
    EXPECT_FALSE(client.room() || client.isEntering());
    EXPECT_TRUE(told().contains("Winter"));
}

TEST_F(Lobby, WhoeverLeavesABattleWithoutTheLineReadsThatHisLastOrdersAreVoid) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    Turn::now().currPlayer = GameData::Instance().listOfPlayers[1].get();
    hall->CutLines();
    Host::RunFor(0.1);
    // The change comes after the cut and before he leaves the room, so it is the order that he is
    // told about when he joins again.
    AddMoney(*Turn::now().currPlayer, 1);
    client.LeaveRoom(true);
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    client.Connect("EU");
    Host::RunFor(0.1);
    told();
    client.JoinRoom("Anna1");
    Host::RunFor(0.1);
    EXPECT_TRUE(told().contains(Translate("info-order is void")));
}

TEST_F(Lobby, AHostWhoHasLostTheLineStillHasHisGame) {
    Hall::Guest anna(*hall, "Anna");
    // In the first pass the room exists but Mika's program has no game for it, so he must not
    // become its master. In the second he hosted with this very program, and returning makes him
    // master again. The battle is then started to show that the room is still usable.
    for (const bool hasGame : {false, true}) {
        if (hasGame) {
            HostKarelia();
            client.SetWaiting(300);
            hall->CutLines();
        } else {  // Mika's program was started anew
            // Has Mika's account and is destroyed at the end of this block, which loses the line.
            // Thanks to "keep" the seat then waits for the client that joins below.
            Hall::Guest himself(*hall, "Mika");
            const QJsonObject inside = {{"Plrs", QJsonArray{"Finland", "Soviet Union"}},
                                        {"Ctrys", QJsonArray{"Finland", "Soviet Union"}},
                                        {"AIs", QJsonArray{false, false}}};
            himself.Say("create", {{"room", "Mika1"}, {"inside", inside}});
            himself.Say("set", {{"keep", 300}});
        }
        Wait();
        client.JoinRoom(hasGame ? menu.rooms[0].objectName() : "Mika1");
        Wait();
        EXPECT_EQ(client.isMaster(), hasGame) << "else there is nothing to play";
    }
    Enter(anna);
    ChooseNations(anna);
    ASSERT_TRUE(menu.start_button.visible());
    StartBattle();
}

TEST_F(Lobby, AHostWhoLosesTheLineAtTheStartIsNotLeftWaiting) {
    errors.Expect("Connection lost while sending chunks");
    // Each pass cuts the line one frame later after the press on start: at once, then after 0.01
    // s, 0.02 s and so on. The loop ends when the cut comes so late that the battle has opened,
    // and the limit of 20 stops it if that doesn't happen.
    for (int frames = 0; Scenes::Active() == Scene::MainMenu; ++frames) {
        Hall::Guest anna(*hall, "Anna");
        HostKarelia();
        Enter(anna);
        ChooseNations(anna);
        menu.start_button.Click();
        for (int i = 0; i < frames; ++i) Host::Frame(0.01);
        hall->CutLines();
        Host::RunFor(2);
        EXPECT_FALSE(LoadingScreen::instance->shown()) << frames;
        client.LeaveRoom();
        Wait();
        ASSERT_LT(frames, 20);
    }
}

TEST_F(Lobby, WhoeverLosesTheLineAtTheStartEntersAgain) {
    Hall::Guest anna(*hall, "Anna");
    EnterStartingRoom(anna);
    // Leaves the game incomplete, so the loading screen is up when the line goes. The client must
    // come back by itself, without waiting for the rest.
    Send(anna, "1", true, false);
    EXPECT_TRUE(LoadingScreen::instance->shown());
    hall->CutLines();
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_TRUE(anna.texts["member"]["here"].toBool()) << "so that she sends him the running game";
    anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
    Wait();
    // The room's "Scene" alone doesn't take him into the battle. He needs a whole game, which
    // comes with the next Send().
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    Send(anna, "2", false);
    Host::RunFor(0.5);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
}

TEST_F(Lobby, NobodyWaitsForABattleThatDoesNotCome) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    EnterStartingRoom(*anna);
    Send(*anna, "1", true);
    EXPECT_TRUE(LoadingScreen::instance->shown());
    // Losing her line is not leaving, so the loading screen has to go while the room stays until
    // her seat has waited long enough.
    anna.reset();  // after the last piece
    Wait();
    EXPECT_FALSE(LoadingScreen::instance->shown());
    EXPECT_TRUE(client.room()) << "only her line was lost";
    hall->now += 301'000;
    Wait();
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(told().contains(Translate("info-host left game")));

    Hall::Guest olga(*hall, "Olga");
    olga.Say("create", {{"room", "Olga1"}});
    client.JoinRoom("Olga1");
    Wait();
    olga.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    Host::RunFor(10);
    // Forgets his first request, so a "wanted" found below must be a new one.
    olga.texts.clear();
    Host::RunFor(10);
    EXPECT_TRUE(olga.texts.contains("wanted")) << "he asks once more";
    EXPECT_TRUE(client.room());
    // With the two waits above this makes 65 seconds in which Olga is there but sends nothing. He
    // then gives up, yet the room stays in his list as one that waits for him.
    Host::RunFor(45);
    hall->rooms.Tick();
    Host::RunFor(0.1);
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(told().contains(Translate("error-game did not come")));
    ASSERT_EQ(menu.rooms.size(), 1);
    EXPECT_TRUE(menu.rooms[0].waits());

    // The host loses the line before he has sent the game.
    client.JoinRoom("Olga1");
    Wait();
    hall->rooms.Lose(olga);
    // Longer than the 65 seconds after which he gave up above. With the host away that limit must
    // not apply, as her seat still waits.
    Host::RunFor(100);
    ASSERT_TRUE(client.room()) << "she may bring it back";
    EXPECT_EQ(menu.hint.text(), "Waiting for Olga");
    // The clock counts milliseconds and Olga's "keep" is 300 seconds, so this is one second past
    // it.
    hall->now += 301'000;
    Wait();
    Wait();
    EXPECT_FALSE(client.room());
}

TEST_F(Lobby, WhoeverWaitsHereMaySitDownAtAnotherDevice) {
    Hall::Guest anna(*hall, "Anna"), other(*hall, "Mika");
    EnterStartingRoom(anna);
    anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
    Wait();
    // The same account takes over the seat. The client must give up the room but stay connected,
    // and must not fight to get the seat back during the 30 seconds that follow.
    other.Say("join", {{"room", client.room()->name}});
    Host::RunFor(30);
    EXPECT_TRUE(client.isConnected() && !client.room());
}

TEST_F(Lobby, WhoeverChangesDevicesHasOnlyTheSavesOfTheNewOne) {
    Hall::Guest anna(*hall, "Anna"), other(*hall, "Mika");
    anna.Say("create", {{"room", "Anna1"}});
    other.Say("join", {{"room", "Anna1"}});
    // Both devices share one seat, member 2 after Anna. What the other device said it had reached
    // must not stay with the seat when this client takes it over.
    other.Say("set", {{"me", QJsonObject{{"Rchd", "9"}}}});
    Wait();
    client.JoinRoom("Anna1");
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_TRUE(client.room()->members.at(2).reached.isNone()) << "he would have to host it";
}

TEST_F(Lobby, AStartThatStopsHalfWayIsToldOnce) {
    Hall::Guest anna(*hall, "Anna");
    EnterStartingRoom(anna);
    Send(anna, "1", true, false);
    told();
    Host::RunFor(GameTransfer::SYNC_EXPIRE_TIME + 5);
    // Counts instead of searching, since a message told twice is what must not happen.
    EXPECT_EQ(told().count(Translate("error-game did not come")), 1);
}

TEST_F(Lobby, NobodyStaysInABattleThatTheOthersHaveLeftForAnother) {
    for (const bool comesBroken : {true, false}) {  // or not at all
        Hall::Guest anna(*hall, "Anna");
        EnterStartingRoom(anna);
        const QJsonObject opening{{"room", QJsonObject{{"Scene", "Game"}}}};
        anna.Say("set", opening);
        Wait();
        Send(anna, "1", false);
        Host::RunFor(0.5);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        // The same announcement again, while he is already in the battle, means that the others
        // have gone on to another one.
        anna.Say("set", opening);
        Wait();
        if (comesBroken) {
            // Nine bytes that form a complete slice but no readable game. This fails within a
            // second, whereas a game that doesn't come at all is given up after SYNC_EXPIRE_TIME.
            const QByteArray game(9, 'x');
            GameSlice slice(game);
            slice.TakeBytes(game);
            Send(anna, slice);
        }
        told();
        Host::RunFor(comesBroken ? 1 : GameTransfer::SYNC_EXPIRE_TIME + 1);
        EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
        EXPECT_TRUE(told().contains(Translate("error-game did not come")));
        EXPECT_TRUE(anna.texts.contains("member")) << "his seat waits";
        // Empties the room and opens the menus again, so that the second pass begins like the
        // first.
        anna.Say("kick", {{"member", 2}});
        anna.Say("leave", {});
        OpenMenu();
        On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
        Wait();
    }
}

TEST_F(Lobby, ABattleWithoutPeopleLeadsBackToTheMenu) {
    // The connection must be there from the start: being connected without a room is the case in
    // which returning from a battle must not open the multiplayer menu.
    ASSERT_TRUE(client.isConnected());
    World world(4, 4);
    world.nation("Finland").nation("Soviet Union");
    Scenes::Load(Scene::Game);
    Host::RunFor(0.5);
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.5);
    EXPECT_FALSE(MultiplayerMenuManager::Instance->shown()) << "\"Continue\" stands there";
}

TEST_F(Lobby, PeopleMeetWhoseUnitsHaveTheSameFigures) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    // Catalogues that are named and differ keep him out, while a room that names none lets him in.
    anna.Say("create", {{"room", "Anna1"}, {"listed", QJsonObject{{"Ctlg", "other"}}}});
    olga.Say("create", {{"room", "Olga1"}});  // an older program tells nothing of its catalogues
    PlayerSettings::Instance().DefaultServerRegion = "ATLANTIS";
    client.Disconnect();
    menu.Hide();
    menu.Show();
    Wait();
    ASSERT_EQ(menu.rooms.size(), 2) << "a region that isn't offered becomes the first one";
    told();
    menu.JoinRoom("Anna1");
    Wait();
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(told().contains(Translate("error-other catalogues")));
    On<RealtimeMultiplayerMenu>().JoinRoom("Olga1");
    Wait();
    EXPECT_TRUE(client.room());
}

TEST_F(Lobby, ALostLineIsFoundAgain) {
    HostKarelia();
    hall->CutLines();
    Host::RunFor(0.1);
    EXPECT_TRUE(client.isConnected()) << "at once";
    EXPECT_TRUE(client.isMaster()) << "his seat has waited";
    // Until here his seat brought him back as master. Loading a scene is different: he goes away
    // by his own doing, so the room is given up.
    Scenes::Load(Scene::MainMenu);
    Wait();
    EXPECT_FALSE(client.room()) << "another scene without the room's game leaves it";
}

TEST_F(Lobby, ADeviceThatComesBackByItselfLeavesHimWhereHePlays) {
    Hall::Guest anna(*hall, "Anna"), other(*hall, "Mika");
    HostRoom(anna, "Anna1");
    client.JoinRoom("Anna1");
    Wait();
    // Comes before the cut, since the client would otherwise be back at once and the other device
    // couldn't take the seat in between.
    hall->isReachable = false;
    hall->CutLines();
    Host::RunFor(1);
    other.Say("join", {{"room", "Anna1"}});
    hall->isReachable = true;
    Host::RunFor(10);
    EXPECT_TRUE(client.isConnected() && !client.room());
    // Returning on its own, the client left the seat to the other device. Joining by hand is the
    // player's wish and takes it back.
    menu.JoinRoom("Anna1");
    Wait();
    EXPECT_TRUE(client.room()) << "he wants to go on here";
}

TEST_F(Lobby, NobodyComesBackToARoomThatHeHasLeftForAnotherRegion) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna1");
    client.JoinRoom("Anna1");
    Wait();
    menu.ConnectToRegion();
    Wait();
    ASSERT_TRUE(client.isConnected());
    ASSERT_FALSE(client.room());
    // A cut makes the client reconnect and return to its room. Having changed the region, it must
    // have forgotten "Anna1" and come back without one.
    hall->CutLines();
    Host::RunFor(1);
    EXPECT_FALSE(client.room());
}

TEST_F(Lobby, NobodyComesBackToARoomThatHeHasLeftForARegionThatIsOutOfReach) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna1");
    for (const bool hasLostTheLine : {false, true}) {
        client.JoinRoom("Anna1");
        Wait();
        ASSERT_TRUE(client.room());
        // Blocks new lines alone. In the first pass Mika is therefore still in the room when he
        // changes the region, and in the second he has lost the line before. Neither way may the
        // later connection lead back to the room.
        hall->isReachable = false;
        if (hasLostTheLine) hall->CutLines();
        Host::RunFor(1);
        menu.ConnectToRegion();
        Host::RunFor(1);
        hall->isReachable = true;
        Host::RunFor(10);
        ASSERT_TRUE(client.isConnected());
        EXPECT_FALSE(client.room()) << hasLostTheLine;
    }
}

// The line is slow, so the player presses a second time.
TEST_F(Lobby, WhoeverPressesTwiceAtTheDoorEntersOnce) {
    Hall::Guest anna(*hall, "Anna");
    anna.Say("create", {{"room", "Anna1"}, {"password", HashedPassword("taiga", {})}});
    Wait();
    menu.JoinRoom("Anna1");
    auto& prompt = On<SessionPasswordMenu>();
    prompt.password_inputfield.SetValue("taiga");
    // Keeps the answer to the first press away until the second has been made.
    hall->isSlow = true;
    for (int i = 0; i < 2; ++i) prompt.verify_button.Click();
    told();
    hall->Deliver();
    Wait();
    EXPECT_TRUE(client.room());
    // Entering isn't enough: the second press must not bring an error about a room he is already
    // in.
    EXPECT_EQ(told().toStdString(), "");
}

TEST_F(Lobby, WhoeverPlaysSomethingElseBeforeHeIsLetInStaysOut) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna1");
    hall->isSlow = true;
    menu.JoinRoom("Anna1");
    World world(4, 4);
    world.nation("Finland").nation("Soviet Union");
    Scenes::Load(Scene::Game);
    Host::RunFor(0.5);
    // The permission to enter arrives when he is already in a battle of his own. It must not make
    // that battle count as the room's.
    hall->Deliver();
    Host::RunFor(0.5);
    EXPECT_FALSE(client.isInGame()) << "his own war would be hers";
}

// Mika leads a room whose battle only Anna has, who is away.
TEST_F(Lobby, WhoeverWaitsForABattleMayHostAnother) {
    Hall::Guest anna(*hall, "Anna");
    EnterStartingRoom(anna);
    anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
    Wait();
    hall->rooms.Lose(anna);
    Wait();
    ASSERT_TRUE(client.isMaster());
    HostKarelia();
    // As master he could have changed Anna's room in place. But its battle is still hers, so
    // hosting has to open a room of his own.
    EXPECT_TRUE(client.room()->name.startsWith("Mika"));
    Hall::Guest olga(*hall, "Olga");
    Enter(olga);
    ChooseNations(olga);
    EXPECT_TRUE(menu.start_button.visible());
}

// The line is slow.
TEST_F(Lobby, WhoeverHostsOnceMoreBeforeHeIsLetInHasOneRoom) {
    Hall::Guest anna(*hall, "Anna");
    World world(4, 4);
    world.nation("Finland").nation("Soviet Union");
    Hall::Guest olga(*hall, "Olga");
    HostRoom(olga, "Olga1");
    // In all four cases leaving or entering is still unanswered when he hosts twice. The first
    // starts with no room, the second with the one hosted in the pass before, the third is about
    // to enter Olga's, and the fourth asks for a room that has just ended. The last wish must win
    // each time, hence "second".
    for (const std::string before : {"is in the list", "leaves his lobby", "enters another", "enters none"}) {
        const bool enters = before.starts_with("enters");
        if (enters) {
            menu.LeaveRoom();
            Wait();
        }
        hall->isSlow = true;
        if (before == "enters none") olga.Say("leave", {});  // the room has ended
        enters ? menu.JoinRoom("Olga1") : menu.LeaveRoom();
        menu.CreateRoom(world.game, "first", {});
        menu.CreateRoom(world.game, "second", {});
        hall->Deliver();
        Wait();
        Wait();
        ASSERT_TRUE(client.room()) << before;
        EXPECT_EQ(client.room()->properties["Desc"], "second") << before;
        // Drops the "joined" of the pass before, so that the check below speaks of this room.
        anna.texts.clear();
        Enter(anna);
        ASSERT_TRUE(anna.texts.contains("joined"));
        ChooseNations(anna);
        EXPECT_TRUE(menu.start_button.visible()) << before;
        anna.Say("leave", {});
    }
}

TEST_F(Lobby, WhoeverLosesTheLineBeforeHisRoomIsThereHostsItAllTheSame) {
    World world(4, 4);
    world.nation("Finland").nation("Soviet Union");
    for (const bool changesRegion : {false, true}) {
        hall->isSlow = true;
        menu.CreateRoom(world.game, "", {});
        changesRegion ? menu.ConnectToRegion() : hall->CutLines();
        // Also ends isSlow. Otherwise the greeting on the new line would be held back and the room
        // could not be hosted there.
        hall->Deliver();
        Host::RunFor(4);
        EXPECT_TRUE(client.isMaster()) << changesRegion;
        menu.LeaveRoom();
        Wait();
    }
}

TEST_F(Lobby, ASeatWaitsAlsoWhenTheHostHasGone) {
    Hall::Guest anna(*hall, "Anna");
    HostKarelia();
    const QString room = Enter(anna);
    menu.LeaveRoom();
    Wait();
    hall->rooms.Lose(anna);
    // The same guest goes out and comes in again, like a device that reconnects. Her old "joined"
    // is cleared, so the one expected must answer the new request.
    hall->rooms.Enter(anna);
    anna.texts.clear();
    anna.Say("join", {{"room", room}});
    EXPECT_TRUE(anna.texts.contains("joined"));
}

TEST_F(Lobby, ALineEndsWithItsLoginAndNoOther) {
    std::vector<Web::Answered> asked;
    PortInstallations ports;
    // Requests get no answer by themselves. Their callbacks are kept in order, so the test can
    // answer late, or answer a later request before an earlier one.
    ports.Install(Web::Send, [&](const WebRequest&, const Web::Answered& answered) {
        asked.push_back(answered);
        return std::function<void()>();
    });
    auto& hub = *MultiplayerMenuManager::Instance;
    client.Disconnect();
    World world(4, 4);
    // Asked for while disconnected, so it stays a wish. The logout must drop it, or Anna's
    // connection would host Mika's room.
    menu.CreateRoom(world.nation("Finland").nation("Sweden").game, "", {});
    hub.Logout();
    hall->LogIn("Anna");
    Wait();
    EXPECT_FALSE(client.room()) << "he wanted to host it";
    HostKarelia();
    // Answers Mika's logout after Anna has logged in. A late failure must not touch her login or
    // her room.
    asked.front()({{}, "error-cannot reach server"});
    Wait();
    EXPECT_TRUE(Server::IsUserAuthenticated()) << "he has logged out, not she";
    EXPECT_TRUE(client.room());

    hub.Logout();
    hub.Hide();
    hub.GoOnWithFriends(7);
    EXPECT_TRUE(On<LoginMenu>().shown()) << "else the logout would interrupt her";
    On<LoginMenu>().password_inputfield.SetValue("passw");
    asked.back()({{}, "error-cannot reach server"});
    EXPECT_EQ(On<LoginMenu>().password_inputfield.value(), "passw") << "she is typing";
    EXPECT_FALSE(Server::IsUserAuthenticated()) << "whether the service has heard it or not";

    // The login's token may be renewed meanwhile.
    for (const bool isRenewedFirst : {true, false}) {
        // With 50 seconds left on the token, the 11 seconds of frames bring a request for a new
        // one. It is taken from asked before Logout() adds its own. Whichever is answered first,
        // the fresh token must not bring the ended login back.
        Server::Instance->ApplyToken({.Value = "Anna", .ExpirationUtc = UtcNow().addSeconds(50)});
        Host::RunFor(11);
        const Web::Answered renew = asked.back();
        hub.Logout();
        const Web::Answered end = asked.back();
        const ServerDTOs::RefreshAccessResponse fresh{"new", UtcNow().addSeconds(3600)};
        if (!isRenewedFirst) end({WebReply{.status = 204}, {}});
        renew({WebReply{.status = 200, .body = ToJson(fresh)}, {}});
        if (isRenewedFirst) end({WebReply{.status = 204}, {}});
        EXPECT_FALSE(Server::IsUserAuthenticated()) << isRenewedFirst;
    }

    hall->LogIn("Olga");
    hub.ShowMultiplayerGames();
    On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
    Wait();
    ASSERT_TRUE(client.isConnected());
    auto& deletion = On<AccountDeletionMenu>();
    deletion.Open();
    deletion.password_inputfield.SetValue("password1");
    deletion.deleteAccount_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    // The service confirms the deletion, which must end the realtime line as a logout does.
    asked.back()({WebReply{.status = 204}, {}});
    Wait();
    EXPECT_FALSE(client.isConnected()) << "the next one would play under her name";
}

TEST_F(Lobby, WhoeverIsntAtHisScreenKeepsHisPlace) {
    HostKarelia();
    Hall::Guest anna(*hall, "Anna");
    Enter(anna);
    ChooseNations(anna);
    menu.start_button.Click();
    Host::RunFor(1);
    for (const bool declines : {false, true}) {
        hall->CutLines();
        Host::RunFor(0.1);
        ASSERT_TRUE(ConfirmationWindowGO::active);
        if (declines) {
            ConfirmationWindowGO::active->no_button.Click();
            Host::RunFor(1);
            // A different window now stands open, and it must not be taken for the question he has
            // already declined.
            Dialogs::ShowConfirmationWindow("another question", [] {});
        }
        Host::RunFor(100);
        // The two must differ: leaving the question unanswered for 100 seconds keeps him in the
        // room, declining it takes him out.
        EXPECT_NE(bool(client.room()), declines);
    }
    // Having declined isn't final, as he can still return to his seat by himself.
    MultiplayerManager::Instance->Reconnect();
    Host::RunFor(4);
    ASSERT_TRUE(client.room());
    Hall::Guest laptop(*hall, "Mika");  // Mika plays on there
    laptop.Say("join", {{"room", client.room()->name}});
    Host::RunFor(100);
    EXPECT_FALSE(client.room());
}
