#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/saving.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/display_utils.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/persistence/unit_numbers.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "online/records/room_properties.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/room_game.h"

namespace {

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

void TellThatNoneCame() {
    Dialogs::ShowMessage(LocalizationManager::Translate("error-game did not come"), Dialogs::kUntilRead);
}

bool IsInBattle() {
    return Scenes::Active() == Scene::Game;
}

bool IsBattleRunning(const RoomClient::Room* room) {
    return room && room->properties.contains(RoomProperties::SCENE);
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
    rooms.onJoined += [this, &rooms] {
        if (!IsInBattle()) GoTo(IsBattleRunning(rooms.room()) ? Phase::Awaited : Phase::None);
        if (!rooms.isMaster()) return;
        for (const auto& [number, member] : rooms.room()->members) {  // back before him, they know less
            if (member.isHere && number != rooms.room()->me) newcomers_.insert(number);
        }
    };
    // The battle opens where its game is. Others wait for theirs.
    rooms.onScene += [this, &rooms](const QString& scene) {
        const bool isStart = phase_ == Phase::Here && !IsInBattle();
        if (rooms.isMaster() && IsInBattle()) GoTo(Phase::Starting);
        if (rooms.isMaster() || isStart) return void(Scenes::Load(scene));
        GoTo(Phase::Awaited);
        missed_.Forget();
    };
    rooms.onMasterChanged += [this](int before) {
        sending_.Stop();
        GiveUp();
        onNewMaster(before);  // he sends his, if anybody needs it
    };
    rooms.onLeft += [this](const QString&) {
        hasEnteredAnew_ = false;
        Forget();
    };
    rooms.onDisconnected += [this](const QString&) {
        const bool wasWaiting = IsWaitingInMenu();
        Forget();
        if (!wasWaiting || !RoomClient::Instance->Rejoin()) return;
        Dialogs::ShowMessage(LocalizationManager::Translate("info-multiplayer reconnecting"), 2);
    };
}

void GameTransfer::OnFrame() {
    const bool isExpired = Clock::RealTime() >= since_ + SYNC_EXPIRE_TIME;
    if (phase_ == Phase::Coming && isExpired)
        Log::Warning("[MapSync] Transfer " + incoming_->slices.id() + " expired / incomplete.");
    if ((phase_ == Phase::Coming || hasRoomMovedOn()) && isExpired) Miss();
    const RoomClient& rooms = *RoomClient::Instance;
    const bool waits = IsWaitingInMenu() && rooms.room() && !rooms.isMaster();
    if (waits && Clock::RealTime() >= since_ + kSilence) StopWaiting();
}

// Phases

void GameTransfer::GoTo(Phase phase) {
    const auto isLoading = [](Phase one) { return one != Phase::None && one != Phase::Awaited; };
    const bool wasLoading = isLoading(phase_);
    phase_ = phase;
    since_ = Clock::RealTime();
    if (phase == Phase::Starting) installed_.battle = GameSlice::NewId();
    if (phase != Phase::Coming) incoming_.reset();
    if (!IsInBattle() && isLoading(phase) != wasLoading) onLoading(!wasLoading);
}

bool GameTransfer::hasRoomMovedOn() const {
    if (!IsInBattle()) return false;
    return phase_ == Phase::Awaited || (phase_ == Phase::Coming && incoming_->isAnother);
}

void GameTransfer::GiveUp() {
    if (phase_ != Phase::Awaited && phase_ != Phase::Coming) return;
    const RoomClient::Room* room = RoomClient::Instance->room();
    const bool wasComing = phase_ == Phase::Coming;
    if (room && hasRoomMovedOn()) {  // each has played on for himself
        for (const auto& [number, member] : room->members) newcomers_.insert(number);
    }
    GoTo(!IsInBattle() && IsBattleRunning(room) ? Phase::Awaited : Phase::None);
    if (!wasComing) return;
    for (const auto& call : missed_.TakeHeldBack(heldFrom_, room ? room->me : 0)) onCall(call);
}

// The game won't come to this device, though others have it.
void GameTransfer::Miss() {
    const bool isLeftBehind = hasRoomMovedOn();
    GiveUp();
    if (isLeftBehind) StartRoutine(CR_LeaveBattle());
}

Routine GameTransfer::CR_LeaveBattle() {
    Shell::LeaveBattle();
    co_await Until([] { return Scenes::Active() == Scene::MainMenu; });
    TellThatNoneCame();
}

void GameTransfer::Forget() {
    RoomClient::Instance->isApart |= missed_.isUnderway() || hasRoomMovedOn();
    if (isHolding()) RoomClient::Instance->heard = heldFrom_;  // what was kept is lost
    missed_.Forget();
    newcomers_.clear();
    hasToldFailure_ = false;
    if (phase_ == Phase::Here) {
        if (Scenes::Active() != Scene::MainMenu) return;  // its battle opens all the same
        Scenes::BeforeNext({});                           // a start that nobody has finished
    }
    GoTo(Phase::None);
}

// Waiting in the menu

bool GameTransfer::IsWaitingInMenu() const {
    return phase_ != Phase::None && phase_ != Phase::Starting && !IsInBattle() && !Scenes::IsLoading();
}

// The master sends the game to whoever enters. Who has waited in vain enters once more, then he gives it up.
void GameTransfer::StopWaiting() {
    RoomClient& rooms = *RoomClient::Instance;
    since_ = Clock::RealTime();
    const bool isRunning = IsBattleRunning(rooms.room());
    if (isRunning && !std::exchange(hasEnteredAnew_, true)) return EnterAnew();
    onLoading(false);
    GiveUp();
    if (isRunning) rooms.LeaveRoom(true);  // his seat waits a little longer
    TellThatNoneCame();
}

void GameTransfer::EnterAnew() {
    RoomClient::Instance->Disconnect();
    Forget();
    RoomClient::Instance->Rejoin();
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (!sending_.IsRunning() && RoomClient::Instance->isMaster())
        sending_ = StartRoutine(CR_StartGame(game));
}

Routine GameTransfer::CR_StartGame(std::shared_ptr<GameData> game) {
    RoomClient& rooms = *RoomClient::Instance;
    GoTo(Phase::Starting);
    rooms.SetOpen(false);
    rooms.SetWaiting(kSeatWaits);
    const std::vector<Player*> unclaimed = RoomGame::GiveChosenNations(*game, *rooms.room());
    newcomers_.clear();  // whoever comes now lacks a part
    co_await NextFrame();
    const QByteArray blob = Utils::ConvertObjectToByteArray(game);
    for (Player* nation : unclaimed) nation->IsComputer = false;  // if this fails, others may want it
    bool isSent = false;
    co_await CR_SendChunks(blob, rooms.heard, true, isSent);
    if (!isSent) {
        rooms.SetOpen(true);
        rooms.SetWaiting(0);
        GoTo(Phase::None);
        const char* const why = rooms.room() ? "error-unexpected" : "error-realtime connexion";
        Dialogs::ShowMessage(LocalizationManager::Translate(why), 2);
        co_return;
    }
    // Every device begins with the same bytes.
    Install({.battle = installed_.battle, .isStart = true}, blob);
    rooms.LoadSceneForAll(Scenes::NameOf(Scene::Game));
}

void GameTransfer::SendRunningGame() {
    if (!RoomClient::Instance->isMaster()) return;
    GiveUp();         // another's
    sending_.Stop();  // what was under way is old by now
    if (phase_ == Phase::Starting) {
        RoomClient::Instance->HearWaitingBytes();  // orders in the battle before, which nobody follows
        GoTo(Phase::None);
    }
    PutOnRecord();
    NumberUnits(GameData::Instance());  // as whoever receives the game will do
    const QByteArray blob = Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()));
    RoomClient::Instance->isApart = false;  // it is everybody's
    sending_ = StartRoutine(CR_SendRunningGame(blob, RoomClient::Instance->heard));
}

