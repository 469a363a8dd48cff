#include "battle/events/event_processing.h"
#include "battle/nation/holdings.h"
#include "battle/saving.h"
#include "battle/turn/turn_manager.h"
#include "calls/masters_events.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/leader.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/open_battle.h"
#include "menus/saves_menu.h"
#include "menus/scenario_rows.h"
#include "online/client/left_battle.h"
#include "online/client/server_utils.h"
#include "ports/dialogs.h"
#include "ports/mods.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/last_room.h"
#include "realtime/reunion.h"
#include "realtime/room_game.h"
#include "realtime/room_menu.h"
#include "realtime/shared_war.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/units/command_bar.h"
#include "ui/dialogs.h"

#include <QFile>
#include <QJsonArray>

namespace {

struct Return : RoomMenuTest {
    // On another evening, and logs in. False when it isn't offered.
    bool PressContinue() {
        MultiplayerMenuManager& hub = *MultiplayerMenuManager::Instance;
        if (hub.shown()) hub.GoBack();
        Host::RunFor(0.1);
        hall->LogIn("Mika");
        for (MenuRow& row : MainMenu::instance->entries) {
            if (row.entry.text() != "Continue") continue;
            row.entry.Click();
            hub.ShowMultiplayerGames();
            EXPECT_TRUE(On<RealtimeMultiplayerMenu>().shown()) << "his room may still be there";
            Host::RunFor(1);
            return true;
        }
        return false;
    }
    // The line hangs and swallows the first, then it is lost. Gives the money that he leaves with.
    int LeaveWithUnheardOrders(Hall::Guest& guest) {
        StartKarelia(guest);
        guest.Say("play", {{"battle", 1}, {"heard", 0}});
        hall->isDeaf = true;
        AddMoney(*Turn::now().currPlayer, 10);
        hall->CutLines();
        hall->isDeaf = false;
        Host::RunFor(0.1);
        AddMoney(*Turn::now().currPlayer, 1);
        const int money = Turn::now().currPlayer->MoneyAmount;
        Shell::LeaveBattle();
        Host::RunFor(1);
        guest.heard.clear();
        return money;
    }
    void KillProgram() {
        hall->CutLines();
        client.HangUp();
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        BattleCalls::Instance->Begin({}, {});  // another comes back
    }
    static QJsonObject PeopleOf(const std::map<QString, QString>& nations) {
        QJsonObject people;
        for (const auto& [name, nation] : nations)
            people[Hall::IdOf(name).toString(QUuid::WithoutBraces)] =
                QJsonObject{{"name", name}, {"nation", nation}};
        return people;
    }
    // Each has led a nation in it.
    struct WarOfThree : World {
        WarOfThree() : World(4, 4) {
            nation("Finland").nation("Soviet Union").nation("Sweden");
            game.map->timePlayed = 1;
            game.map->WeatherSeed = 7;
            for (size_t i = 0; i < 3; i++) {
                Player& player = *game.listOfPlayers[i];
                player.UserName = std::array{"Mika", "Anna", "Olga"}[i];
                player.UserId = Hall::IdOf(player.UserName);
            }
        }
    };
    // Anna enters.
    void HostWarOfThree(Hall::Guest& anna) {
        menu.CreateRoom(WarOfThree().game, "", {});
        Wait();
        Enter(anna);
    }
    // As Mika has left it.
    static void SaveWarOfThree(const QString& reached = "2026-12-30") {
        {
            PortInstallations ports;
            ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
            ports.Install(Peers::Reached, [reached] { return reached; });
            WarOfThree war;
            war.nation("Germany").town("Kiel", 0, 3).town("Essen", 1, 3).nation("Norway").town("Oslo", 3, 3);
            for (const char* name : {"Germany", "Norway"}) {
                war.player(name).IsComputer = true;
                war.player(name).IncomeModifier = 30;
            }
            war.player("Norway").Faction = "Finland";
            war.game.SaveAsSaveFile("Evening");
        }
        Peers::IsRealtimeMultiplayer.install([] { return RoomClient::Instance->isInGame(); });
        Peers::Reached.install([] { return BattleCalls::Instance->reached(); });
    }
    void HostAgain(const QFileInfo& save) {
        On<MultiplayerGamesMenu>().HostAgain(save);
        Host::RunFor(1);
        Wait();
    }
    // All do. On the next evening he looks at the rooms again.
    void GoHome(Hall::Guest& guest) {
        Shell::LeaveBattle();
        Host::RunFor(1);
        guest.Say("leave", {});
        hall->now += 301'000;
        Wait();
        OpenMenu();
    }
    // Anna and Mika have played it.
    static QJsonObject OfWar(int war) {
        return {{"War", war},
                {"Plrs", QJsonArray{"Finland"}},
                {"AIs", QJsonArray{false}},
                {"Ppl", PeopleOf({{"Anna", "Soviet Union"}, {"Mika", "Finland"}})}};
    }
    void Pay(Hall::Guest& guest, Symbol nation, int amount) {
        const QByteArray name = Calls::AddMoney::kName;
        const auto pay = Peers::ValuesOf(Calls::AddMoney{nation, amount});
        hall->rooms.HearBytes(guest, SentTo::Write(SentTo::kAll) + char(name.size()) + name +
                                         Utils::ConvertObjectToByteArray(pay));
    }
};

}  // namespace

TEST_F(Return, OneComesBackToAGameThatGoesOn) {
    Hall::Guest anna(*hall, "Anna");
    anna.Say("create", {{"room", "Anna1"}, {"password", "taiga"}});
    client.JoinRoom("Anna1", "taiga");
    Wait();
    ASSERT_TRUE(client.room());
    anna.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Battle"}}}});
    client.LeaveRoom(true);
    Wait();
    ASSERT_EQ(menu.rooms.size(), 1);
    EXPECT_TRUE(menu.rooms[0].waits());
    menu.rooms[0].slotButton.Click();
    Wait();
    ASSERT_TRUE(client.room()) << "without a password";
    client.LeaveRoom(true);
    Wait();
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

    hall->isSlow = true;
    told();
    ASSERT_TRUE(PressContinue());
    hall->Deliver();
    anna.Say("leave", {{"stay", true}});  // the list changes at the same time
    anna.Say("join", {{"room", "Anna1"}, {"battle", 1}, {"heard", 0}});
    hall->rooms.Tick();
    Host::RunFor(0.2);
    ASSERT_TRUE(client.room()) << "he needn't look for it";
    client.LeaveRoom(true);
    Wait();
    const auto& rooms = On<RealtimeMultiplayerMenu>().rooms;
    ASSERT_EQ(rooms.size(), 1);
    EXPECT_TRUE(rooms[0].waits());
    hall->now += 301'000;
    Wait();
    EXPECT_TRUE(rooms.IsEmpty());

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
    playUntilKilled("2");
    EXPECT_EQ(pressContinue(), Scene::MainMenu) << "his place in the room waits";
}

TEST_F(Return, ASaveOfTheirWarLeadsToHisFriendsOrLeavesThemToTheComputer) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Shell::LeaveBattle();
    Host::RunFor(1);
    MultiplayerMenuManager::Instance->Hide();
    LoadMenu::instance->Show();
    LoadMenu::instance->SetSaveChoice(SharedWar::FindSave()->filePath());
    LoadMenu::instance->Load();
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_FALSE(client.room());
    EXPECT_FALSE(GameData::Instance().TryFindPlayerByName("Finland")->IsComputer);
    EXPECT_TRUE(GameData::Instance().TryFindPlayerByName("Soviet Union")->IsComputer) << "Anna's";
    EXPECT_EQ(FileNote::Of(GameData::Instance()).nations, QStringList("Finland")) << "nobody is awaited";

    Utils::RememberEndOfWar(FileNote::Of(GameData::Instance()));
    const auto save = SharedWar::FindSave();
    ASSERT_TRUE(save) << "only what he has tried is over";
    SaveMenu::instance->Show();
    SaveMenu::instance->SetSaveChoice(save->filePath());
    SaveMenu::instance->Load();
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
    SaveWarOfThree();
    On<MultiplayerGamesMenu>().GoOnWithFriends(7);
    Host::RunFor(1);
    ASSERT_TRUE(client.room());
    EXPECT_EQ(SharedWar::NumberOf(*client.room()), 7);
    EXPECT_TRUE(LastRoom::Find()) << "there he may go on later";
}

