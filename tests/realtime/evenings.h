// Mika, Anna and Olga play a war on several evenings. The test runs at Mika's device, and "he" is Mika.
#pragma once

#include "battle/nation/holdings.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "menus/main_menu.h"
#include "menus/scenario_rows.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/room_menu.h"

#include <QFile>
#include <QJsonArray>

struct Evenings : RoomMenuTest {
    // Mika comes on another evening, presses "Continue" and logs in. False when the button isn't offered.
    bool PressContinue() {
        MultiplayerMenuManager& hub = *MultiplayerMenuManager::Instance;
        if (hub.shown()) hub.GoBack();
        Host::RunFor(0.1);
        Server::Instance->ClearAccessToken();
        for (MenuRow& row : MainMenu::instance->entries) {
            if (row.entry.text() != "Continue") continue;
            row.entry.Click();
            hall->LogIn("Mika");
            hub.ShowMultiplayerGames();
            EXPECT_TRUE(On<RealtimeMultiplayerMenu>().shown()) << "his room may still be there";
            Host::RunFor(1);
            return true;
        }
        return false;
    }
    // Mika's line hangs and swallows his first order, then it is lost. Gives the money with which he leaves.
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
        BattleCalls::Instance->Begin({}, {});  // another program comes back, which knows nothing
    }
    static QJsonObject PeopleOf(const std::map<QString, QString>& nations) {
        QJsonObject people;
        for (const auto& [name, nation] : nations)
            people[Hall::IdOf(name).toString(QUuid::WithoutBraces)] =
                QJsonObject{{"name", name}, {"nation", nation}};
        return people;
    }
    // Each of the three has led a nation in it.
    struct WarOfThree : World {
        WarOfThree() : World(4, 4) {
            nation("Finland").nation("Soviet Union").nation("Sweden");
            game.map->timePlayed = game.map->turnCount = 1;
            game.map->WeatherSeed = 7;
            for (size_t i = 0; i < 3; i++) {
                Player& player = *game.listOfPlayers[i];
                player.UserName = std::array{"Mika", "Anna", "Olga"}[i];
                player.UserId = Hall::IdOf(player.UserName);
            }
        }
    };
    // Mika hosts it, and Anna enters.
    void HostWarOfThree(Hall::Guest& anna) {
        menu.CreateRoom(WarOfThree().game, "", {});
        Wait();
        Enter(anna);
    }
    // As Mika has left it.
    static void SaveWarOfThree(const QString& reached = "2026-12-30",
                               const std::vector<QString>& evenings = {}) {
        {
            PortInstallations ports;
            ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
            ports.Install(Peers::Reached, [reached] { return HowFar::Read(reached); });
            WarOfThree war;
            war.nation("Germany").town("Kiel", 0, 3).town("Essen", 1, 3).nation("Norway").town("Oslo", 3, 3);
            for (const char* name : {"Germany", "Norway"}) {
                war.player(name).IsComputer = true;
                war.player(name).IncomeModifier = 30;
            }
            war.player("Norway").Faction = "Finland";
            war.game.evenings = evenings;
            war.game.SaveAsSaveFile("Evening");
        }
        Peers::IsRealtimeMultiplayer.install([] { return RoomClient::Instance->isInGame(); });
        Peers::Reached.install([] { return BattleCalls::Instance->reached(); });
    }
    void HostAgain(const QFileInfo& save) {
        On<MultiplayerGamesMenu>().GoOnWithFriends(FileNote::Read(save.filePath())->war);
        Host::RunFor(1);
        Wait();
    }
    // All go home. On the next evening Mika looks at the rooms again.
    void GoHome(Hall::Guest& guest) {
        Shell::LeaveBattle();
        Host::RunFor(1);
        guest.Say("leave", {});
        hall->now += 301'000;
        Wait();
        OpenMenu();
    }
    // What a room tells of a war that Anna and Mika have played.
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
