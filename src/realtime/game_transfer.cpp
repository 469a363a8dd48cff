#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/stored_class.h"
#include "core/persistence/unit_numbers.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/controls/reason.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "online/records/room_properties.h"
#include "ports/dialogs.h"
#include "realtime/multiplayer_manager.h"

// What travels. The game is one blob, cut into slices of the same size but the last.
struct GameTransfer::Slice {
    static constexpr int kEvent = 99;
    QString id;
    int32_t index = 0, count = 0, total = 0;
    std::vector<uint8_t> bytes;
    int32_t applied = 0;
    bool isStart = false;
    auto values() { return std::tie(id, index, count, total, bytes, applied, isStart); }
};

static const StorableType kBytes(&ValueTypeOf<std::vector<uint8_t>>);

namespace {

constexpr char kKind[] = "event 99";
constexpr int32_t kMostBytes = 64 << 20;
constexpr int kQueue = 9;        // slices that may wait for the network
constexpr float kPatience = 10;  // seconds that it may take one
constexpr int kSeatWaits = 300;  // seconds, for a member who has lost the line
constexpr float kSilence = 20;   // seconds without a word of the battle that one waits for

// One message at a time.
void ShowProgress(const char* text, int64_t done, int64_t total) {
    static double next = 0;
    if (Clock::RealTime() < next && next <= Clock::RealTimeIn(1)) return;
    next = Clock::RealTimeIn(1);
    Dialogs::ShowMessage(
        LocalizationManager::Translate(text) + '\n' + Utils::FormatReceivedTotal(done, total, true), 1);
}

int32_t SlicesOf(int64_t bytes) {
    return int32_t((bytes + GameTransfer::CHUNK_SIZE - 1) / GameTransfer::CHUNK_SIZE);
}

// Each member's account gets the nation that he has chosen. Nobody's nations are played by the computer;
// it gives these.
std::vector<Player*> GiveNations(GameData& game, const RoomClient::Room& room) {
    std::vector<Player*> unclaimed;
    for (const std::shared_ptr<Player>& nation : game.listOfPlayers) {
        nation->IsPlayingFirst = nation->Name == room.properties[RoomProperties::FIRST].toString();
        nation->LocalPassword = {};
        nation->UserId.reset();
        const bool wasPersons = !nation->IsComputer;
        nation->IsComputer = true;
        for (const auto& [number, member] : room.members) {
            if (!wasPersons || member.properties[RoomProperties::NAME].toString() != nation->Name.text())
                continue;
            nation->UserId = member.id;
            nation->IsComputer = false;
            break;
        }
        if (wasPersons && nation->IsComputer) unclaimed.push_back(nation.get());
    }
    return unclaimed;
}

}  // namespace

// The first menu brings both.
static const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    if (to != Scene::MainMenu || GameTransfer::Instance) return;
    if (!RoomClient::Instance) Scenes::Program().Add<RoomClient>();
    Scenes::Program().Add<GameTransfer>();
});

void GameTransfer::OnCreate() {
    Instance = this;
    RoomClient& rooms = *RoomClient::Instance;
    rooms.onMessage += [this](const RoomClient::Message& message) { Hear(message); };
    rooms.onMemberCame += [this](const RoomClient::Member& member) { newcomers_.insert(member.number); };
    rooms.onMemberWent += [this](const RoomClient::Member& member) { newcomers_.erase(member.number); };
    // The battle opens where its game has come. Others wait for theirs.
    rooms.onScene += [this, &rooms](const QString& scene) {
        if (rooms.isMaster() || hasGame()) return void(Scenes::Load(scene));
        isReplaced_ = Scenes::Active() == Scene::Game;
        missed_.Forget();
    };
    rooms.onMasterChanged += [this] { GiveUp(); };  // the new one sends his, if anybody needs it
    rooms.onLeft += [this](const QString&) {
        hasEnteredAnew_ = false;
        Forget();
    };
    rooms.onDisconnected += [this](const QString&) {
        const bool wasComing = std::exchange(isBattleComing_, false);
        Forget();
        if (!wasComing || !RoomClient::Instance->Rejoin()) return;
        Dialogs::ShowMessage(LocalizationManager::Translate("info-multiplayer reconnecting"), 2);
    };
}

