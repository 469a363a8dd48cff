/*
 * Checks how somebody who has left a room, lost the line or had his program killed gets back into
 * his war, by the list of rooms, the continue button or a save. Three things have to fit together:
 * the place that the service keeps for a while, what LastRoom remembers at this device, and the
 * saves on its disk. The tests go away in different ways, let friends play on or time pass, come
 * back, and then compare the scene, the room and the money. Time in the room passes only by moving
 * `hall->now`, which counts milliseconds, and takes effect with the next tick.
 */
#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "battle/saving.h"
#include "calls/masters_events.h"
#include "calls/tell.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/saves_folder.h"
#include "menus/saves_menu.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/evenings.h"
#include "realtime/game_transfer.h"
#include "realtime/last_room.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"
#include "ui/battle/game/game_menu.h"
#include "ui/dialogs.h"

#include <QFile>

using Return = Evenings;

TEST_F(Return, OneComesBackToAGameThatGoesOn) {
    Hall::Guest anna(*hall, "Anna");
    anna.Say("create", {{"room", "Anna1"}, {"password", "taiga"}});
    client.JoinRoom("Anna1", "taiga");
    Wait();
    ASSERT_TRUE(client.room());
    // Anna closes the room to newcomers and has places kept for 300 seconds. Only somebody whose
    // place waits there should still see it in his list.
    anna.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Battle"}}}});
    // With `true` the place is kept while he is away. Without it he would give the room up, and it
    // wouldn't be listed for him any more.
    client.LeaveRoom(true);
    Wait();
    ASSERT_EQ(menu.rooms.size(), 1);
    EXPECT_TRUE(menu.rooms[0].waits());
    menu.rooms[0].slotButton.Click();
    Wait();
    ASSERT_TRUE(client.room()) << "without a password";
    client.LeaveRoom(true);
    Wait();
    // Mika came second, so he is member 2. Removing him while he is away ends his claim to the
    // closed room, and it vanishes from his list.
    anna.Say("kick", {{"member", 2}});
    Wait();
    EXPECT_TRUE(menu.rooms.IsEmpty());
}

TEST_F(Return, WhoeverIsThrownOutBeforeThereIsASaveFindsHisRoom) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    client.Disconnect();
    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);

    // The answers are held back from here until `Deliver()`, so that Anna's leaving and joining
    // falls into the time in which Mika is still on his way in.
    hall->isSlow = true;
    told();
    ASSERT_TRUE(PressContinue());
    hall->Deliver();
    anna.Say("leave", {{"stay", true}});  // the list changes at the same time
    anna.Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
    hall->rooms.Tick();
    Host::RunFor(0.2);
    ASSERT_TRUE(client.room()) << "he needn't look for it";
    client.LeaveRoom(true);
    Wait();
    const auto& rooms = On<RealtimeMultiplayerMenu>().rooms;
    ASSERT_EQ(rooms.size(), 1);
    EXPECT_TRUE(rooms[0].waits());
    // One second more than the 300 for which places are kept, so his place has lapsed and the
    // closed room isn't offered any more.
    hall->now += 301'000;
    Wait();
    EXPECT_TRUE(rooms.IsEmpty());

    // The number of the war outlives the room. By it Mika is recognised as a friend when Anna
    // hosts the war anew under another name, and he gets in without choosing the room.
    const int war = LastRoom::Find()->war;
    anna.Say("leave", {});
    Wait();
    ASSERT_TRUE(PressContinue());
    EXPECT_EQ(On<RealtimeMultiplayerMenu>().empty.text(), Translate("info-room awaited"));
    HostRoom(anna, "Anna2", OfWar(war));
    EXPECT_TRUE(client.room()) << "she hosts it anew";
}