TEST_F(Return, WhoeverGivesARoomUpIsNotPulledBack) {
    const std::function<void()> ways[] = {[this] { client.LeaveRoom(); }, [this] { client.HangUp(); },
                                          [this] { HostKarelia(); }};
    for (const auto& goElsewhere : ways) {
        menu.Show();
        Wait();
        HostKarelia();
        menu.Hide();  // which would go back
        const QString left = client.room()->name;
        client.SetWaiting(300);
        Wait();
        hall->CutLines();
        Host::RunFor(0.1);
        client.Disconnect();
        ASSERT_TRUE(client.Rejoin());  // the attempt hangs
        told();
        goElsewhere();
        Wait();
        EXPECT_FALSE(client.isEntering() || (client.room() && client.room()->name == left));
        EXPECT_EQ(told().toStdString(), "");
    }
}

TEST_F(Return, WhoeverHasSurrenderedMayComeBack) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    Host::RunFor(5);
    EndPanel::instance->Forfeit();
    Host::RunFor(1);
    Shell::LeaveBattle();
    Host::RunFor(1);
    ASSERT_TRUE(PressContinue()) << "his friends' war goes on";
    EXPECT_TRUE(client.room());
}

// Else the battle would open again, in a copy without his friends.
TEST_F(Return, WhoeverLeavesBeforeHeIsLetInStaysOut) {
    HostKarelia();
    const auto list = client.onLobbyChanged.Add([this] { hall->isSlow = true; });
    hall->CutLines();
    Host::RunFor(0.1);
    int entered = 0;
    client.onJoined += [&entered] { ++entered; };
    client.onLobbyChanged.Remove(list);
    ASSERT_TRUE(client.isEntering()) << "by himself";
    menu.Hide();
    client.LeaveRoom(true);
    hall->Deliver();
    Wait();
    EXPECT_EQ(entered, 0);
    EXPECT_FALSE(client.room());
    menu.Show();
    HostKarelia();
    EXPECT_EQ(entered, 1) << "he may enter another";
}

TEST_F(Return, ABattleWhoseRoomIsGoneCanBeHostedAgain) {
    SaveWarOfThree("2099");  // another war, in a room that was made later
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    const int war = GameData::Instance().map->WeatherSeed;

    anna.reset();
    hall->CutLines();
    hall->now += 301'000;
    hall->rooms.Tick();
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(0.1);
    EXPECT_FALSE(ConfirmationWindowGO::active);
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active) << "nobody hears his orders";
    ConfirmationWindowGO::active->no_button.Click();
    Host::RunFor(0.1);
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    EXPECT_FALSE(ConfirmationWindowGO::active) << "he has declined for this turn";
    ++GameData::Instance().map->turnCount;
    AddMoney(*Turn::now().currPlayer, 1);
    Host::RunFor(0.1);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    hall->isReachable = false;
    ConfirmationWindowGO::active->yes_button.Click();  // he wants to go back
    Host::RunFor(7);
    EXPECT_FALSE(ConfirmationWindowGO::active) << "he has answered";
    hall->isReachable = true;
    Host::RunFor(4);
    ASSERT_EQ(Scenes::Active(), Scene::MainMenu) << "nobody plays on in a copy of his own";
    EXPECT_TRUE(told().contains(Translate("info-room is gone")));
    Host::RunFor(1);
    ASSERT_TRUE(client.isMaster()) << "he waits for the others";
    EXPECT_EQ(SharedWar::NumberOf(*client.room()), war);
    EXPECT_EQ(client.room()->properties["Turn"], 2);
}

// His laptop has slept in the battle until the next evening.
TEST_F(Return, ADeviceThatWakesInABattleOfBeforeLeavesHimWhereHePlays) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    anna.reset();
    hall->isReachable = false;
    hall->CutLines();
    hall->now += 301'000;
    hall->rooms.Tick();
    Hall::Guest desktop(*hall, "Mika");
    desktop.Say("create", {{"room", "Mika2"}, {"inside", OfWar(GameData::Instance().map->WeatherSeed)}});
    hall->isReachable = true;
    Host::RunFor(80);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    EXPECT_FALSE(client.room());
}

// The next evening: each has a save of it, and any of them may be the first.
TEST_F(Return, FriendsMeetInTheRoomThatOneOfThemHasHostedAgain) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    const QJsonObject battle = OfWar(GameData::Instance().map->WeatherSeed);
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {});
    hall->now += 301'000;
    Wait();
    const auto isWithAnna = [&](const char* room) {
        Host::RunFor(1);
        Wait();
        const bool isThere = client.room() && client.room()->name == room;
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
        return isThere;
    };

    HostRoom(anna, "Anna2", battle);
    ASSERT_TRUE(PressContinue());
    EXPECT_TRUE(isWithAnna("Anna2")) << "she was the first";

    ASSERT_TRUE(PressContinue());
    Host::RunFor(1);
    ASSERT_TRUE(client.isMaster());
    anna.Say("create", {{"room", "Anna3"}, {"inside", battle}});
    EXPECT_EQ(anna.texts["friends"]["room"], client.room()->name) << "he was";
    client.LeaveRoom();
    Wait();

    hall->isSlow = true;
    ASSERT_TRUE(PressContinue());
    anna.Say("create", {{"room", "Anna4"}, {"inside", battle}});  // both at once
    hall->Deliver();
    EXPECT_TRUE(isWithAnna("Anna4"));

    ASSERT_TRUE(PressContinue());
    const QJsonObject listed{{"MdSg", "Winter#12"}};
    client.LeaveRoom();
    Wait();
    anna.Say("create", {{"room", "Anna5"}, {"listed", listed}, {"inside", battle}});
    ASSERT_TRUE(PressContinue());
    EXPECT_FALSE(isWithAnna("Anna5"));
}

// He has played it with them on an evening that Olga has missed. Or they have played on since, and he was
// removed.
TEST_F(Return, WhoeverHasJoinedTheWarSinceItsHostHasPlayedItFindsHerRoom) {
    SaveWarOfThree("2026-12-30");
    Hall::Guest olga(*hall, "Olga");
    QJsonObject inside = OfWar(7);
    inside["Ppl"] = PeopleOf({{"Anna", "Soviet Union"}, {"Olga", "Sweden"}});
    for (const char* hers : {"2026-12-29", "2026-12-31"}) {
        inside["Evngs"] = QJsonArray{hers};
        HostRoom(olga, "Olga1", inside, hers);
        ASSERT_TRUE(PressContinue());
        Wait();
        ASSERT_TRUE(client.room());
        const bool isOlder = client.room()->name == "Olga1";
        EXPECT_EQ(isOlder, hers == QString("2026-12-29"));
        EXPECT_EQ(Reunion::FindHost(*client.room())->name, "Mika") << "his game is the latest there";
        client.LeaveRoom();
        olga.Say("leave", {});
        Wait();
    }
}

