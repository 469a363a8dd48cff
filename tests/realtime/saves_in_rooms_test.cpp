// A room goes on with every kind of save, hosted from the lobby or loaded by its host in the battle: each
// member leads a nation of his own, by rules that all have.
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "menus/loading_screen.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "menus/saves_menu.h"
#include "ports/mods.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/online_menu.h"
#include "realtime/shared_war.h"
#include "ui/battle/story/briefing.h"
#include "ui/chat/multiplayer_chat.h"
#include "ui/dialogs.h"

namespace {

// A kind of save, as the parameter of both tests in SavesInRooms: how the war was played, and who
// has to lead what afterwards.
struct SaveKind {
    const char* name;
    void (*play)(World& world);  // until it is saved
    const char* host;            // the nations of host and guest once the save is loaded in the battle
    const char* guest;
    // Has to occur in what Mika is told when the save is used; only OfAMod expects something.
    const char* told = "";
};

// Gives a nation to a person and takes back the higher income of a computer. Without `who` its
// UserId stays as it is. The nation must have been added before.
void Lead(World& world, const char* nation, const char* who = nullptr) {
    Player& player = world.player(nation);
    player.IsComputer = false;
    player.IncomeModifier = 10;
    if (who) player.UserId = Hall::IdOf(who);
}

// All nations go to computers, which earn three times as much.
void LeaveToComputers(World& world) {
    // Overwrites every nation, so it has to come before any call of Lead.
    for (const auto& nation : world.game.listOfPlayers) {
        nation->IsComputer = true;
        nation->IncomeModifier = 30;
    }
}

// The common ground of most kinds, which call it first and then change what makes them special.
// Finland is the only nation led by a person, and no id is given to it.
void Karelia(World& world) {
    world.nation("Finland").town("Viipuri", 1, 1).unit("Infantry", 1, 1);
    world.nation("Soviet Union").town("Leningrad", 3, 3).unit("Infantry", 3, 3);
    world.nation("Sweden").town("Stockholm", 0, 0);
    world.map().ScenarioName = "Karelia";
    LeaveToComputers(world);
    Lead(world, "Finland");
}

// Tests below take kinds by their index, 0 for Alone and 6 for FromAnotherMap, so the order
// matters.
const SaveKind kKinds[] = {
    {"Alone", Karelia, "Finland", "Soviet Union"},
    {"AsACampaign",
     [](World& world) {
         Karelia(world);
         world.map().IsCampaign = world.map().IsOfficial = true;
         world.map().NextMap = "Narvik";
         world.map().OriginalCampaignCountry = "Finland";
     },
     "Finland", "Soviet Union"},
    {"InIronMan",
     [](World& world) {
         Karelia(world);
         world.map().IsOfficial = world.game.ironManMode = true;
     },
     "Finland", "Soviet Union"},
    {"ByTurnsOnline",  // with Olga, who isn't here
     [](World& world) {
         Karelia(world);
         // What belongs to play by turns has to vanish in the room: ExpectPlayedByRoom checks the
         // mode, the open turn and the messages.
         world.game.isPBEM = true;
         world.game.openTurn = "session Olga 2027-01-02";
         world.game.messages = {"Olga: your turn"};
         // Mika led the Soviet Union and is expected to get it back. Olga is absent, so her
         // Finland is free for Anna.
         Lead(world, "Finland", "Olga");
         Lead(world, "Soviet Union", "Mika");
     },
     "Soviet Union", "Finland"},
    {"AtOneDevice",
     [](World& world) {
         Karelia(world);
         world.game.offlinePBEM = world.game.endOfTurnPanelOpen = true;
         // Two nations belong to people in this save, yet the guest is expected to get the Soviet
         // Union. Sweden must then go to the computer, as just two nations stay with people.
         Lead(world, "Sweden");
         // Must be gone later, or a member would be asked for a password that he doesn't know.
         world.player("Finland").StoreLocalPassword("sisu");
     },
     "Finland", "Soviet Union"},
    {"OfARoom",
     [](World& world) {
         Karelia(world);
         world.game.GenerateGameSettings(true);
         Lead(world, "Soviet Union", "Mika");
         // The id counts here, though the nation is marked as a computer's: Anna gets Sweden back.
         // Finland, led by a person without an id from here, goes to the computer.
         world.player("Sweden").UserId = Hall::IdOf("Anna");  // the computer has led it since she left
     },
     "Soviet Union", "Sweden"},
    {"FromAnotherMap",  // they are enemies here
     [](World& world) {
         world.nation("Slovakia").town("Bratislava", 0, 3);
         world.nation("Germany").town("Berlin", 0, 0);
         world.nation("Lithuania").town("Kaunas", 3, 0);
         world.nation("Poland").town("Warsaw", 3, 3).town("Lublin", 3, 2);
         // Hungary has the most towns, three, but isn't at war with Germany. Of the two enemies
         // Poland has two towns and Lithuania one, so Poland is expected for the guest, although
         // Slovakia comes first in the list.
         world.nation("Hungary").town("Budapest", 1, 3).town("Pecs", 0, 2).town("Eger", 2, 3);
         world.map().ScenarioName = "Fall Weiss";
         world.map().WeatherSeed = 8;  // of another war than those of Karelia
         LeaveToComputers(world);
         Lead(world, "Germany");
         for (const char* enemy : {"Lithuania", "Poland"})
             world.player(enemy).PlayersAtWar.emplace().insert("Germany");
     },
     "Germany", "Poland"},
    {"OfAMod",
     [](World& world) {
         Karelia(world);
         // The mod is installed only within this function, so the save has to be written here,
         // while its signature can still go into the file.
         PortInstallations mods;
         mods.Install(Mods::GetGameplayModSignatures, [] { return std::vector<QString>{"Skis#1"}; });
         world.game.SaveAsSaveFile("Evening");
     },
     "Finland", "Soviet Union", "Skis"},
};

class RoomWithSaves : public OnlineMenuTest {
  protected:
    // An optional, so that a test can put a new guest in her place when she comes back.
    RoomWithSaves() { anna.emplace(*hall, "Anna"); }