TEST_F(Return, ContinueLeadsToWhereHeHasPlayedLast) {
    Hall::Guest anna(*hall, "Anna");
    EnterStartingRoom(anna);
    // Leaves the battle by loading the menu's scene and hanging up, without `Shell::LeaveBattle`,
    // so nothing that belongs to an orderly exit takes place.
    const auto playUntilKilled = [&](const char* game) {
        Send(anna, game, true);
        anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        client.HangUp();
    };
    const auto pressContinue = [] {
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        Find(MainMenu::instance->entries, &MenuRow::entry, "btn-continue")->Click();
        Host::RunFor(0.5);
        return Scenes::Active();
    };
    playUntilKilled("1");
    {
        // Saved after the battle with Anna, so this game is what he has played last, and the
        // button has to open it instead of the room.
        World alone(4, 4);
        alone.nation("Finland");
        alone.game.SaveAsSaveFile("Alone");
    }
    EXPECT_EQ(pressContinue(), Scene::Game);

    Scenes::Load(Scene::MainMenu);
    Host::RunFor(0.1);
    OpenMenu();
    On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
    Wait();
    client.JoinRoom("Anna1");
    Wait();
    // Now the room is the later of the two. Ending up in the main menu shows that the older save
    // hasn't been opened in its place.
    playUntilKilled("2");
    EXPECT_EQ(pressContinue(), Scene::MainMenu) << "his place in the room waits";
}

TEST_F(Return, ASaveOfTheirWarLeadsToHisFriendsOrLeavesThemToTheComputer) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Shell::LeaveBattle();
    Host::RunFor(1);
    const QString battle = BattleOf(SharedWar::FindSave()->filePath());
    EXPECT_TRUE(battle.endsWith(" · Finland · Real-time")) << battle.toStdString();
    MultiplayerMenuManager::Instance->Hide();
    LoadMenu::instance->Show();
    LoadMenu::instance->SetSaveChoice(SharedWar::FindSave()->filePath());
    LoadMenu::instance->Load();
    ASSERT_TRUE(ConfirmationWindowGO::active);
    // "No" means to play on without the friends: no room is entered, Anna's nation goes to the
    // computer, and the note in the file names Finland alone.
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_FALSE(client.room());
    EXPECT_FALSE(GameData::Instance().TryFindPlayerByName("Finland")->IsComputer);
    EXPECT_TRUE(GameData::Instance().TryFindPlayerByName("Soviet Union")->IsComputer) << "Anna's";
    EXPECT_EQ(FileNote::Of(GameData::Instance()).nations, QStringList("Finland")) << "nobody is awaited";

    // Ends only the war that he has tried alone. If it counted as the same war as the shared one,
    // FindSave would no longer offer the friends' save.
    Utils::RememberEndOfWar(FileNote::Of(GameData::Instance()));
    const auto save = SharedWar::FindSave();
    ASSERT_TRUE(save) << "only what he has tried is over";
    SaveMenu::instance->Show();
    SaveMenu::instance->SetSaveChoice(save->filePath());
    SaveMenu::instance->Load();
    // The same save again, this time from within the battle and with "yes", which leads back into
    // the room that he left.
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
}

TEST_F(Return, ASaveLeadsToNoOtherWarInWhichHisSeatWaits) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    Shell::LeaveBattle();
    Host::RunFor(1);
    // Now there are two ways to go on: a seat that waits in the Karelia room, and a save of war 7.
    // The number that is asked for has to decide, not the waiting seat.
    SaveWarOfThree();
    On<MultiplayerGamesMenu>().GoOnWithFriends(7);
    Host::RunFor(1);
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->war, 7);
    EXPECT_TRUE(LastRoom::Find()) << "there he may go on later";
}

TEST_F(Return, WhoeverGivesARoomUpIsNotPulledBack) {
    // Each of these has to cancel an attempt to return that is still under way: leaving, hanging
    // up, hosting another room, and connecting anew after a failure.
    const std::function<void()> ways[] = {[this] { client.LeaveRoom(); }, [this] { client.HangUp(); },
                                          [this] { HostKarelia(); },
                                          [this] {
                                              client.Disconnect();  // the attempt has failed
                                              client.Connect("EU");
                                          }};
    for (const auto& goElsewhere : ways) {
        menu.Show();
        Wait();
        HostKarelia();
        menu.Hide();  // the screen would go back into the room
        const QString left = client.room()->name;
        // Without a place that is kept, the service would have nothing to let him back into, and
        // the attempt to rejoin couldn't do any harm.
        client.SetWaiting(300);
        Wait();
        hall->CutLines();
        Host::RunFor(0.1);
        client.Disconnect();
        ASSERT_TRUE(client.Rejoin());  // the attempt hangs
        // Throws away what he was told about the lost line, so that the last check sees only
        // messages that come after he has gone elsewhere.
        told();
        goElsewhere();
        Wait();
        // Being in a room is allowed, since one of the ways hosts a new one. It just mustn't be
        // the room that he gave up.
        EXPECT_FALSE(client.isEntering() || (client.room() && client.room()->name == left));
        EXPECT_EQ(told().toStdString(), "");
    }
}