TEST_F(Return, WhoeverHasOtherModsThanHisFriendsReadsSoBeforeHeHostsTheWar) {
    {
        PortInstallations mods;
        mods.Install(Mods::GetGameplayModSignatures, [] { return std::vector<QString>{"Skis#1"}; });
        SaveWarOfThree();
    }
    told();
    HostAgain(*SharedWar::FindSave());
    EXPECT_FALSE(client.room());
    EXPECT_TRUE(On<HostGameMenu>().hostRealtimeGame_button.interactable()) << "he may, all the same";
    EXPECT_TRUE(told().contains("gameplay mods"));
}

// All have left a minute ago, and one who has missed that evening begins the next.
TEST_F(Return, AWarHasOneRoomAlsoWhileNobodyIsThere) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostWarOfThree(anna);
    const QString room = client.room()->name;
    Row("Finland").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    anna.Say("leave", {{"stay", true}});
    Shell::LeaveBattle();
    Host::RunFor(1);
    olga.Say("create", {{"room", "Olga1"}, {"inside", OfWar(7)}});
    EXPECT_EQ(olga.texts["friends"]["room"], room);
    olga.Say("join", {{"room", room}});
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(Scenes::Active(), Scene::Game) << "he still has it, and she gets it";
}

TEST_F(Return, WhoeverChangesDevicesFindsTheRoomThatHisOtherOneLeads) {
    SaveWarOfThree();
    Hall::Guest laptop(*hall, "Mika"), anna(*hall, "Anna");
    QJsonObject inside = OfWar(7);
    inside["Ppl"] = PeopleOf({{"Mika", "Finland"}, {"Anna", "Soviet Union"}});
    laptop.Say("create", {{"room", "Mika1"}, {"device", 5}, {"inside", inside}});
    laptop.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    anna.Say("join", {{"room", "Mika1"}});
    Wait();
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Mika1");
}

// The lobby tells of her only a second later.
TEST_F(Return, WhoeverHostsTheWarWhenAFriendIsJustBackInItGoesOnWithHer) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {{"stay", true}});
    Wait();
    OpenMenu();
    anna.Say("join", {{"room", room}, {"battle", 1}, {"heard", 0}});
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, room);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// Whoever is left last has played on after the others had gone.
TEST_F(Return, TheLatestSaveIsPlayedWhoeverHostsTheBattleAgain) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    AddMoney(*Turn::now().currPlayer, 777);
    const int money = Turn::now().currPlayer->MoneyAmount;
    GoHome(*anna);
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.isMaster());

    const QString reached = client.room()->members.at(1).properties["Rchd"].toString();
    const auto leadsAfter = [&](Hall::Guest& guest, const QString& save) {
        guest.Say("set", {{"me", QJsonObject{{"Rchd", save}}}});
        Wait();
        return client.isMaster();
    };
    {
        Hall::Guest olga(*hall, "Olga");
        Enter(olga);
        EXPECT_TRUE(leadsAfter(olga, reached + '1')) << "she has never played it";
        olga.Say("leave", {});
    }
    Enter(*anna);
    EXPECT_TRUE(leadsAfter(*anna, reached));
    EXPECT_FALSE(leadsAfter(*anna, reached + '1'));
    EXPECT_TRUE(client.room()) << "only its host has changed";

    anna->Say("set", {{"me", QJsonObject{{"Rchd", ""}}}, {"lead", 1}});
    Wait();
    ASSERT_TRUE(client.isMaster());
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    anna->Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    On<RealtimeMultiplayerMenu>().start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, money);
}

// She has waited in the lobby, and enters before the service has told what he has.
TEST_F(Return, WhoeverHostsTheWarReadsNothingOfAFriendWhoHasWaited) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    told();
    menu.CreateRoom(WarOfThree().game, "", {});
    hall->isSlow = true;
    client.onJoined += [&] {
        anna.Say("join", {{"room", client.room()->name}});
        anna.Say("set", {{"me", QJsonObject{{"Rchd", "2026-12-30"}}}});
    };
    Wait();
    hall->Deliver();
    Wait();
    EXPECT_TRUE(client.isMaster());
    EXPECT_EQ(told().toStdString(), "");
}

// By mistake, as he hosts it: else it would be a new one, in which his friends' saves don't count.
TEST_F(Return, WhoeverGivesHisNationAwayAndTakesItBackHostsTheSameWar) {
    SaveWarOfThree();
    HostGameMenu& form = ChooseToHost(*SharedWar::FindSave());
    for (NationRow& nation : form.nations) {
        nation.isPerson.SetValue(false);
        nation.isPerson.SetValue(nation.player->Name != "Sweden");
    }
    form.hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_EQ(SharedWar::NumberOf(*client.room()), 7);
    EXPECT_EQ(client.room()->properties["AIs"], (QJsonArray{false, false, true, false, false}))
        << "Olga has left them";
}

TEST_F(Return, AWarKeepsItsRulesWhoeverHostsItAgain) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    const QJsonValue rules = client.room()->properties["Sttgs"];
    GoHome(anna);
    PlayerSettings::Instance().ownRules.fogOfWar ^= true;  // as another friend has them
    HostAgain(*SharedWar::FindSave());
    EXPECT_EQ(client.room()->properties["Sttgs"], rules);
}

TEST_F(Return, AWarsPasswordIsAskedOfStrangersOnEveryEvening) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostKarelia("taiga");
    anna.Say("join", {{"room", client.room()->name}, {"password", ServerUtils::Sha256Base64("taiga")}});
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}}}});
    Wait();
    ChooseNations(anna);
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    GoHome(anna);
    HostAgain(*SharedWar::FindSave());
    ASSERT_TRUE(client.room());
    olga.Say("join", {{"room", client.room()->name}});
    EXPECT_EQ(olga.texts["refused"]["why"], "error-invalid password");
    Enter(anna);
    EXPECT_EQ(client.room()->members.size(), 2u);
}

TEST_F(Return, WhoseProgramIsKilledHostsHisAutosave) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    SaveBattle(GameData::Instance().leftAs = "Of the first evening");
    QFile left(SharedWar::FindSave()->filePath());
    ASSERT_TRUE(left.open(QFile::ReadWrite));
    ASSERT_TRUE(left.setFileTime(QDateTime::currentDateTime().addDays(-1), QFile::FileModificationTime));
    left.close();
    SaveBattle("Autosave");
    EXPECT_EQ(SharedWar::FindSave()->completeBaseName(), "Autosave");
}

TEST_F(Return, WhoseProgramEndsWithoutTheLineStillHasHisFriendsWar) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    hall->CutLines();
    Host::RunFor(0.1);
    Host::Quit();  // by the system: nobody has asked to save
    Host::Frame(0.02);
    EXPECT_TRUE(SharedWar::FindSave());
}

// In a lobby, to play another scenario than at first. All files have one number.
TEST_F(Return, WhateverIsHostedAnewIsAWarOfItsOwn) {
    Hall::Guest anna(*hall, "Anna");
    World karelia(4, 4);
    karelia.nation("Finland").nation("Soviet Union");
    karelia.game.map->WeatherSeed = 1939;
    const QString file = dataFolder.filePath("Maps/Karelia.sav");
    karelia.game.SaveData(file);
    HostKarelia();
    ChooseToHost(QFileInfo(file)).hostRealtimeGame_button.Click();
    Wait();
    Enter(anna);
    ChooseNations(anna);
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_NE(FileNote::Of(GameData::Instance()).war, 1939);

    GameData::Instance().map->WeatherSeed = 1939;  // as in saves of before
    GoHome(anna);
    ASSERT_TRUE(SharedWar::FindSave(1939));
    EXPECT_FALSE(ChooseToHost(QFileInfo(file)).sheet.game()->map->HasBegun());
}