void GameTransfer::OnFrame() {
    if (!incoming_.empty() && Clock::RealTime() >= incoming_.begin()->second.until) {
        Log::Warning("[MapSync] Transfer " + incoming_.begin()->first + " expired / incomplete.");
        GiveUp();
    }
    WaitForBattle();
}

void GameTransfer::Forget() {
    isUnheard_ |= missed_.isUnderway();
    isReplaced_ = false;
    if (isHolding() && Scenes::Active() != Scene::Game) onLoading(false);
    incoming_.clear();
    missed_.Forget();
    newcomers_.clear();
    lastNumber_ = 0;
    hasToldFailure_ = false;
    if (isInstalling_ && Scenes::Active() == Scene::MainMenu) {  // a start that nobody has finished
        isInstalling_ = false;
        Scenes::BeforeNext({});
    }
}

// Waiting in the menu

bool GameTransfer::IsBattleComing() const {
    const RoomClient::Room* room = RoomClient::Instance->room();
    return room && Scenes::Active() != Scene::Game && !Scenes::IsLoading() &&
           (isHolding() || room->properties.contains(RoomProperties::SCENE));
}

// The master sends the game to whoever enters. Who has waited in vain enters once more, then he gives it up.
void GameTransfer::WaitForBattle() {
    RoomClient& rooms = *RoomClient::Instance;
    isBattleComing_ = IsBattleComing();
    if (!isBattleComing_ || rooms.isMaster()) heardAt_ = Clock::RealTime();
    if (Clock::RealTime() < heardAt_ + kSilence) return;
    heardAt_ = Clock::RealTime();
    const bool isRunning = rooms.room()->properties.contains(RoomProperties::SCENE);
    if (isRunning && !std::exchange(hasEnteredAnew_, true)) return EnterAnew();
    onLoading(false);
    if (isRunning) rooms.LeaveRoom(true);  // his seat waits a little longer
    Dialogs::ShowMessage(LocalizationManager::Translate("error-game did not come"), Dialogs::kUntilRead);
}

void GameTransfer::EnterAnew() {
    RoomClient::Instance->Disconnect();
    Forget();
    RoomClient::Instance->Rejoin();
}

void GameTransfer::GiveUp() {
    isReplaced_ = false;
    if (incoming_.empty()) return;
    const uint32_t begun = incoming_.begin()->second.begun;
    incoming_.clear();
    onLoading(false);
    const RoomClient::Room* room = RoomClient::Instance->room();
    missed_.GoOnWithout(begun, room ? room->me : 0);
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (!sending_.IsRunning() && RoomClient::Instance->isMaster())
        sending_ = StartRoutine(CR_StartGame(game));
}

Routine GameTransfer::CR_StartGame(std::shared_ptr<GameData> game) {
    RoomClient& rooms = *RoomClient::Instance;
    onLoading(true);
    rooms.SetOpen(false);
    rooms.SetWaiting(kSeatWaits);
    const std::vector<Player*> unclaimed = GiveNations(*game, *rooms.room());
    newcomers_.clear();  // whoever comes now lacks a part
    co_await NextFrame();
    const QByteArray blob = Utils::ConvertObjectToByteArray(game);
    for (Player* nation : unclaimed) nation->IsComputer = false;  // if this fails, others may want it
    bool isSent = false;
    co_await CR_SendChunks(blob, lastNumber_, true, isSent);
    if (!isSent) {
        rooms.SetOpen(true);
        rooms.SetWaiting(0);
        onLoading(false);
        const char* const why = rooms.room() ? "error-unexpected" : "error-realtime connexion";
        Dialogs::ShowMessage(LocalizationManager::Translate(why), 2);
        co_return;
    }
    // Every device begins with the same bytes.
    Install({.isStart = true}, blob);
    rooms.LoadSceneForAll(Scenes::NameOf(Scene::Game));
}