TEST_F(Return, WhoeverHasSurrenderedMayComeBack) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    Host::RunFor(5);
    GameMenu::instance->forfeit.Click();
    // Read before the answer, while the window is still open. The question has to promise what the
    // rest of the test then does.
    const QString question = ConfirmationWindowGO::active->description_text.text();
    EXPECT_TRUE(question.contains(Translate("info-room may come back"))) << question.toStdString();
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    Shell::LeaveBattle();
    Host::RunFor(1);
    ASSERT_TRUE(PressContinue()) << "his friends' war goes on";
    EXPECT_TRUE(client.room());
}

// Otherwise the battle would open again, in a copy without the player's friends.
TEST_F(Return, WhoeverLeavesBeforeHeIsLetInStaysOut) {
    HostKarelia();
    // Slows the service down at the moment when the new line brings the list of rooms. So the
    // client is connected again and has asked to be let in, but the answer is still on its way.
    const auto list = client.onRoomListChanged.Add([this] { hall->isSlow = true; });
    hall->CutLines();
    Host::RunFor(0.1);
    int entered = 0;
    client.onJoined += [&entered] { ++entered; };
    // Has to go before the next list arrives, or it would slow the service down again while the
    // second room is hosted.
    client.onRoomListChanged.Remove(list);
    ASSERT_TRUE(client.isEntering()) << "by himself";
    menu.Hide();
    client.LeaveRoom(true);
    // Brings the held answers, and with them a late admission. He has left by then, so it mustn't
    // count as joining.
    hall->Deliver();
    Wait();
    EXPECT_EQ(entered, 0);
    EXPECT_FALSE(client.room());
    menu.Show();
    HostKarelia();
    EXPECT_EQ(entered, 1) << "he may enter another";
}

// The service keeps his place as long as that of anybody who has lost the line.
TEST_F(Return, WhoeverLeavesWithoutTheLineReadsOfNobodyWhoWaitsAMinute) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    hall->CutLines();
    Host::RunFor(0.1);
    Dialogs::Withdraw(Translate("error-disconnected from multiplayer"));  // he doesn't reconnect
    GameMenu::instance->mainMenu.Click();
    // The plain question, without the promise that the others wait a minute, which he reads when
    // he leaves with the line intact.
    EXPECT_EQ(ConfirmationWindowGO::active->description_text.text(),
              Translate("txt-confirmation quit to main menu"));
}

// Whether the service is back as he goes on, or a moment later.
TEST_F(Return, WhoeverLeavesWithoutTheLineGoesOnWithoutAnotherLogin) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    for (const bool isBack : {true, false}) {
        // The service has to be out of reach before the lines are cut, or the client could
        // reconnect at once and he would leave with the line after all.
        hall->isReachable = false;
        hall->CutLines();
        Host::RunFor(0.1);
        Shell::LeaveBattle();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
        hall->isReachable = isBack;
        Find(MainMenu::instance->entries, &MenuRow::entry, "btn-continue")->Click();
        Host::RunFor(1);
        // In the second round the service returns only now, a second after the click. The five
        // seconds that follow give the client time to try again by itself.
        hall->isReachable = true;
        Host::RunFor(5);
        ASSERT_TRUE(client.room()) << isBack;
        EXPECT_EQ(client.room()->name, room);
        EXPECT_EQ(Scenes::Active(), Scene::Game);
    }
}