// Whoever wants to go back loads his save in the battle, where all see it.
TEST_F(Return, TheLatestSaveIsHostedWhicheverIsChosen) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    SaveBattle("Before");
    TurnManager::instance->NextTurn();
    const int money = GameData::Instance().TryFindPlayerByName("Soviet Union")->MoneyAmount;
    Pay(anna, "Soviet Union", 1000);
    Host::RunFor(1);
    SaveBattle("By hand");
    GoHome(anna);
    const QDir folder = SharedWar::FindSave()->dir();
    Utils::ReadGame(folder.filePath("Before.sav"))->SaveAsSaveFile("Alone");  // what he has tried
    for (const char* save : {"Before.sav", "../Alone.sav"}) {
        told();
        const GameData& hosted = *ChooseToHost(QFileInfo(folder.filePath(save))).sheet.game();
        EXPECT_TRUE(told().contains(Translate("info-newest save chosen")));
        EXPECT_EQ(hosted.TryFindPlayerByName("Soviet Union")->MoneyAmount, money + 1000) << save;
    }
    for (const char* save : {"By hand.sav", "Before.sav"}) {
        LoadMenu::instance->Show();
        LoadMenu::instance->SetSaveChoice(folder.filePath(save));
        LoadMenu::instance->Load();
        told();
        ConfirmationWindowGO::active->yes_button.Click();
        const bool isOlder = save == QString("Before.sav");
        EXPECT_EQ(told().contains(Translate("info-newest save chosen")), isOlder) << save;
    }
}

// Olga comes late. Anna is there, and has a save of the war.
TEST_F(Return, TheHostMayChangeWhatHeOffersWhileFriendsAreThere) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rchd", "2026-12-30"}}}});
    Wait();
    HostGameMenu& form = ChooseToHost(*SharedWar::FindSave());
    for (NationRow& nation : form.nations) {
        if (nation.player->Name == "Sweden") nation.isPerson.SetValue(false);
    }
    form.hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.isMaster());
    EXPECT_EQ(client.room()->properties["AIs"], (QJsonArray{false, false, true, false, false}));
}

TEST_F(Return, TheLatestSaveIsToldByWhatItsRoomHasHeard) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    for (const char* name : {"Former", "Latest", "Damaged"}) {
        SaveBattle(name);
        AddMoney(*Turn::now().currPlayer, 1);
    }
    const QDir folder = QFileInfo(Utils::PathOfSave(GameData::Instance(), "Former")).dir();
    QFile former(folder.filePath("Former.sav")), damaged(folder.filePath("Damaged.sav"));
    ASSERT_TRUE(former.open(QFile::ReadWrite) && damaged.open(QFile::ReadWrite));
    // The clock was wrong.
    former.setFileTime(QDateTime::currentDateTime().addSecs(3600), QFile::FileModificationTime);
    damaged.seek(damaged.size() / 3);
    damaged.write("xxxx");
    damaged.close();
    folder.mkdir("Karelia with Anna");  // he keeps order among them
    ASSERT_TRUE(
        QFile::rename(folder.filePath("Latest.sav"), folder.filePath("Karelia with Anna/Latest.sav")));
    errors.Expect("its check sum differs");
    EXPECT_EQ(SharedWar::FindSave()->completeBaseName(), "Latest");

    GoHome(anna);
    const QString left = SharedWar::FindSave()->completeBaseName();
    ASSERT_TRUE(PressContinue());
    EXPECT_EQ(On<HostGameMenu>().search_inputfield.value(), left);
}

// Mika has gone to bed with the battle open, in his turn.
TEST_F(Return, AProgramThatWasLeftOpenGivesWayToWhoeverWaits) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    Host::Frame(590);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "he may be reading";
    anna.Say("leave", {{"stay", true}});
    Host::Frame(100);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "nobody waits";
    anna.Say("join", {{"room", room}});
    hall->behind = 18;  // his program asks again and again whether the line is there
    Host::RunFor(31);
    EXPECT_FALSE(client.room());
    EXPECT_EQ(anna.texts["member"]["waits"].toInt(), 60) << "then the computer plays";
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();  // the next morning
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
}

TEST_F(Return, WhoeverTouchesNothingInHisTurnIsAwaitedByHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    const auto minutes = [&anna] { return anna.texts["member"]["properties"].toObject()["Aw"].toInt(); };
    Host::Frame(110);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 0) << "he may be reading";
    Host::Frame(10);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 9);
    Host::Frame(60);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 8);
    Input::Scroll(1);
    Host::RunFor(0.1);
    EXPECT_EQ(minutes(), 0);

    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    TurnManager::instance->NextTurn();
    Host::RunFor(1);
    anna.Say("set", {{"me", QJsonObject{{"Aw", 9}}}});
    Host::RunFor(0.1);
    EXPECT_EQ(CommandBar::instance->playing.text(), "Waiting for Anna 8:59");
}

// He has read a book in Anna's turn, and she is back after her seat has waited in vain.
TEST_F(Return, NobodyIsSentAwayAsHisTurnBegins) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    TurnManager::instance->NextTurn();
    Host::Frame(700);
    hall->rooms.Lose(anna);
    hall->now += 301'000;
    hall->rooms.Tick();
    hall->rooms.Enter(anna);
    anna.Say("join", {{"room", room}});
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    Host::RunFor(1);
    const QByteArray ends = Calls::EndTurn::kName;
    hall->rooms.HearBytes(anna, SentTo::Write(SentTo::kAll) + char(ends.size()) + ends +
                                    Utils::ConvertObjectToByteArray(Peers::Arguments{}));
    ASSERT_TRUE(Host::RunUntil([] { return Turn::now().currPlayer->IsLocalClientPlayer(); }));
    Host::RunFor(40);
    EXPECT_TRUE(client.room());
    Host::RunFor(561);
    EXPECT_FALSE(client.room());
}

TEST_F(Return, AProgramThatWasLeftOpenInTheLobbyLeavesItToHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    Input::Scroll(1);  // the last touch: he hosts it anew
    Wait();
    anna.Say("leave", {});
    HostWarOfThree(anna);
    Host::Frame(700);
    Host::RunFor(1);
    EXPECT_TRUE(client.room()) << "she waits for somebody else, too";
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    Host::Frame(601);
    EXPECT_TRUE(client.room()) << "she can't play alone";
    Hall::Guest olga(*hall, "Olga");
    Enter(olga);
    olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    Wait();
    Host::Frame(601);
    EXPECT_FALSE(client.room());
    EXPECT_EQ(anna.texts["room"]["master"].toInt(), 3);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(5);
    EXPECT_TRUE(client.room());
}

// He has hosted the war, and reads until somebody comes.
TEST_F(Return, WhoeverWaitsInHisLobbyStaysThere) {
    menu.CreateRoom(WarOfThree().game, "", {});
    Wait();
    Host::Frame(700);
    Hall::Guest anna(*hall, "Anna");
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Host::RunFor(40);
    EXPECT_TRUE(client.room());
}

// He is ready. Anna, who hosts it, may wait for somebody else.
TEST_F(Return, NobodyWaitsForAGuestWhoIsReady) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostRoom(anna, "Anna1", OfWar(7));
    client.JoinRoom("Anna1");
    Wait();
    client.SetMyProperties({{"Rdy", true}});
    olga.Say("join", {{"room", "Anna1"}});
    for (Hall::Guest* guest : {&anna, &olga}) guest->Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    Host::Frame(700);
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
}

// The others are ready. He hosts the war, and Olga is late, or has given it up.
TEST_F(Return, NobodyIsSentAwayAtOnceWhoWaitsForAFriend) {
    Hall::Guest anna(*hall, "Anna"), peter(*hall, "Peter");
    HostWarOfThree(anna);
    Enter(peter);
    for (Hall::Guest* guest : {&anna, &peter}) guest->Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    Host::Frame(590);
    Host::RunFor(1);
    EXPECT_TRUE(client.room());
    Host::RunFor(10);
    EXPECT_FALSE(client.room()) << "they could begin";
}

