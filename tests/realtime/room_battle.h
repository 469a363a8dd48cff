// Mika sits at this device ("he" in its tests), Anna speaks to the rooms in memory ("she"), and a small war
// goes on between them.
#pragma once

#include "base/random.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/world/map.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/hall.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_game.h"
#include "support/host.h"
#include "support/world.h"

// Gives a game of the caller's own: what World has set up in GameData::Instance() is written to
// bytes and read back, so later changes to the instance, or its reset, don't reach the copy.
inline std::shared_ptr<GameData> SmallWar() {
    World world(12, 12);
    world.nation("Finland").nation("Sweden").nation("Norway");
    // First all nations go to people, then the third, Norway, to the computer.
    for (const auto& player : GameData::Instance().listOfPlayers) player->IsComputer = false;
    GameData::Instance().listOfPlayers[2]->IsComputer = true;
    const auto blob = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    return Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
}

// Joins a real RoomClient and GameTransfer to a Hall in memory. Anna's words go straight into the
// hall's rooms, while Mika's pass through his client, so a test lets time run before it looks at
// the result.
struct TransferTest : HostTest {
    TransferTest() : hall(std::make_unique<Hall>()) {
        rooms = &Scenes::Program().Add<RoomClient>();
        Scenes::Program().Add<BattleCalls>();
        transfer = &Scenes::Program().Add<GameTransfer>();
        hall->rooms.Enter(anna);
        hall->LogIn("Mika");
        rooms->Connect("EU");
        transfer->onLoading += [this](bool isOn) { isLoading = isOn; };
        Host::RunFor(0.1);
    }
    // The program's parts go while the hall still lives, since members are destroyed only after
    // this body.
    ~TransferTest() override { Host::Reset(); }
    void Say(const char* what, const QJsonObject& wish) { hall->rooms.Hear(anna, Wish(what, wish)); }
    // Two bytes stand before the content, zeros here and 0xFF in SendCall. The zeros need the
    // constructor with size and fill, because a literal would end at its first zero.
    void SendBytes(const QByteArray& bytes) { hall->rooms.HearBytes(anna, QByteArray(2, 0) + bytes); }
    void SendCall(const QByteArray& call) { hall->rooms.HearBytes(anna, "\xFF\xFF" + call); }
    // One byte for the length of the kind, then the kind, then the content: "RPC_EndTurn" starts
    // with 11. A kind must therefore be shorter than 256 bytes.
    static QByteArray Called(const QByteArray& kind, const QByteArray& content) {
        return char(kind.size()) + kind + content;
    }
    static QByteArray Called(const auto& call) {
        return Called(call.kName, Utils::ConvertObjectToByteArray(Peers::ValuesOf(call)));
    }
    void Pay(int32_t amount) {  // to Finland, by Anna
        SendCall(Called(Calls::AddMoney{"Finland", amount}));
    }

    // Anna opens the battle, as the master of a room that Mika has entered.
    void OpenRoom(bool hasBattle = true) {
        // The battle is set before Mika joins, so he finds it under way when he enters.
        Say("create", {{"room", "Anna1"}, {"most", 3}});
        Say("set", {{"keep", 300}});
        if (hasBattle) Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        rooms->JoinRoom("Anna1");
        Host::RunFor(0.1);
    }
    void Send(const QByteArray& game, bool isStart = false) {
        GameSlice slice(game);
        slice.isStart = isStart;
        // TakeBytes fills the slice for its present index, so it has to be called again after each
        // step.
        for (; slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(game);
            SendSlice(slice);
        }
    }
    // Takes a copy, so that kept slices stay as they were cut and can be sent again in another
    // battle. Mika must be in a room, for its battle number is written in here.
    void SendSlice(GameSlice slice) {
        slice.game.battle = rooms->room()->battle;
        SendBytes(Called(GameSlice::kKind, Utils::ObjectToBlob(Peers::ValuesOf(slice))));
    }

    // Mika is the master, Anna plays Sweden.
    void HostARoom() {
        rooms->CreateRoom({.name = "Mika7", .most = 3, .inside = {{"Frst", "Sweden"}}});
        // The room must have reached the hall before Anna asks to join it.
        Host::RunFor(0.1);
        Say("join", {{"room", "Mika7"}});
        Say("set", {{"me", QJsonObject{{"Nm", "Sweden"}}}});
        rooms->SetMyProperties({{"Nm", "Finland"}});
        Host::RunFor(0.1);
    }
    void Start(const std::shared_ptr<GameData>& game) {
        transfer->StartGame(game);
        Host::RunFor(2);
        // Anna answers for battle 1, so this suits the first game of a room.
        Say("play", {{"battle", 1}, {"heard", 0}});
    }

    std::unique_ptr<Hall> hall;
    Neighbour anna{"Anna"};
    RoomClient* rooms;
    GameTransfer* transfer;
    bool isLoading = false;
};

// Mika has entered Anna's room, whose war reaches him in several slices: the bytes that a master has sent.
struct LateTransferTest : TransferTest {
    LateTransferTest() {
        const auto game = SmallWar();
        game->map->WeatherSeed = 7;
        // The random text keeps the game long even if it is packed: 20'000 bytes give 40'000 hex
        // digits for each of the three nations, which makes several slices.
        for (const auto& player : game->listOfPlayers) {
            player->MoneyAmount = 100;
            player->UserId = Hall::IdOf("Mika");
            player->ScenarioDescription = QString::fromLatin1(SecureBytes(20'000).toHex());
        }
        // Comes after the ids are set and before the game is written, so that the bytes hold the
        // leaders.
        RoomGame::RememberLeaders(*game);
        const QByteArray blob = Utils::ConvertObjectToByteArray(game);
        for (GameSlice slice(blob); slice.index < slice.count; ++slice.index) {
            slice.TakeBytes(blob);
            slices.push_back(slice);
        }
        // Mika's device must not have the war already when the slices arrive; they have been cut
        // by now.
        GameData::Instance().ResetData();
        OpenRoom();
    }
    void SendGame() {
        for (const GameSlice& slice : slices) SendSlice(slice);
        Host::RunFor(1);
    }
    // Mika sits down at another device in the middle of his turn, when this one has lost its line.
    void PlayElsewhere() {
        // A second guest of the same name has Mika's id, so he takes the same seat. Finland had
        // 100, which lets a test tell the 1000 paid here.
        Hall::Guest other(*hall, "Mika");
        other.Say("join", {{"room", "Anna1"}});
        other.Say("play", {{"battle", 1}, {"heard", 0}});
        hall->rooms.HearBytes(other, "\xFF\xFF" + Called(Calls::AddMoney{"Finland", 1000}));
    }
    void ComeBack() {
        Host::RunFor(0.1);
        MultiplayerManager::Instance->Reconnect();
        // A failed assertion leaves only this method; the test that called it goes on.
        ASSERT_TRUE(Host::RunUntil([this] { return rooms->room(); }));
        Host::RunFor(0.1);
    }
    void OpenAnotherBattle() {
        Say("set", {{"room", QJsonObject{{"Scene", "Game"}}}});
        Host::RunFor(0.1);
    }
    // Looked up at each call, because a loaded game may bring other players. Don't keep the
    // reference across a load.
    static Player& finland() { return *GameData::Instance().listOfPlayers[0]; }

    std::vector<GameSlice> slices;
};