// Mika's laptop has slept in the battle until the next evening, which he plays at another device.
TEST_F(Return, ADeviceThatWakesInABattleOfBeforeLeavesHimWhereHePlays) {
    // Held by a pointer so that Anna can go in the middle of the test. Her place then lapses along
    // with Mika's when the clock jumps.
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    anna.reset();
    hall->isReachable = false;
    hall->CutLines();
    hall->now += 301'000;
    hall->rooms.Tick();
    Hall::Guest desktop(*hall, "Mika");
    // The WeatherSeed of the map serves as the number of the war, so the new room belongs to the
    // same war as the battle that is still open on the laptop. That makes it tempting to follow
    // him there.
    desktop.Say("create", {{"room", "Mika2"}, {"inside", OfWar(GameData::Instance().map->WeatherSeed)}});
    hall->isReachable = true;
    // Long enough for the laptop to find the service again and to learn that its old room is gone.
    // It has to close the battle and leave the seat to the other device.
    Host::RunFor(80);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    EXPECT_FALSE(client.room());
}

// Anna has played on without Mika, and left before he was back.
TEST_F(Return, WhoeverComesBackToAnEmptyRoomFindsWhatHisFriendsHaveDoneSince) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    const QString nation = Turn::now().currPlayer->Name.text();
    const int money = Turn::now().currPlayer->MoneyAmount;
    AddMoney(*Turn::now().currPlayer, 10);
    GameMenu::instance->mainMenu.Click();
    EXPECT_TRUE(ConfirmationWindowGO::active->description_text.text().contains("wait a minute"));
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
    // Paid while Mika is away. His own 10 reached the room before he left, so he has to come back
    // to money + 10 + 1 = money + 11.
    Pay(anna, nation, 1);
    anna.Say("leave", {{"stay", true}});

    client.JoinRoom(room);
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName(nation)->MoneyAmount, money + 11);
    EXPECT_TRUE(client.isMaster());
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// A line that hung has swallowed Mika's last orders, and he has gone on at another device.
TEST_F(Return, WhoeverComesBackWithASaveThatTheOthersDontKnowGetsTheirGame) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    const Symbol nation = Turn::now().currPlayer->Name;
    // The service ignores what it is sent while the line seems to be fine, so Mika's game counts
    // two orders that the room has never had.
    hall->isDeaf = true;
    for (const int amount : {10, 1}) AddMoney(*Turn::now().currPlayer, amount);
    hall->isDeaf = false;
    Shell::LeaveBattle();
    Host::RunFor(1);
    {
        Hall::Guest elsewhere(*hall, qPrintable(PlayerSettings::Instance().Username));
        elsewhere.Say("join",
                      {{"room", room}, {"device", 7}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
        // Mika's lost orders were 10 and 1, and these are 5 and 1. Both are two calls and end
        // alike, but they add up to 11 and 6. Comparing only the number of calls or the last one
        // would take the two games for the same.
        for (const int amount : {5, 1}) Pay(elsewhere, nation, amount);  // in the end he does the same
        elsewhere.Say("leave", {{"stay", true}});
    }
    client.JoinRoom(room);
    Host::RunFor(1);
    EXPECT_EQ(GameTransfer::Instance->phase(), GameTransfer::Phase::Awaited);
}

TEST_F(Return, WhatNobodyHasHeardIsToldWhenHeComesBack) {
    Hall::Guest anna(*hall, "Anna");
    const int money = LeaveWithUnheardOrders(anna);
    ASSERT_TRUE(PressContinue());
    Host::RunFor(1);
    const auto isPay = [](const QByteArray& call) { return call.contains(Calls::AddMoney::kName); };
    // Exactly two: fewer would mean that an order is lost, and more that one is told twice. His
    // own money stays as it was, since his game has carried them out already.
    EXPECT_EQ(std::ranges::count_if(anna.heard, isPay), 2);
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, money);
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// A town that Mika has taken sets off events, and so does the end of his turn. Anna, who has led the room,
// may be away by then, too: he runs them in her place as soon as she is back.
TEST_F(Return, WhatTheHostsEventsHaveNotAnsweredIsToldToo) {
    // In the first round Anna stays in the room and leads it, so her game would have to answer the
    // events. In the second she leaves before Mika returns, and he becomes the master.
    for (const bool isFirst : {false, true}) {
        Hall::Guest anna(*hall, "Anna");
        EnterBattle(anna);
        anna.Say("play", {{"battle", 1}, {"heard", 0}});
        const auto mikas = [] { return GameData::Instance().listOfPlayers[1]; };
        Turn::now().currPlayer = mikas().get();
        hall->CutLines();
        Host::RunFor(0.1);
        const int money = mikas()->MoneyAmount;
        AddMoney(*mikas(), 10);
        // Asks for events while there is no line, so nobody can answer. The request has to survive
        // leaving the battle.
        ProcessEvents();
        Shell::LeaveBattle();
        Host::RunFor(1);
        if (isFirst) anna.Say("leave", {{"stay", true}});
        anna.heard.clear();
        told();
        ASSERT_TRUE(PressContinue());
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        EXPECT_EQ(client.isMaster(), isFirst);
        // Coming back first isn't enough in the second round: he runs the events when Anna is
        // there again, and she hears both his order and their end.
        if (isFirst)
            anna.Say("join", {{"room", "Anna1"}, {"game", QJsonObject{{"battle", 1}, {"heard", 0}}}});
        Host::RunFor(0.1);
        EXPECT_EQ(Peers::MastersEvents::now().areOver(), isFirst);
        EXPECT_EQ(mikas()->MoneyAmount, money + 10);
        const auto hasHeard = [&](const char* kind) {
            return std::ranges::any_of(anna.heard,
                                       [&](const QByteArray& call) { return call.contains(kind); });
        };
        EXPECT_TRUE(hasHeard(Calls::AddMoney::kName));
        EXPECT_EQ(hasHeard(Calls::EventsRun::kName), isFirst);
        EXPECT_FALSE(told().contains(Translate("info-order is void")));
        // What follows only clears up for the next round. Anna leaves, and 301 seconds let Mika's
        // place lapse, so that the room "Anna1" can be founded again.
        if (isFirst) break;
        Shell::LeaveBattle();
        Host::RunFor(1);
        anna.Say("leave", {});
        hall->now += 301'000;
        Wait();
    }
}

// Mika has played another war alone since he lost the line.
TEST_F(Return, NobodyComesBackWithAnotherWar) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    hall->CutLines();
    Host::RunFor(0.1);
    Shell::LeaveBattle();
    Host::RunFor(1);
    const auto left = LastRoom::FindGame(room);
    ASSERT_TRUE(left);
    // Noted after he has left the room's battle, so it mustn't replace the save remembered for
    // that room. Otherwise he would come back with a game that his friends have never played.
    BattleCalls::Instance->NoteSave("Alone.sav");
    EXPECT_EQ(LastRoom::FindGame(room)->save, left->save);
}