    QFileInfo Save(const SaveKind& kind) {
        World world(4, 4);
        // Set before the kind plays, so that a kind can choose another seed, as FromAnotherMap
        // does.
        world.map().WeatherSeed = 7;
        world.map().timePlayed = 60'000;
        kind.play(world);
        // The path is asked for after play, because it depends on the game as the kind has left
        // it.
        const QFileInfo file(Utils::PathOfSave(world.game, "Evening"));
        // OfAMod has written its file already. Saving again would replace it by one made without
        // the mod.
        if (!file.exists()) world.game.SaveAsSaveFile("Evening");
        return file;
    }

    // Mika hosts it, Anna enters, and each takes a nation.
    void HostSave(const QFileInfo& save, const char* mikas, const char* annas) {
        HostGameMenu& form = ChooseToHost(save);
        for (NationRow& row : form.nations) {
            const bool isWanted = row.player->Name == mikas || row.player->Name == annas;
            // A click turns the choice over, so only rows that differ are clicked. Nations that
            // neither of them wants go to the computer.
            if (isWanted != row.isPerson.value()) row.isPerson.Click();
        }
        form.hostRealtimeGame_button.Click();
        Wait();
        Wait();
        const RoomClient& client = *RoomClient::Instance;
        ASSERT_TRUE(client.room());
        anna->Say("join", {{"room", client.room()->name}});
        // Both need a nation and have to be ready, or the start button can't be pressed below.
        anna->Say("set", {{"me", QJsonObject{{"Nm", annas}, {"Rdy", true}}}});
        RoomClient::Instance->SetMyProperties({{"Nm", mikas}, {"Rdy", true}});
        Wait();
        auto& start = On<RealtimeMultiplayerMenu>().start_button;
        ASSERT_TRUE(start.visible() && start.interactable());
        start.Click();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
    }