void GameTransfer::SendRunningGame() {
    sending_.Stop();                    // what was under way is old by now
    NumberUnits(GameData::Instance());  // as whoever receives the game will do
    const QByteArray blob = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    sending_ = StartRoutine(CR_SendRunningGame(blob, lastNumber_));
}

Routine GameTransfer::CR_SendRunningGame(QByteArray blob, uint32_t applied) {
    const std::set<int> served = newcomers_;
    bool isSent = false;
    co_await CR_SendChunks(blob, applied, false, isSent);
    if (isSent) std::erase_if(newcomers_, [&](int one) { return served.contains(one); });
}

Routine GameTransfer::CR_SendChunks(QByteArray blob, uint32_t applied, bool isStart, bool& isSent) {
    RoomClient& rooms = *RoomClient::Instance;
    Slice slice{.id = QString::fromLatin1(QUuid::createUuid().toRfc4122().toHex()),
                .count = SlicesOf(blob.size()),
                .total = int32_t(blob.size()),
                .applied = int32_t(applied),
                .isStart = isStart};
    Log::Info(QString("[MapSync] Sending %1 bytes in %2 chunks (ID %3).")
                  .arg(slice.total)
                  .arg(slice.count)
                  .arg(slice.id));
    if (slice.total > kMostBytes) {
        Log::Error("The game is too large to be sent");
        co_return;
    }
    for (; slice.index < slice.count; ++slice.index) {
        // The first of a running game doesn't wait: what is told after it isn't in the game.
        const auto mustWait = [&] {
            return (slice.index > 0 || isStart) && rooms.bytesToWrite() > kQueue * CHUNK_SIZE;
        };
        for (float waited = 0; mustWait(); waited += 0.1f) {
            if (!rooms.room()) {
                Log::Error("Connection lost while sending chunks");
                co_return;
            }
            if (waited > kPatience) {
                Log::Error("Timeout while sending chunks");
                co_return;
            }
            co_await RealSeconds(0.1f);
        }
        const QByteArray part = blob.mid(qsizetype(slice.index) * CHUNK_SIZE, CHUNK_SIZE);
        slice.bytes.assign(part.begin(), part.end());
        if (!rooms.Send(RoomClient::kOthers, kKind, Utils::ObjectToBlob(Peers::ValuesOf(slice)))) {
            Log::Error("Connection lost while sending chunks");
            co_return;
        }
        ShowProgress("txt-sending data", int64_t(slice.index) * CHUNK_SIZE + part.size(), slice.total);
        co_await NextFrame();
    }
    isSent = true;
}

// Receiving

void GameTransfer::NoteOwnCall(const QByteArray& kind, const QByteArray& content, bool isSent) {
    const RoomClient::Room* room = RoomClient::Instance->room();
    isSent &= room != nullptr;
    isUnheard_ |= !isSent;
    if (isSent) missed_.NoteOwn({.sender = room->me, .kind = kind, .content = content});
}

void GameTransfer::Hear(const RoomClient::Message& message) {
    lastNumber_ = message.number;
    if (message.kind == kKind) {
        const RoomClient::Room* room = RoomClient::Instance->room();
        if (!room || message.sender != room->master || message.sender == room->me) return;
        try {
            Receive(message);
        } catch (const std::exception& error) {
            if (std::exchange(hasToldFailure_, true)) return;  // slices come by the thousand
            Dialogs::ShowMessage("Map sync error: " + ReasonOf(error), 2);
        }
        return;
    }
    const bool isOwn = RoomClient::Instance->room() && message.sender == RoomClient::Instance->room()->me;
    missed_.Hear(message, isOwn, isHolding());
}