TEST_F(Return, WhoseNationAFriendLeadsForAnEveningReadsSo) {
    Hall::Guest anna(*hall, "Anna");
    HostRoom(anna, "Anna2", OfWar(7));
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Finland"}}}});
    Wait();
    menu.GoOnWith(7);
    Host::RunFor(0.5);
    EXPECT_TRUE(told().contains("Anna is playing your nation"));
    EXPECT_EQ(menu.hint.text(), Translate("info-room choose nation"));
}

// On the second evening Olga comes late, and Anna leads her Sweden.
TEST_F(Return, EachFindsHisOwnNationWhoeverHasLedItMeanwhile) {
    std::map<QString, QString> nations{{"Anna", "Soviet Union"}, {"Mika", "Finland"}, {"Olga", "Sweden"}};
    {
        Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
        HostWarOfThree(anna);
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
        Row("Finland").ready_toggle.Click();
        Wait();
        menu.start_button.Click();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        const Player& left = *GameData::Instance().TryFindPlayerByName("Soviet Union");
        EXPECT_TRUE(left.IsComputer);
        olga.Say("join", {{"room", client.room()->name}});
        Wait();
        EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Sweden")->UserId, Hall::IdOf("Olga"));
        EXPECT_FALSE(left.IsComputer);
        EXPECT_EQ(left.UserId, Hall::IdOf("Anna"));
        olga.Say("leave", {});
        GoHome(anna);
    }
    const QFileInfo save = SharedWar::FindSave().value();
    std::vector<QString> order{"Anna", "Mika", "Olga"};
    do {
        SCOPED_TRACE(order[0].toStdString() + ", " + order[1].toStdString());
        std::vector<std::unique_ptr<Hall::Guest>> here;
        for (const QString& who : order) {
            client.HangUp();
            hall->LogIn(who);
            OpenMenu();
            On<MultiplayerGamesMenu>().GoOnWithFriends(7);
            Host::RunFor(1);
            Wait();
            ASSERT_TRUE(client.room());
            EXPECT_TRUE(Row(nations[who]).stopPlayingAs_button.visible()) << who.toStdString();
            // He stays, while the next one comes to this device.
            const QJsonObject properties = client.room()->properties;
            client.LeaveRoom();
            Wait();
            here.push_back(std::make_unique<Hall::Guest>(*hall, who.toUtf8().constData()));
            here.size() == 1
                ? here[0]->Say("create", {{"room", "Third"}, {"most", 2}, {"inside", properties}})
                : here.back()->Say("join", {{"room", "Third"}});
            here.back()->Say("set", {{"me", QJsonObject{{"Nm", nations[who]}}}});
            Wait();
        }
    } while (std::ranges::next_permutation(order).found);
}

// He hosts the war. In the lobby, and then in the battle, he leads Sweden until Olga comes.
TEST_F(Return, WhoeverStandsInForAFriendGoesBackToHisOwnNation) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    const auto standIn = [this] {
        Row("Sweden").playAs_button.Click();
        Wait();
        EXPECT_TRUE(Row("Sweden").stopPlayingAs_button.visible());
        EXPECT_EQ(Row("Finland").username_text.text(), "AI") << "nobody is awaited there";
    };
    standIn();
    {
        Hall::Guest olga(*hall, "Olga");
        Enter(olga);
        olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}}}});
        Wait();
        EXPECT_EQ(Row("Sweden").username_text.text(), "Olga");
        EXPECT_TRUE(Row("Finland").stopPlayingAs_button.visible());
        olga.Say("leave", {});
        Wait();
    }
    standIn();
    Row("Sweden").playing_first_toggle.Click();
    Row("Sweden").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    ASSERT_EQ(Seats::now().here()->Name, "Sweden");
    SaveBattle("Evening");
    TurnManager::instance->ButtonNextTurn();
    Hall::Guest olga(*hall, "Olga");
    olga.Say("join", {{"room", client.room()->name}});
    Wait();
    const auto expectEachOnHisOwn = [] {
        EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Sweden")->UserId, Hall::IdOf("Olga"));
        EXPECT_EQ(Seats::now().here()->Name, "Finland");
        EXPECT_FALSE(Seats::now().here()->IsComputer);
    };
    expectEachOnHisOwn();
    EXPECT_TRUE(told().contains("You are now playing as Finland"));
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    Host::RunFor(1);
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden") << "she ends her turn herself";

    OpenSave(QFileInfo(Utils::PathOfSave(GameData::Instance(), "Evening")));  // of before she came
    Host::RunFor(2);
    EXPECT_EQ(Turn::now().currPlayer->Name, "Sweden");
    expectEachOnHisOwn();
}

// Jonas has joined them while Mika was away, and led his Finland. Now he is the first who comes.
TEST_F(Return, WhoeverHasOnlyLedAFriendsNationLeavesItToHim) {
    WarOfThree war;
    RoomGame::RememberLeaders(war.game);
    war.game.leaders.push_back(std::make_shared<Leader>(Leader{Hall::IdOf("Jonas"), "Jonas", "Finland"}));
    client.HangUp();
    hall->LogIn("Jonas");
    OpenMenu();
    On<MultiplayerGamesMenu>().OpenRoom(war.game, "", {});
    Wait();
    EXPECT_EQ(Row("Finland").username_text.text(), "Waiting for Mika");
    EXPECT_EQ(menu.hint.text(), Translate("info-room choose nation"));
    EXPECT_TRUE(RoomGame::IsOfWar(client.room()->members.at(1), *client.room()));
}

// Anna leads Olga's nation, and Jonas, who is new, hers.
TEST_F(Return, WhoeverComesLateLeadsWhatIsLeft) {
    Hall::Guest anna(*hall, "Anna"), jonas(*hall, "Jonas"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    for (Hall::Guest* guest : {&anna, &jonas}) Enter(*guest);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    jonas.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Row("Finland").ready_toggle.Click();
    Wait();
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    olga.Say("join", {{"room", client.room()->name}});
    Wait();
    const Player& norway = *GameData::Instance().TryFindPlayerByName("Norway");
    EXPECT_EQ(norway.UserId, Hall::IdOf("Olga"));
    EXPECT_EQ(norway.IncomeModifier, 10) << "a person's";
}

// Jonas has led Olga's Sweden, and goes home. Whoever of them comes first has it.
TEST_F(Return, WhoseNationAFriendHasLedGetsItBackOnceHeIsGone) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostWarOfThree(anna);
    const QString room = client.room()->name;
    const auto sweden = [] { return GameData::Instance().listOfPlayers[2]; };
    {
        Hall::Guest jonas(*hall, "Jonas");
        Enter(jonas);
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        jonas.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
        Row("Finland").ready_toggle.Click();
        Wait();
        menu.start_button.Click();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        anna.Say("play", {{"battle", 1}, {"heard", 0}});
    }
    Wait();
    ASSERT_EQ(sweden()->UserId, Hall::IdOf("Jonas")) << "his place waits";
    anna.heard.clear();
    olga.Say("join", {{"room", room}});
    Wait();
    EXPECT_FALSE(sweden()->IsComputer);
    EXPECT_EQ(sweden()->UserId, Hall::IdOf("Olga"));
    EXPECT_TRUE(std::ranges::any_of(
        anna.heard, [](const QByteArray& call) { return call.contains(Calls::LeadNation::kName); }));
}