Routine GameTransfer::CR_SendRunningGame(QByteArray blob, uint32_t applied) {
    const auto served = RoomClient::Instance->room()->members;
    bool isSent = false;
    co_await CR_SendChunks(blob, applied, false, isSent);
    if (isSent) std::erase_if(newcomers_, [&](int one) { return served.contains(one); });
}

Routine GameTransfer::CR_SendChunks(QByteArray blob, uint32_t applied, bool isStart, bool& isSent) {
    RoomClient& rooms = *RoomClient::Instance;
    GameSlice slice(blob);
    slice.applied = int32_t(applied);
    slice.isStart = isStart;
    slice.battle = installed_.battle;
    Log::Info(QString("[MapSync] Sending %1 bytes in %2 chunks (ID %3).")
                  .arg(slice.total)
                  .arg(slice.count)
                  .arg(slice.id));
    if (blob.size() > GameSlice::kMostBytes) {
        Log::Error("The game is too large to be sent");
        co_return;
    }
    for (; slice.index < slice.count; ++slice.index) {
        // The first of a running game doesn't wait: what is told after it isn't in the game.
        const auto mustWait = [&] {
            return (slice.index > 0 || isStart) && rooms.bytesToWrite() > kQueue * GameSlice::CHUNK_SIZE;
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
        slice.TakeBytes(blob);
        if (!rooms.Send(RoomClient::kOthers, GameSlice::kKind, Utils::ObjectToBlob(Peers::ValuesOf(slice)))) {
            Log::Error("Connection lost while sending chunks");
            co_return;
        }
        const int64_t done = int64_t(slice.index) * GameSlice::CHUNK_SIZE + int64_t(slice.bytes.size());
        ShowProgress("txt-sending data", done, slice.total);
        co_await NextFrame();
    }
    isSent = rooms.room();
}

void GameTransfer::SendCall(int to, const QByteArray& kind, const QByteArray& content) {
    if (hasRoomMovedOn()) {
        RoomClient::Instance->isApart = true;
        return;
    }
    const bool isSent = RoomClient::Instance->Send(to, kind, content);
    if (to != RoomClient::kAll) return;
    RoomClient::Instance->isApart |= !isSent;
    if (isSent)
        missed_.NoteOwn({.sender = RoomClient::Instance->room()->me, .kind = kind, .content = content});
}

// Receiving

void GameTransfer::Hear(const RoomClient::Message& message) {
    if (message.kind != GameSlice::kKind) return HearCall(message);
    const RoomClient::Room* room = RoomClient::Instance->room();
    if (!room || message.sender != room->master || message.sender == room->me) return;
    try {
        HearSlice(message);
    } catch (const std::exception& error) {
        if (std::exchange(hasToldFailure_, true)) return;  // slices come by the thousand
        Dialogs::ShowMessage("Map sync error: " + ReasonOf(error), 2);
    }
}

void GameTransfer::HearCall(const RoomClient::Message& call) {
    const RoomClient::Room* room = RoomClient::Instance->room();
    const bool isOwn = room && call.sender == room->me;
    missed_.Hear(call, isOwn, isHolding());
    if (!isOwn && !isHolding() && phase_ != Phase::Starting) onCall(call);
}

void GameTransfer::HearSlice(const RoomClient::Message& message) {
    const auto slice = Peers::Read<GameSlice>(Utils::BlobToObject(message.content).to<Peers::Arguments>());
    if (!slice.IsSound()) throw StoredDataError("a slice that doesn't fit");
    if (phase_ != Phase::Coming || incoming_->slices.id() != slice.id) BeginToReceive(slice, message);
    since_ = Clock::RealTime();
    SlicedGame& slices = incoming_->slices;
    slices.Add(slice);
    ShowProgress("txt-receiving data", slices.received(), slices.total());
    if (slices.isWhole()) Finish();
}

// The first slice that comes begins it. An older game is overtaken.
void GameTransfer::BeginToReceive(const GameSlice& slice, const RoomClient::Message& message) {
    const bool isAnother = hasRoomMovedOn() || (IsInBattle() && slice.battle != installed_.battle);
    if (!isHolding()) heldFrom_ = message.number;
    GoTo(Phase::Coming);
    incoming_.emplace(Incoming{{.heard = {message.sender, message.number, uint32_t(slice.applied)},
                                .battle = slice.battle,
                                .isStart = slice.isStart,
                                .isAnother = isAnother},
                               SlicedGame(slice)});
}

void GameTransfer::Finish() {
    const Origin origin = *incoming_;
    const QString id = incoming_->slices.id();
    const QByteArray blob = incoming_->slices.game();
    try {
        Install(origin, blob);
    } catch (const std::exception&) {
        Miss();
        if (!IsInBattle()) RoomClient::Instance->LeaveRoom();  // the others go on
        throw;
    }
    newcomers_.clear();
    RoomClient::Instance->TellThatGameIsHere();
    Log::Info(QString("[MapSync] Received and applied %1 bytes (ID %2).").arg(blob.size()).arg(id));
    if (!origin.isStart) Scenes::Load(Scene::Game);  // else when the master says so
}

void GameTransfer::Install(const Origin& origin, const QByteArray& blob) {
    const auto game = Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
    if (!game) throw StoredDataError("no game");
    if (const char* fault = game->Fault()) throw StoredDataError(QString("a game with ") + fault);
    const GameData& present = GameData::Instance();
    const bool isSameWar = FileNote::Of(*game).IsOfSameWar(FileNote::Of(present));
    if (isSameWar && !origin.isStart && !origin.isAnother) {
        game->leftAs = present.leftAs;  // others have a save of their own
        // The sender knows only what he was told. These calls come back into the new scene.
        if (!RoomClient::Instance->isApart && TurnManager::instance) TurnManager::instance->TellOrders();
    }
    RoomClient::Instance->isApart = false;
    installed_ = origin;
    GoTo(Phase::Here);
    const bool isNew = origin.isStart && !game->map->HasBegun();
    Scenes::BeforeNext([game, opening = isNew ? Opening::New : Opening::Resumed] {
        GameData::Instance().SetData(std::move(*game), opening);
    });
}

void GameTransfer::CatchUp() {
    if (phase_ != Phase::Here) return;
    hasEnteredAnew_ = false;
    GoTo(Phase::None);
    if (installed_.heard.sender == 0) return;
    for (const auto& call : missed_.TakeMissing(installed_.heard)) onCall(call);
}