    // They play Karelia when Mika presses "Load".
    void LoadInBattle(const SaveKind& kind) {
        const QFileInfo save = Save(kind);
        const QString loaded = save.path() + "/Loaded.sav";
        // Moves the save aside, since Karelia is saved next under the same name, "Evening". Save
        // would otherwise take a file of that name for one already written.
        QFile::rename(save.filePath(), loaded);
        HostSave(Save({"", Karelia, "", ""}), "Finland", "Soviet Union");
        // Forgets what Anna and Mika have heard so far, so that the tests find only what the
        // loading brings.
        anna->heard.clear();
        anna->texts.clear();
        told();
        SaveMenu::instance->Show();
        SaveMenu::instance->SetSaveChoice(loaded);
        // Only begins to load. The tests let time run, or cut the line, from here.
        SaveMenu::instance->Load();
    }

    // Checks a game for the rules that a room gives to any save. It is used both for the game on
    // Mika's device and for the one sent to Anna, as the two must agree.
    static void ExpectPlayedByRoom(const GameData& game, const QString& mikas, const QString& annas) {
        const auto nationOf = [&](const char* who) {
            // Collects all nations with his id, so that a second one shows up as "Finland, Sweden"
            // and fails the comparison.
            QStringList led;
            for (const auto& nation : game.listOfPlayers) {
                if (nation->UserId != Hall::IdOf(who)) continue;
                led << nation->Name.text();
                EXPECT_FALSE(nation->IsComputer) << who;
                EXPECT_EQ(nation->IncomeModifier, 10) << who;
                EXPECT_TRUE(nation->LocalPassword.isEmpty()) << who;
            }
            return led.join(", ");
        };
        EXPECT_EQ(nationOf("Mika"), mikas);
        EXPECT_EQ(nationOf("Anna"), annas);
        // Besides the nations of the two members none may stay with people, even if the save had
        // more.
        const auto people = std::ranges::count(game.listOfPlayers, false, &Player::IsComputer);
        EXPECT_EQ(people, 2);
        EXPECT_TRUE(game.gameSettings.saveLocked && game.gameSettings.fogOfWar);
        EXPECT_FALSE(game.isPBEM || game.offlinePBEM || game.endOfTurnPanelOpen || game.ironManMode);
        // A map that is left to follow fails this too, since the campaign doesn't go on in a room.
        EXPECT_FALSE(game.map->IsCampaign || game.map->IsOfficial || !game.map->NextMap.isEmpty());
        EXPECT_TRUE(game.messages.empty() && game.leftAs.isEmpty() && game.openTurn.isEmpty());
    }

    std::optional<Hall::Guest> anna;
};

// Adds the kind of save to the shared steps. Tests that need no parameter use RoomWithSaves
// itself.
class SavesInRooms : public RoomWithSaves, public testing::WithParamInterface<SaveKind> {};

}  // namespace

TEST_P(SavesInRooms, GoOnWhenTheyAreHosted) {
    const QFileInfo save = Save(GetParam());
    // The members choose nations that may have been somebody else's in the save, and the choice in
    // the lobby has to win. In OfARoom Mika led the Soviet Union and Anna Sweden; here he takes
    // Sweden and she takes Finland.
    const bool isOther = GetParam().host == QString("Germany");
    const char *const mikas = isOther ? "Poland" : "Sweden", *const annas = isOther ? "Germany" : "Finland";
    // Empties what was told while saving, so that the check below sees only the hosting.
    told();
    HostSave(save, mikas, annas);
    EXPECT_TRUE(told().contains(GetParam().told));
    ExpectPlayedByRoom(GameData::Instance(), mikas, annas);
    // What Anna got is read from the bytes sent to her, not from Mika's game.
    const auto sent = GameSentTo(*anna);
    ASSERT_TRUE(sent);
    ExpectPlayedByRoom(*sent, mikas, annas);
    EXPECT_EQ(GameData::Instance().opening, Opening::Resumed);
}