// Mika has a later save than hers, and plays by other rules. She has removed Olga, and offers Norway to a
// friend who is new.
TEST_F(Return, ARoomStaysAsItsHostHasArrangedItWhenAnotherLeads) {
    SaveWarOfThree();
    Hall::Guest anna(*hall, "Anna");
    HostKarelia();
    const QString rules = client.room()->properties["Sttgs"].toString();
    client.LeaveRoom();
    Wait();
    PlayerSettings::Instance().ownRules.fogOfWar ^= true;
    const QJsonArray nations{"Finland", "Soviet Union", "Sweden", "Germany", "Norway"};
    QJsonObject people = PeopleOf({{"Mika", "Finland"}, {"Anna", "Soviet Union"}});
    people[Hall::IdOf("Olga").toString(QUuid::WithoutBraces)] = QJsonObject();
    anna.Say("create", {{"room", "Anna2"},
                        {"most", 3},
                        {"listed", QJsonObject{{"Sttgs", rules}}},
                        {"inside", QJsonObject{{"War", 7},
                                               {"Plrs", nations},
                                               {"Ctrys", nations},
                                               {"AIs", QJsonArray{false, false, true, false, false}},
                                               {"Frst", "Norway"},
                                               {"Ppl", people}}}});
    anna.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", "2026-12-31"}}}});
    Wait();
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    const QJsonObject before = client.room()->properties;
    anna.Say("set", {{"me", QJsonObject{{"Rchd", ""}}}});
    for (const char* lead : {"first", "second"}) {
        client.PassLead(1);
        Wait();
        anna.Say("set", {{"lead", client.room()->me}});  // as her program does
        Wait();
        ASSERT_TRUE(client.isMaster());
        for (const char* kept : {"Sttgs", "AIs", "Frst", "Ppl"})
            EXPECT_EQ(client.room()->properties[kept], before[kept]) << kept << " at the " << lead;
    }

    Hall::Guest peter(*hall, "Peter");
    Enter(peter);
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    peter.Say("set", {{"me", QJsonObject{{"Nm", "Norway"}, {"Rdy", true}}}});
    Wait();
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Norway")->IncomeModifier, 10) << "a person's";
}

// In the room of an evening: of so many calls he had heard so many, and had ordered the last of some.
TEST_F(Return, WhoeverLosesOrdersReadsSo) {
    const auto reached = [](const char* evening, int heard, int ordered) {
        return QString("2026-12-%1T18:00:00.000Z%2%3%4")
                   .arg(evening)
                   .arg(1, 10, 10, QChar('0'))
                   .arg(0, 20, 10, QChar('0'))
                   .arg(heard, 10, 10, QChar('0')) +
               QString::number(ordered).rightJustified(10, '0');
    };
    struct Case {
        const char* what;
        QString own;
        std::vector<QString> evenings;
        bool loses;
    };
    const QString hers = reached("30", 50, 50);
    const Case cases[] = {
        {"she has heard his last order", reached("30", 60, 40), {hers}, false},
        {"she hasn't", reached("30", 60, 55), {hers}, true},
        {"they have played since", reached("29", 60, 55), {reached("29", 60, 1), hers}, false},
        {"they have gone back", reached("30", 60, 1), {reached("29", 60, 1)}, true},
        {"they have begun twice there", reached("30", 60, 40), {reached("30", 10, 1), hers}, false},
        {"both saves are of before", reached("30", 60, 1).chopped(10), {hers.chopped(10)}, false},
    };
    Hall::Guest anna(*hall, "Anna");
    for (const Case& one : cases) {
        SaveWarOfThree(one.own);
        QJsonObject inside = OfWar(7);
        QStringList evenings(one.evenings.begin(), one.evenings.end());
        inside["Evngs"] = QJsonArray::fromStringList(evenings << "2100");
        HostRoom(anna, "Anna2", inside, "2100");
        told();
        menu.JoinRoom("Anna2");
        Wait();
        EXPECT_EQ(told().contains(Translate("info-orders lost")), one.loses) << one.what;
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
    }
}

TEST_F(Return, WhoeverLosesOrdersByAnotherWarInTheLobbyReadsSo) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree("2026-12-29");
    HostRoom(anna, "Anna2");
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    QJsonObject inside = OfWar(7);
    inside["Evngs"] = QJsonArray{"2026-12-30"};
    HostRoom(anna, "Anna2", inside, "2026-12-30");
    EXPECT_TRUE(told().contains(Translate("info-orders lost")));
    anna.Say("set", {{"me", QJsonObject{{"Rdy", true}}}});
    Wait();
    EXPECT_EQ(told(), "") << "once";
}

TEST_F(Return, WhoeverComesWithTheLatestSaveLosesNothing) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree("2099");
    QJsonObject inside = OfWar(7);
    inside["Evngs"] = QJsonArray{"2026-12-30"};
    HostRoom(anna, "Anna2", inside, "2026-12-30");
    told();
    menu.JoinRoom("Anna2");
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(told().contains(Translate("info-orders lost")));
}

// He had lost the line, and the computer has played for him. Anna hosts what has come of that, though he is
// the first who comes back.
TEST_F(Return, WhoseLastOrdersNobodyKnowsReadsSoOnTheNextEvening) {
    Hall::Guest anna(*hall, "Anna");
    LeaveWithUnheardOrders(anna);
    const int war = LastRoom::Find()->war;
    anna.Say("leave", {});
    hall->now += 301'000;
    Wait();
    const QString own = SharedWar::FindReached(war), hers = QString(own).replace("9999999999", "0000000001");
    for (const QString& played : {hers, own}) {
        QJsonObject inside = OfWar(war);
        inside["Evngs"] = QJsonArray{played, "2100"};
        HostRoom(anna, "Anna2", inside, "2100");
        told();
        ASSERT_TRUE(PressContinue());
        ASSERT_TRUE(client.room());
        EXPECT_EQ(told().contains(Translate("info-orders lost")), played != own) << "before they begin";
        client.LeaveRoom();
        anna.Say("leave", {});
        Wait();
    }
}

// His game is on its way to Anna. If it comes too late, Olga hosts the next try.
TEST_F(Return, WhoeverComesWithALaterSaveWhileTheBattleStartsFindsItRunning) {
    SaveWarOfThree();
    errors.Expect("Timeout while sending chunks");
    for (const bool isInTime : {false, true}) {
        Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
        HostAgain(*SharedWar::FindSave());
        Enter(anna);
        client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
        anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        Wait();
        hall->behind = 10'000'000;  // a slow line
        menu.start_button.Click();
        Host::RunFor(1);
        ASSERT_EQ(GameTransfer::Instance->phase(), GameTransfer::Phase::Starting);
        olga.Say("join", {{"room", client.room()->name}});
        olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", false}, {"Rchd", "2027"}}}});
        Wait();
        EXPECT_TRUE(client.isMaster());
        if (isInTime) hall->behind = 0;
        Host::RunFor(15);
        EXPECT_EQ(client.isMaster(), isInTime);
        EXPECT_EQ(Scenes::Active(), isInTime ? Scene::Game : Scene::MainMenu);
        EXPECT_EQ(client.room()->properties["Evngs"], QJsonArray{"2026-12-30"});
        hall->behind = 0;
        if (isInTime) continue;
        client.LeaveRoom();
        for (Hall::Guest* guest : {&anna, &olga}) guest->Say("leave", {});
        Wait();
    }
}

// Once to an earlier one than that in which he has left.
TEST_F(Return, WhoeverWasAwayReadsThatTheHostHasGoneBack) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    for (const int turn : {4, 8}) {
        GameData::Instance().map->turnCount = turn;
        Shell::LeaveBattle();
        Host::RunFor(1);
        anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Wait();
        told();
        client.JoinRoom("Anna1");
        Wait();
        Send(anna, QString::number(turn), false);
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        EXPECT_EQ(told().contains("Anna has gone back to turn 5"), turn == 8);
    }
}