TEST_F(Return, FriendsWhoHaveTakenABreakGoOnTogether) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    AddMoney(*Turn::now().currPlayer, 777);
    const int money = Turn::now().currPlayer->MoneyAmount;
    anna.Say("leave", {{"stay", true}});
    Shell::LeaveBattle();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
    QFile save(SharedWar::FindSave()->filePath());  // Mika has played on with it meanwhile
    ASSERT_TRUE(save.open(QFile::ReadWrite));
    // The time of the file can only be set while it is open. One second ahead makes it newer than
    // anything saved when he left.
    ASSERT_TRUE(save.setFileTime(QDateTime::currentDateTime().addSecs(1), QFile::FileModificationTime));
    save.close();

    client.JoinRoom(room);
    Host::RunFor(10);
    EXPECT_TRUE(client.room()->properties.contains("Scene"))
        << "she may have lost the line with the game open";
    // She joins without naming a battle and isn't ready, so she has no game open either. Only now
    // is it certain that the war isn't running anywhere, and the room turns back into a lobby.
    anna.Say("join", {{"room", room}});
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}}}});
    Wait();
    EXPECT_FALSE(client.room()->properties.contains("Scene")) << "nobody has it";
    ASSERT_TRUE(client.isMaster());
    ChooseNations(anna);
    On<RealtimeMultiplayerMenu>().start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, money);
}