void GameTransfer::Receive(const RoomClient::Message& message) {
    const auto slice = Peers::Read<Slice>(Utils::BlobToObject(message.content).to<Peers::Arguments>());
    const QByteArray bytes(reinterpret_cast<const char*>(slice.bytes.data()), qsizetype(slice.bytes.size()));
    const bool isSound =
        slice.total > 0 && slice.total <= kMostBytes && slice.count == SlicesOf(slice.total) &&
        slice.index >= 0 && slice.index < slice.count &&
        bytes.size() == std::min<qsizetype>(CHUNK_SIZE, slice.total - qsizetype(slice.index) * CHUNK_SIZE);
    if (!isSound) throw StoredDataError("a slice that doesn't fit");
    Incoming& transfer = TransferOf(slice, message);
    heardAt_ = Clock::RealTime();
    if (transfer.isStart) transfer.until = Clock::RealTimeIn(SYNC_EXPIRE_TIME);
    if (slice.total != transfer.total) throw StoredDataError("a slice of another game");
    QByteArray& place = transfer.slices[size_t(slice.index)];
    transfer.received += bytes.size() - place.size();
    place = bytes;
    ShowProgress("txt-receiving data", transfer.received, transfer.total);
    if (transfer.received >= transfer.total) Finish(slice.id);
}

// The first slice that comes begins it.
GameTransfer::Incoming& GameTransfer::TransferOf(const Slice& slice, const RoomClient::Message& message) {
    const auto known = incoming_.find(slice.id);
    if (known != incoming_.end()) return known->second;
    incoming_.clear();  // an older one is overtaken
    Incoming& begun = incoming_[slice.id];
    begun = {.total = slice.total,
             .begun = message.number,
             .applied = uint32_t(slice.applied),
             .sender = message.sender,
             .isStart = slice.isStart,
             .until = Clock::RealTimeIn(SYNC_EXPIRE_TIME)};
    begun.slices.resize(size_t(slice.count));
    onLoading(true);
    return begun;
}

void GameTransfer::Finish(const QString& id) {
    const Incoming whole = std::move(incoming_.extract(id).mapped());
    QByteArray blob;
    blob.reserve(whole.total);
    for (const QByteArray& part : whole.slices) blob += part;
    try {
        Install(whole, blob);
    } catch (const std::exception&) {
        isReplaced_ = false;
        onLoading(false);
        if (Scenes::Active() != Scene::Game) RoomClient::Instance->LeaveRoom();  // the others go on
        throw;
    }
    newcomers_.clear();
    Log::Info(QString("[MapSync] Received and applied %1 bytes (ID %2).").arg(blob.size()).arg(id));
    if (!whole.isStart) Scenes::Load(Scene::Game);  // else when the master says so
}

void GameTransfer::Install(const Incoming& transfer, const QByteArray& blob) {
    const auto game = Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
    if (!game) throw StoredDataError("no game");
    if (const char* fault = game->Fault()) throw StoredDataError(QString("a game with ") + fault);
    isInstalling_ = true;
    installed_ = {transfer.sender, transfer.begun, transfer.applied};
    if (!transfer.isStart) {
        const Map* const here = GameData::Instance().map.get();
        const bool isSameWar = here && here->WeatherSeed == game->map->WeatherSeed &&
                               here->ScenarioName == game->map->ScenarioName;
        if (isSameWar) game->leftAs = GameData::Instance().leftAs;  // else its save would be written over
        // The sender knows only what he was told. These calls come back into the new scene.
        if (!isUnheard_ && TurnManager::instance) TurnManager::instance->TellOrders();
    }
    isUnheard_ = isReplaced_ = false;
    const bool isNew = transfer.isStart && !game->map->HasBegun();
    Scenes::BeforeNext([game, opening = isNew ? Opening::New : Opening::Resumed] {
        GameData::Instance().SetData(std::move(*game), opening);
    });
}

void GameTransfer::CatchUp() {
    hasEnteredAnew_ = false;
    if (std::exchange(isInstalling_, false) && installed_.sender != 0) missed_.CatchUp(installed_);
}