// Nobody chooses here: the nations have to be found from the save itself, so the expected ones
// stand in each kind.
TEST_P(SavesInRooms, GoOnWhenTheHostLoadsThemInTheBattle) {
    LoadInBattle(GetParam());
    Host::RunFor(2);
    // Anna's answer comes after the game has had time to reach her.
    anna->Say("play", {});
    Host::RunFor(1);
    EXPECT_TRUE(told().contains(GetParam().told));
    ExpectPlayedByRoom(GameData::Instance(), GetParam().host, GetParam().guest);
    const auto sent = GameSentTo(*anna);
    ASSERT_TRUE(sent);
    ExpectPlayedByRoom(*sent, GetParam().host, GetParam().guest);
    // Looks at the rules in force, not only at the settings stored in the game.
    EXPECT_TRUE(Rules::now().fogOfWar);
}

// The name becomes part of the test's name, so it must be unique and consist of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(Kinds, SavesInRooms, testing::ValuesIn(kKinds),
                         [](const auto& kind) { return kind.param.name; });

TEST_F(RoomWithSaves, KeepsItsBattleWhenTheHostLosesTheLineAsHeLoads) {
    for (const bool isAsked : {false, true}) {  // the service, which hasn't answered yet
        // The kind with another scenario, so that the name below tells which game is open:
        // "Karelia" for the old battle, "Fall Weiss" for the loaded one.
        LoadInBattle(kKinds[6]);
        // Holds the hall's answers back, so that the line is cut between Mika's question and the
        // answer.
        hall->isSlow = true;
        while (isAsked && !anna->texts.contains("room")) Host::Frame(0.01);
        hall->CutLines();
        Host::RunFor(1);
        EXPECT_FALSE(LoadingScreen::instance->shown());
        EXPECT_EQ(GameData::Instance().map->ScenarioName, "Karelia");
        ASSERT_TRUE(ConfirmationWindowGO::active) << "he may go back to the room";
        // He declines to go back. The late answers are delivered only afterwards, when he no
        // longer waits for them.
        ConfirmationWindowGO::active->no_button.Click();
        hall->Deliver();
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(1);
        // Both are out of the old room before the next pass hosts another.
        anna->Say("leave", {});
        OpenMenu();
    }
}

TEST_F(RoomWithSaves, LeaveTheMenuItsOwnRulesWhenTheHostGoesBeforeTheyOpen) {
    LoadInBattle(kKinds[0]);
    hall->isSlow = true;
    // Long enough to begin the loading, while the slow hall still owes its answer.
    Host::RunFor(0.4);
    Shell::LeaveBattle();
    Host::RunFor(1);
    ASSERT_EQ(Scenes::Active(), Scene::MainMenu);
    // Compares addresses: the menu must use the device's own rules themselves, not a copy with
    // equal values or those of the room.
    EXPECT_EQ(&Rules::now(), &PlayerSettings::Instance().ownRules);
}

// The member comes back on the same evening, or on another.
TEST_F(RoomWithSaves, GivesItsNationToWhoeverWasAwayForTooLong) {
    HostSave(Save({"", Karelia, "", ""}), "Finland", "Soviet Union");
    const QString room = RoomClient::Instance->room()->name;
    // Finds the nation anew each time, so it doesn't rely on a player object that might have been
    // replaced.
    const auto isComputers = [] {
        return GameData::Instance().TryFindPlayerByName("Soviet Union")->IsComputer;
    };
    for (const bool comesBack : {true, false}) {
        hall->rooms.Lose(*anna);
        // Moves the hall's clock beyond the time for which a seat waits, instead of letting that
        // time pass.
        hall->now += 301'000;
        Wait();
        EXPECT_FALSE(isComputers()) << "nobody waits for her yet";
        // Brings the turn to her nation. From now on the others do wait for her, and when the time
        // runs out again the computer takes over.
        TurnManager::instance->NextTurn();
        Host::RunUntil([] { return Turn::now().currPlayer->Name == "Soviet Union"; });
        Host::RunFor(0.1);
        hall->now += 301'000;
        Wait();
        EXPECT_TRUE(isComputers());
        EXPECT_FALSE(ConfirmationWindowGO::active) << "nobody has to do anything";
        // The last pass ends with her still away, which is the state that gets saved.
        if (!comesBack) break;
        // A new guest with the same name has the same id, by which her nation is given back to
        // her.
        anna.emplace(*hall, "Anna");
        anna->Say("join", {{"room", room}});
        Wait();
        EXPECT_FALSE(isComputers());
    }
    Shell::LeaveBattle();
    Host::RunFor(1);
    OpenMenu();
    QStringList people;
    // The computer led the Soviet Union at the end, yet the form offers it to a person again: the
    // save remembers whose it was.
    for (NationRow& row : ChooseToHost(*SharedWar::FindSave()).nations) {
        if (row.isPerson.value()) people << row.player->Name.text();
    }
    EXPECT_EQ(people.join(", "), "Finland, Soviet Union");
}