// Anna has played on since Mika's program was killed, and left.
TEST_F(Return, WhoseProgramIsKilledGoesOnWhereTheRoomIs) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    const Symbol nation = Turn::now().currPlayer->Name;
    const int money = Turn::now().currPlayer->MoneyAmount;
    // Saved before the 10 are added, so the save alone would bring back too little. The room has
    // to supply both calls that came after it, his 10 and Anna's 1.
    SaveByTheWay("Autosave 1");
    AddMoney(*Turn::now().currPlayer, 10);
    // He can go on from the save only if the device has noted how it fits the room's calls, so the
    // program mustn't be killed before that.
    ASSERT_TRUE(Host::RunUntil([&] { return LastRoom::FindGame(room).has_value(); }));
    KillProgram();
    Pay(anna, nation, 1);
    anna.Say("leave", {{"stay", true}});
    ASSERT_TRUE(PressContinue());
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName(nation)->MoneyAmount, money + 11);
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// Anna has played on since Mika's program crashed, and her seat waits in vain while he is there.
TEST_F(Return, NobodyGoesOnWithAnAutosaveWhereAFriendHasPlayedOn) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    SaveBattle("Autosave");
    KillProgram();
    // Forgets which save belongs to the room, so nothing tells how far the autosave is behind what
    // Anna has played.
    LastRoom::KeepGame({});
    anna.Say("leave", {{"stay", true}});
    // Four of the five minutes for which places are kept, so Anna's is still waiting when Mika
    // comes. The 61 seconds further down make it 301, and only then is she given up.
    hall->now += 240'000;
    OpenMenu();
    On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
    Wait();
    client.JoinRoom(room);
    Wait();
    ASSERT_TRUE(client.isMaster());
    hall->now += 61'000;
    Wait();
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    ASSERT_TRUE(client.isMaster()) << "in the lobby, where he waits for her";
    anna.Say("join", {{"room", room}});
    // Anna names a later state of the war than his, and the lead in the room passes to her, so
    // that the war goes on from her save.
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", "2100"}}}});
    Wait();
    EXPECT_FALSE(client.isMaster()) << "the latest save goes on";
}

// Anna has played on for long since then, and gone home a moment ago.
TEST_F(Return, NobodyGoesOnWithASaveThatTheRoomCantTellTheRest) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    SaveByTheWay("Autosave 1");
    AddMoney(*Turn::now().currPlayer, 10);
    ASSERT_TRUE(Host::RunUntil([&] { return LastRoom::FindGame(room).has_value(); }));
    KillProgram();
    auto left = LastRoom::FindGame(room);
    // Changed in a copy, which has to be kept again before he presses the button. The autosave now
    // claims to follow a call that the room can't continue from.
    left->calls.game.heard = 1'000'000;  // the service doesn't know that call, as if it had forgotten it
    LastRoom::KeepGame(left);
    anna.Say("leave", {{"stay", true}});
    ASSERT_TRUE(PressContinue());
    hall->now += 61'000;
    Wait();
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(client.room()->isRunning) << "in the lobby the latest save is played";
}

// Olga has played in another room at this device since then.
TEST_F(Return, NobodyGoesOnInTheRoomWithSomebodyElsesWar) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("leave", {{"stay", true}});
    Shell::LeaveBattle();
    Host::RunFor(1);
    const QString save = SharedWar::FindSave()->filePath();
    const auto game = Utils::ReadGame(save);
    // Keeps the name of the file, so that saving below overwrites the very save that would be
    // found for the room.
    game->leftAs = QFileInfo(save).completeBaseName();
    for (const auto& nation : game->listOfPlayers) {
        // Only the seat of this device changes hands. The war and its other people stay the same,
        // so nothing but the owner can give the save away.
        if (nation->IsLocalClientPlayer()) nation->UserId = Hall::IdOf("Olga");
    }
    {
        PortInstallations ports;
        // Makes the game believe that it is being played in a room while it is saved. The block
        // limits this to the saving, before Mika joins for real.
        ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        game->SaveAsSaveFile(game->leftAs);
    }
    // If another file were found here, the test would pass without ever having offered Olga's
    // game.
    ASSERT_EQ(SharedWar::FindSave()->filePath(), save);
    client.JoinRoom(room);
    Host::RunFor(1);
    anna.Say("join", {{"room", room}});
    Host::RunFor(3);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
}