// They have begun without him, in the next room of their war. His seat is as open as after a short absence.
TEST_F(Return, WhoeverComesLateFindsHisFriends) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    const int war = GameData::Instance().map->WeatherSeed;
    GameData::Instance().map->turnCount = 13;
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna.Say("leave", {});
    hall->now += 301'000;
    Wait();
    QJsonObject inside = OfWar(war);
    inside["Evngs"] = QJsonArray{"2000"};  // before that of his save
    anna.Say("create", {{"room", "Anna2"}, {"password", "taiga"}, {"inside", inside}});
    anna.Say("set", {{"open", false}, {"keep", 300}, {"room", QJsonObject{{"Scene", "Game"}}}});
    Wait();
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Anna2");
    told();
    Send(anna, "1", false);
    Host::RunFor(1);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    const QString news = told();
    EXPECT_TRUE(news.contains("is playing your nation in this battle today")) << "so he has got another";
    EXPECT_TRUE(news.contains(Translate("info-orders lost"))) << "there, where he has time to read it";
    EXPECT_TRUE(news.contains("has the newest save of this battle, from turn 13."));
    const auto tellsSo = [](const QByteArray& call) { return call.contains(Calls::LaterSave::kName); };
    EXPECT_TRUE(std::ranges::any_of(anna.heard, tellsSo));
}

// Whoever has played it, too, and comes after that, has lost nothing.
TEST_F(Return, AllKnowWhichEveningIsLoadedInTheBattle) {
    Hall::Guest anna(*hall, "Anna");
    StartKarelia(anna);
    SaveBattle("Evening");
    const QString save = SharedWar::FindSave()->filePath(), reached = FileNote::Read(save)->reached;
    SaveMenu::instance->Show();
    SaveMenu::instance->SetSaveChoice(save);
    SaveMenu::instance->Load();
    Host::RunFor(2);
    EXPECT_EQ(client.room()->properties["Evngs"], QJsonArray{reached});
}

// And the next evening nobody else sits there.
TEST_F(Return, WhoeverMissesAnEveningKeepsHisNation) {
    Hall::Guest anna(*hall, "Anna");
    HostWarOfThree(anna);
    EXPECT_EQ(Row("Sweden").username_text.text(), "Waiting for Olga");
    EXPECT_TRUE(Row("Finland").stopPlayingAs_button.visible()) << "he has his nation again";
    Row("Finland").ready_toggle.Click();
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    Wait();
    EXPECT_TRUE(menu.hint.text().startsWith("Not here yet: Olga."));
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_FALSE(BriefingPanel::instance->shown()) << "they know it";
    const auto sweden = [] { return GameData::Instance().listOfPlayers[2]; };
    ASSERT_TRUE(sweden()->IsComputer);
    {
        Hall::Guest olga(*hall, "Olga");  // late
        olga.Say("join", {{"room", client.room()->name}});
        Host::RunFor(1);
        EXPECT_FALSE(sweden()->IsComputer);
        EXPECT_TRUE(GameSentTo(olga));
    }
    Wait();
    EXPECT_FALSE(sweden()->IsComputer) << "nobody waits for her yet";
    GoHome(anna);
    HostAgain(*SharedWar::FindSave());
    EXPECT_EQ(Row("Sweden").username_text.text(), "Waiting for Olga");
}

TEST_F(Return, WhoeverIsRemovedIsNoLongerAwaited) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    HostWarOfThree(anna);
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}}}});
    Wait();
    Row("Soviet Union").kick_button.Click();
    ConfirmationWindowGO::active->yes_button.Click();
    Wait();
    EXPECT_EQ(Row("Soviet Union").username_text.text(), "Waiting for a player...");
    Enter(olga);
    for (const bool isMikas : {true, false}) {
        const QJsonObject mine{{"Nm", isMikas ? "Finland" : "Sweden"}, {"Rdy", true}};
        isMikas ? client.SetMyProperties(mine) : olga.Say("set", {{"me", mine}});
    }
    Wait();
    menu.start_button.Click();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_FALSE(GameData::Instance().TryFindPlayerByName("Soviet Union")->UserId) << "nor the next evening";
}

TEST_F(Return, FriendsStayTogetherWhenTheirHostLeavesTheLobby) {
    auto anna = std::make_unique<Hall::Guest>(*hall, "Anna");
    StartKarelia(*anna);
    const int war = GameData::Instance().map->WeatherSeed;
    Shell::LeaveBattle();
    Host::RunFor(1);
    anna->Say("leave", {});
    hall->now += 301'000;
    Wait();
    HostRoom(*anna, "Anna2", OfWar(war), "2100");
    ASSERT_TRUE(PressContinue());
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(client.isMaster());
    anna->Say("set", {{"open", false}});
    anna->Say("leave", {});
    Wait();
    ASSERT_TRUE(client.room());
    EXPECT_EQ(client.room()->name, "Anna2");
    EXPECT_EQ(On<RealtimeMultiplayerMenu>().hint.text(), Translate("info-room be ready"))
        << "he has a save of it";
    Enter(*anna);
    EXPECT_EQ(anna->texts["joined"]["master"].toInt(), client.room()->me);
    client.LeaveRoom();
    anna->Say("leave", {});

    HostRoom(*anna, "Anna3");
    On<RealtimeMultiplayerMenu>().JoinRoom("Anna3");
    Wait();
    ASSERT_TRUE(client.room());
    anna->Say("leave", {});
    Wait();
    EXPECT_FALSE(client.room()) << "nobody else has what she hosts";
}

// Anna has the latest save, but no line.
TEST_F(Return, NobodyStartsAnOlderGameWhileTheHostIsAway) {
    Hall::Guest anna(*hall, "Anna"), olga(*hall, "Olga");
    SaveWarOfThree();
    HostAgain(*SharedWar::FindSave());
    On<HostGameMenu>().hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.room());
    for (Hall::Guest* guest : {&anna, &olga}) Enter(*guest);
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}, {"Rchd", "2099"}}}});
    Wait();
    ASSERT_FALSE(client.isMaster());
    hall->rooms.Lose(anna);
    Wait();
    ASSERT_TRUE(client.isMaster());
    EXPECT_FALSE(menu.start_button.visible());
    EXPECT_TRUE(menu.hint.text().contains("Anna")) << menu.hint.text().toStdString();
}

TEST_F(Return, AHostWhoHasLostTheLineKeepsWhatHeHasArranged) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree();
    const auto game = Utils::ReadGame(SharedWar::FindSave()->filePath());
    game->TryFindPlayerByName("Finland")->IncomeModifier = 15;
    menu.CreateRoom(*game, "", {});
    Wait();
    Enter(anna);
    hall->CutLines();
    Host::RunFor(5);
    Wait();
    anna.Say("set", {{"lead", 1}});  // as her program does
    anna.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
    client.SetMyProperties({{"Nm", "Finland"}, {"Rdy", true}});
    Wait();
    ASSERT_TRUE(menu.start_button.visible());
    menu.start_button.Click();
    ASSERT_TRUE(Host::RunUntil([] { return Scenes::Active() == Scene::Game; }));
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName("Finland")->IncomeModifier, 15);
}

// They sit in the lobby of the war of last evening, and go on with an older one.
TEST_F(Return, WhoHostsAnotherWarInTheLobbyKeepsTheLead) {
    Hall::Guest anna(*hall, "Anna");
    SaveWarOfThree("2026-12-30");
    HostAgain(*SharedWar::FindSave());
    Enter(anna);
    On<HostGameMenu>().hostRealtimeGame_button.Click();
    Wait();
    ASSERT_TRUE(client.room());
    Enter(anna);
    anna.Say("set", {{"me", QJsonObject{{"Rchd", "2026-12-30"}}}});
    Wait();
    ASSERT_TRUE(client.isMaster());
    WarOfThree older;
    older.game.map->WeatherSeed = 8;
    menu.CreateRoom(older.game, "", {});
    Wait();
    EXPECT_TRUE(client.isMaster());
}

