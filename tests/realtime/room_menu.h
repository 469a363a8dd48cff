// The screen of the rooms for battles in real time: Mika hosts one there, or enters Anna's.
#pragma once

#include "base/random.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "realtime/online_menu.h"

// Starts each test on the screen of the rooms. Mika works through the menu and its buttons, while
// a guest speaks to the hall directly; Wait lets the words of both arrive.
class RoomMenuTest : public OnlineMenuTest {
  protected:
    RoomMenuTest() {
        On<MultiplayerGamesMenu>().ShowRealtimeMultiplayerMenu();
        Wait();
    }
    // Finland and the Soviet Union for people, Sweden for the computer.
    void HostKarelia(const QString& password = {}) {
        World world(4, 4);
        world.nation("Finland").nation("Soviet Union").nation("Sweden");
        world.game.map->ScenarioName = "Karelia";
        world.game.listOfPlayers[0]->IsPlayingFirst = true;
        world.game.listOfPlayers[2]->IsComputer = true;
        // The text carries markup, so a test can see how the screen treats it.
        menu.CreateRoom(world.game, "<b>Short</b>", password);
        Wait();
        ASSERT_TRUE(client.room());
    }
    RealtimePlayerSlot& Row(const QString& name) {
        for (RealtimePlayerSlot& row : On<RealtimeMultiplayerMenu>().players) {
            if (row.objectName() == name) return row;
        }
        // A reference can't be empty, so a missing row ends the test with its name.
        throw std::runtime_error("no row " + name.toStdString());
    }
    // The guest follows Mika into the room he is in, so he must have one already.
    QString Enter(Hall::Guest& guest) {
        guest.Say("join", {{"room", client.room()->name}});
        guest.Say("set", {{"me", QJsonObject{{"Nm", ""}, {"Rdy", false}}}});  // as her program does
        Wait();
        return client.room()->name;
    }

    // The guest hosts a room, with `inside` for the war that she goes on with.
    void HostRoom(Hall::Guest& guest, const char* room, const QJsonObject& inside = {},
                  const char* reached = "0") {
        guest.Say("create", {{"room", room}, {"most", 3}, {"inside", inside}});
        // How far her save reaches is told as her own property, whereas `inside` belongs to the
        // room.
        guest.Say("set", {{"me", QJsonObject{{"Rdy", false}, {"Rchd", reached}}}});
        Wait();
    }

    // Both have a nation and are ready.
    void ChooseNations(Hall::Guest& guest) {
        // Nation first, then ready, with time between them for the choice to come back. The rows
        // need the nations of HostKarelia.
        Row("Finland").playAs_button.Click();
        Wait();
        Row("Finland").ready_toggle.Click();
        guest.Say("set", {{"me", QJsonObject{{"Nm", "Soviet Union"}, {"Rdy", true}}}});
        Wait();
    }
    void StartBattle() {
        menu.start_button.Click();
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
    }
    // Gives the room's name.
    QString StartKarelia(Hall::Guest& guest) {
        // The order is fixed: the guest needs the room, and the start needs two members who have
        // chosen and are ready.
        HostKarelia();
        const QString room = Enter(guest);
        ChooseNations(guest);
        StartBattle();
        return room;
    }
    // Anna's room, which starts: nobody may enter, but seats wait.
    void EnterStartingRoom(Hall::Guest& anna) {
        anna.Say("create", {{"room", "Anna1"}});
        Wait();
        client.JoinRoom("Anna1");
        Wait();
        // Mika has to be in before the room closes. No time passes after this, so the callers
        // decide when he hears of it.
        anna.Say("set", {{"open", false}, {"keep", 300}});
    }
    void EnterBattle(Hall::Guest& anna) {
        EnterStartingRoom(anna);
        // The game goes out before the room's scene changes, so that it is there when the battle
        // opens.
        Send(anna, "1", true);
        anna.Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Host::RunFor(1);
        ASSERT_EQ(Scenes::Active(), Scene::Game);
    }
    // Seed and turn are fixed, so a test can recognise the war. The text is random in each call:
    // 9000 bytes give 18'000 hex digits for a nation, enough for the two slices that Send demands.
    static QByteArray War() {
        World world(4, 4);
        world.nation("Finland").nation("Soviet Union");
        world.game.map->WeatherSeed = 7;
        world.game.map->turnCount = 5;
        for (size_t i = 0; i < 2; ++i) {
            world.game.listOfPlayers[i]->UserId = Hall::IdOf(i == 0 ? "Anna" : "Mika");
            world.game.listOfPlayers[i]->ScenarioDescription = QString::fromLatin1(SecureBytes(9000).toHex());
        }
        return Utils::ConvertObjectToByteArray(Boxed::borrow(world.game));
    }
    void Send(Hall::Guest& host, const QString& id, bool isStart, bool isWhole = true) {
        const QByteArray game = War();
        GameSlice slice(game);
        slice.id = id;
        slice.isStart = isStart;
        ASSERT_GE(slice.count, 2);
        // If not whole, only the slice with index 0 goes out and the transfer stays unfinished.
        for (; slice.index < (isWhole ? slice.count : 1); ++slice.index) {
            slice.TakeBytes(game);
            Send(host, slice);
        }
        Wait();
    }
    void Send(Hall::Guest& host, GameSlice slice) {
        // Written into the copy at the moment of sending; Mika must be in a room.
        slice.game.battle = client.room()->battle;
        const QByteArray kind = GameSlice::kKind;
        hall->rooms.HearBytes(
            host, QByteArray(2, 0) + char(kind.size()) + kind + Utils::ObjectToBlob(Peers::ValuesOf(slice)));
    }

    // Both are bound before the constructor's body runs, so the base class must have made the menu
    // and the client by then.
    RealtimeMultiplayerMenu& menu = On<RealtimeMultiplayerMenu>();
    RoomClient& client = *RoomClient::Instance;
};