// Somebody joins on a later evening. Until then the computer leads the nation as before.
TEST_F(RoomWithSaves, GivesWhatNobodyHasLedToWhoeverJoinsTheWar) {
    HostSave(Save({"", Karelia, "", ""}), "Finland", "Soviet Union");
    const RoomClient& client = *RoomClient::Instance;
    // On the first evening Sweden stays with the computer and its income of 30. On the second Olga
    // takes it, and it has to fall to the 10 of a person.
    for (const bool isOlgaThere : {false, true}) {
        Shell::LeaveBattle();
        Host::RunFor(1);
        anna->Say("leave", {});
        // Lets the seats of the old room run out, so that the next evening begins with a room of
        // its own.
        hall->now += 301'000;
        Wait();
        OpenMenu();
        // Goes on by the number of the war, read from the note of the shared save, as friends
        // would who look for each other.
        On<MultiplayerGamesMenu>().GoOnWithFriends(FileNote::Read(SharedWar::FindSave()->filePath())->war);
        Host::RunFor(1);
        Wait();
        ASSERT_TRUE(client.room());
        anna->Say("join", {{"room", client.room()->name}});
        anna->Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        Hall::Guest olga(*hall, "Olga");
        if (isOlgaThere) olga.Say("join", {{"room", client.room()->name}});
        // Said in both passes, but only a guest who has joined can take the nation.
        olga.Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}, {"Rdy", true}}}});
        // Mika names no nation here, only that he is ready.
        RoomClient::Instance->SetMyProperties({{"Rdy", true}});
        Wait();
        On<RealtimeMultiplayerMenu>().start_button.Click();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
        const Player& sweden = *GameData::Instance().TryFindPlayerByName("Sweden");
        EXPECT_EQ(sweden.IsComputer, !isOlgaThere);
        EXPECT_EQ(sweden.IncomeModifier, isOlgaThere ? 10 : 30);
    }
}

TEST_F(RoomWithSaves, HearsNoOrdersOfTheWarBefore) {
    LoadInBattle(kKinds[0]);
    while (!anna->texts.contains("room")) Host::Frame(0.01);
    int heard = 0;
    BattleCalls::Instance->onCall += [&](const RoomClient::Message&) { ++heard; };
    const auto order = [&] {
        // 11 is the length of "RPC_EndTurn", and no content follows. The kind must have exactly
        // this length.
        hall->rooms.HearBytes(*anna, QByteArray(2, 0) + char(11) + "RPC_EndTurn");
        Host::RunFor(1);
    };
    order();  // before Anna has heard that Mika loads another game
    EXPECT_EQ(heard, 0);
    anna->Say("play", {});
    Host::RunFor(1);
    ASSERT_TRUE(GameSentTo(*anna));
    // Now she says that she plays the second battle and has heard nothing of it yet; from here her
    // orders belong to the loaded game.
    anna->Say("play", {{"battle", 2}, {"heard", 0}});
    order();
    // One, not two: the order given too early is dropped, not kept until she is ready.
    EXPECT_EQ(heard, 1);
}