// The service falls before she has told what her events have done; or her line hangs, and he leads a room
// that waits for her.
TEST_F(Return, ABattleThatIsHostedAnewHasTheEventsOfItsRound) {
    for (const bool isLeader : {false, true}) {
        Hall::Guest anna(*hall, "Anna");
        EnterBattle(anna);
        Event& payday = *GameData::Instance().map->Events.emplace_back(Event::New(7));
        payday.SetCheckType(CheckTypes::TURN_COUNT);
        payday.CheckTurnCount = 0;
        payday.ExecutionsLeft = 1;
        const auto pay = EventAction::New();
        pay->Type = ActionTypes::ADD_FIXED_INCOME;
        pay->TargetPlayerName1 = "Finland";
        pay->MoneyAmount = 5;
        payday.EventActions = {pay};
        const int income = GameData::Instance().listOfPlayers[0]->FixedIncome;
        ProcessEvents();
        if (isLeader) hall->rooms.Lose(anna);
        Host::RunFor(0.1);
        EXPECT_EQ(client.isMaster(), isLeader);
        anna.heard.clear();
        Shell::LeaveBattle();
        Host::RunFor(1);
        const auto save = SharedWar::FindSave();
        ASSERT_TRUE(save);
        EXPECT_EQ(Utils::ReadGame(save->filePath())->listOfPlayers[0]->FixedIncome, income + 5) << isLeader;
        EXPECT_TRUE(anna.heard.empty());
        if (isLeader) break;
        anna.Say("leave", {});
        hall->now += 301'000;
        Wait();
    }
}

// Anna has played on without him, and left before he was back.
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
    Pay(anna, nation, 1);
    anna.Say("leave", {{"stay", true}});

    client.JoinRoom(room);
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(GameData::Instance().TryFindPlayerByName(nation)->MoneyAmount, money + 11);
    EXPECT_TRUE(client.isMaster());
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// A line that hung has swallowed his last orders, and he has gone on at another device.
TEST_F(Return, WhoeverComesBackWithASaveThatTheOthersDontKnowGetsTheirGame) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    const Symbol nation = Turn::now().currPlayer->Name;
    hall->isDeaf = true;
    for (const int amount : {10, 1}) AddMoney(*Turn::now().currPlayer, amount);
    hall->isDeaf = false;
    Shell::LeaveBattle();
    Host::RunFor(1);
    {
        Hall::Guest elsewhere(*hall, qPrintable(PlayerSettings::Instance().Username));
        elsewhere.Say("join", {{"room", room}, {"device", 7}, {"battle", 1}, {"heard", 0}});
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
    EXPECT_EQ(std::ranges::count_if(anna.heard, isPay), 2);
    EXPECT_EQ(Turn::now().currPlayer->MoneyAmount, money);
    EXPECT_EQ(BattleCalls::Instance->state(), BattleCalls::State::InStep);
}

// A town that he has taken runs events, and so does the end of his turn. Anna, who has led the room, may be
// away by then, too: he runs them in her place as soon as she is back.
TEST_F(Return, WhatTheHostsEventsHaveNotAnsweredIsToldToo) {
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
        if (isFirst) anna.Say("join", {{"room", "Anna1"}, {"battle", 1}, {"heard", 0}});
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
        if (isFirst) break;
        Shell::LeaveBattle();
        Host::RunFor(1);
        anna.Say("leave", {});
        hall->now += 301'000;
        Wait();
    }
}

// Some were on their way when he looked at another window.
TEST_F(Return, NobodyReadsThatHisOrdersAreVoidOnceTheyHaveBeenHeard) {
    Hall::Guest anna(*hall, "Anna");
    EnterBattle(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    Player& mikas = *GameData::Instance().listOfPlayers[1];
    Turn::now().currPlayer = &mikas;
    hall->isSlow = true;
    AddMoney(mikas, 10);
    GameData::Instance().leftAs = "Left";
    SaveBattle("Left");
    BattleCalls::Instance->NoteSave(Utils::PathOfSave(GameData::Instance(), "Left"));
    hall->Deliver();
    Host::RunFor(0.1);
    ProcessEvents();
    Shell::LeaveBattle();
    Host::RunFor(1);
    told();
    ASSERT_TRUE(PressContinue());
    EXPECT_FALSE(told().contains(Translate("info-order is void")));
}

TEST_F(Return, WhoeverHasLostHisSaveReadsThatHisLastOrdersAreVoid) {
    Hall::Guest anna(*hall, "Anna");
    LeaveWithUnheardOrders(anna);
    BattleCalls::Instance->Begin({}, {});  // another program comes back
    QFile::remove(SharedWar::FindSave()->filePath());
    told();
    ASSERT_TRUE(PressContinue());
    EXPECT_TRUE(told().contains(Translate("info-order is void")));
}

// He has played another war alone since he lost the line.
TEST_F(Return, NobodyComesBackWithAnotherWar) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    hall->CutLines();
    Host::RunFor(0.1);
    Shell::LeaveBattle();
    Host::RunFor(1);
    const auto left = LastRoom::FindGame(room);
    ASSERT_TRUE(left);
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
    QFile save(SharedWar::FindSave()->filePath());  // he has played on in it meanwhile
    ASSERT_TRUE(save.open(QFile::ReadWrite));
    ASSERT_TRUE(save.setFileTime(QDateTime::currentDateTime().addSecs(1), QFile::FileModificationTime));
    save.close();

    client.JoinRoom(room);
    Host::RunFor(10);
    EXPECT_TRUE(client.room()->properties.contains("Scene"))
        << "she may have lost the line with the game open";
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

// Anna has played on since, and left.
TEST_F(Return, WhoseProgramIsKilledGoesOnWhereTheRoomIs) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    const Symbol nation = Turn::now().currPlayer->Name;
    const int money = Turn::now().currPlayer->MoneyAmount;
    SaveByTheWay("Autosave 1");
    AddMoney(*Turn::now().currPlayer, 10);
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

// Anna has played on since his program crashed, and her seat waits in vain while he is there.
TEST_F(Return, NobodyGoesOnWithAnAutosaveWhereAFriendHasPlayedOn) {
    Hall::Guest anna(*hall, "Anna");
    const QString room = StartKarelia(anna);
    anna.Say("play", {{"battle", 1}, {"heard", 0}});
    SaveBattle("Autosave");
    KillProgram();
    LastRoom::KeepGame({});
    anna.Say("leave", {{"stay", true}});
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
    left->calls.game.heard = 1'000'000;  // as little known there as what was forgotten
    LastRoom::KeepGame(left);
    anna.Say("leave", {{"stay", true}});
    ASSERT_TRUE(PressContinue());
    hall->now += 61'000;
    Wait();
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
    ASSERT_TRUE(client.room());
    EXPECT_FALSE(RoomGame::IsRunning(*client.room())) << "in the lobby the latest save is played";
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
    game->leftAs = QFileInfo(save).completeBaseName();
    for (const auto& nation : game->listOfPlayers) {
        if (nation->IsLocalClientPlayer()) nation->UserId = Hall::IdOf("Olga");
    }
    {
        PortInstallations ports;
        ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        game->SaveAsSaveFile(game->leftAs);
    }
    ASSERT_EQ(SharedWar::FindSave()->filePath(), save);
    client.JoinRoom(room);
    Host::RunFor(1);
    anna.Say("join", {{"room", room}});
    Host::RunFor(3);
    EXPECT_EQ(Scenes::Active(), Scene::MainMenu);
}
