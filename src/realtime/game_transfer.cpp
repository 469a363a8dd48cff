#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/saving.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/persistence/sent_object.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/last_room.h"
#include "realtime/room_game.h"

static constexpr float kAskAgain = 15;  // seconds without a word of the game that he waits for
// Who leads the room goes on with his own then, before the others give up.
static constexpr float kMastersPatience = 45;

// The first menu brings what outlives it.
static const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    if (to != Scene::MainMenu || GameTransfer::Instance) return;
    if (!RoomClient::Instance) Scenes::Program().Add<RoomClient>();
    Scenes::Program().Add<GameTransfer>();
});

static bool IsInBattle() {
    return Scenes::Active() == Scene::Game;
}

void GameTransfer::OnCreate() {
    Instance = this;
    RoomClient& rooms = *RoomClient::Instance;
    rooms.onMessage += [this](const RoomClient::Message& message) { Hear(message); };
    rooms.onReturn += [this](RoomClient::Progress& game) { game = game_; };
    rooms.onGame += [this](bool isCurrent) { HearOfGame(isCurrent); };
    rooms.onJoined += [this, &rooms] {
        if (IsInBattle()) return;  // it hears what it has missed
        game_ = {};
        const auto last = LastRoom::Find();  // he may have left its battle without the line
        if (last && last->name == rooms.room()->name) DropFrom(unheard_.begin());
        unheard_.clear();
        GoTo(RoomGame::IsRunning(*rooms.room()) ? Phase::Awaited : Phase::None);
    };
    // The battle opens where its game is. Others wait for the master's.
    rooms.onScene += [this, &rooms](const QString& scene) {
        const bool isHere = rooms.isMaster() || (phase_ == Phase::Here && !IsInBattle());
        isHere ? OpenScene(scene) : Ask();
    };
    rooms.onMasterChanged += [this, &rooms](int before) {
        sender_.Stop();
        if (isAwaiting()) return Ask();
        if (before == rooms.room()->me) isUpToDate_ ? FollowMaster() : rooms.Play(game_);
    };
    rooms.onLeft += [this](const QString&) {
        unheard_.clear();
        Forget();
    };
    rooms.onDisconnected += [this, &rooms](const QString&) {
        const bool comesBack = isWaitingInMenu();
        Forget();
        if (comesBack && rooms.Rejoin(RoomClient::Return::ByItself))
            Dialogs::ShowMessage(Translate("info-multiplayer reconnecting"), 2);
    };
}

void GameTransfer::OnFrame() {
    if (phase_ != Phase::None && !RoomClient::Instance->room()) return Forget();
    // Whoever has come in the middle of one gets the next.
    const bool canSend = isUpToDate_ && !isVoid_ && phase_ == Phase::None && !sender_.isSending();
    if (canSend && std::exchange(isWanted_, false) && RoomClient::Instance->isMaster()) {
        PutOnRecord();
        sender_.SendRunningGame(game_, int(unheard_.size()));
    }
    if (isAwaiting() && Clock::RealTime() >= std::max(asked_, lastNews_) + kAskAgain) {
        asked_ = Clock::RealTime();
        RoomClient::Instance->Play(game_);  // a line has swallowed the question, or the game
    }
    const bool isWaiting = isLeftBehind() || (isWaitingInMenu() && !RoomClient::Instance->isMaster());
    const float patience = RoomClient::Instance->isMaster() ? kMastersPatience : SYNC_EXPIRE_TIME;
    if (!isWaiting || Clock::RealTime() < lastNews_ + patience) return;
    if (phase_ == Phase::Coming)
        Log::Warning("[MapSync] Transfer " + incoming_->slices.id() + " expired / incomplete.");
    Miss();
}

// Phases

void GameTransfer::GoTo(Phase phase) {
    const auto isLoading = [](Phase one) { return one != Phase::None && one != Phase::Awaited; };
    const bool wasLoading = isLoading(phase_);
    phase_ = phase;
    lastNews_ = Clock::RealTime();
    if (phase != Phase::Coming) incoming_.reset();
    if (!IsInBattle() && isLoading(phase) != wasLoading) onLoading(!wasLoading);
}

bool GameTransfer::isWaitingInMenu() const {
    return phase_ != Phase::None && phase_ != Phase::Starting && !IsInBattle() && !Scenes::IsLoading();
}

bool GameTransfer::isLeftBehind() const {
    const bool isAboutToGo = phase_ == Phase::Here && Scenes::IsLoading();
    return IsInBattle() && (isAwaiting() || isAboutToGo);
}

void GameTransfer::Lack() {
    DropFrom(unheard_.begin());
    game_.heard.reset();
    isVoid_ = isUpToDate_ = false;
    GoTo(Phase::Awaited);
}

void GameTransfer::Ask() {
    const RoomClient::Room* room = RoomClient::Instance->room();
    if (!room || !RoomGame::IsRunning(*room)) return GoTo(Phase::None);
    Lack();
    RoomClient::Instance->Play(game_);
}

void GameTransfer::Miss() {
    if (!IsInBattle()) {
        const bool isRunning = RoomGame::IsRunning(*RoomClient::Instance->room());
        Forget();
        if (isRunning) RoomClient::Instance->LeaveRoom(true);  // his seat waits a little longer
        return TellThatNoneCame();
    }
    lastNews_ = Clock::RealTime();  // he may stay for a while, asked whether to leave without a save
    if (!RoomClient::Instance->isMaster()) return void(StartRoutine(CR_LeaveBattle()));
    // Nobody who is here has it: his own is the next that the room plays.
    PutOnRecord();
    Install(Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())), false);
    OpenForAll();
}

Routine GameTransfer::CR_LeaveBattle() {
    Shell::LeaveBattle();
    co_await Until([] { return Scenes::Active() == Scene::MainMenu; });
    TellThatNoneCame();
}

void GameTransfer::TellThatNoneCame() {
    Dialogs::ShowMessage(Translate("error-game did not come"), Dialogs::kUntilRead);
}

// Once more in the battle that the master's game opens: a message ends with its scene.
void GameTransfer::TellThatItIsVoid() {
    tellsAgain_ = true;
    Dialogs::ShowMessage(Translate("info-order is void"), 4);
}

// What is told until the service answers is of the battle before.
void GameTransfer::OpenForAll() {
    if (!RoomClient::Instance->isMaster()) return;  // no longer: he goes on with the room's
    isUpToDate_ = false;
    RoomClient::Instance->LoadSceneForAll(Scenes::NameOf(Scene::Game));
}

void GameTransfer::OpenScene(const QString& scene) {
    sender_.Stop();
    if (isAwaiting()) GoTo(Phase::Here);
    BeginWith({.battle = RoomClient::Instance->room()->battle, .heard = 0}, {});
    Scenes::Load(scene);
}

void GameTransfer::BeginWith(const RoomClient::Progress& game, const Peer& from) {
    game_ = game;
    from_ = from;
    isVoid_ = isUpToDate_ = false;
    unheard_.clear();
    RoomClient::Instance->Play(game_);
}

void GameTransfer::Open() {
    if (phase_ == Phase::Here) GoTo(Phase::None);
    if (std::exchange(tellsAgain_, false))
        Dialogs::ShowMessage(Translate("info-order is void"), Dialogs::kUntilRead);
}

void GameTransfer::Forget() {
    hasToldFailure_ = isUpToDate_ = isWanted_ = false;
    if (phase_ == Phase::Here && Scenes::IsLoading()) return;  // its battle opens all the same
    if (phase_ != Phase::None) {
        Scenes::BeforeNext({});
        game_.heard.reset();
    }
    GoTo(Phase::None);
}

// The answer to an earlier question doesn't count once he waits for the master's.
void GameTransfer::HearOfGame(bool isCurrent) {
    if (phase_ != Phase::None || !IsInBattle() || isUpToDate_) return;
    if (!isCurrent) return Lack();
    isUpToDate_ = true;
    FollowMaster();
    for (Own& own : unheard_) {
        own.isTold = true;
        RoomClient::Instance->Send(RoomClient::kAll, own.kind, own.content);
    }
}

// What this device has decided as the master is void when it hasn't come through before another leads.
void GameTransfer::FollowMaster() {
    if (!RoomClient::Instance->isMaster()) DropFrom(std::ranges::find(unheard_, false, &Own::isOrder));
    AskWhenHeard();
}

// One of these is void, and with it all that has followed.
void GameTransfer::DropFrom(std::deque<Own>::iterator first) {
    if (first == unheard_.end()) return;
    if (std::any_of(first, unheard_.end(), std::mem_fn(&Own::isOrder))) TellThatItIsVoid();
    unheard_.erase(first, unheard_.end());
    isVoid_ = true;
}

// What came before still counts.
void GameTransfer::AskWhenHeard() {
    if (isVoid_ && isUpToDate_ && unheard_.empty()) Ask();
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (sender_.isSending() || !RoomClient::Instance->isMaster()) return;
    GoTo(Phase::Starting);
    sender_.SendStart(std::move(game), [this](const QByteArray& sent) {
        if (sent.isEmpty()) return GoTo(Phase::None);
        Install(sent, true);
        GoTo(Phase::Here);
        OpenForAll();
    });
}

void GameTransfer::SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder) {
    if (isVoid_ || isLeftBehind()) return isOrder ? TellThatItIsVoid() : void();
    if (to == RoomClient::kAll) unheard_.push_back({kind, content, isOrder, isUpToDate_});
    if (isUpToDate_) FollowMaster();  // a computer's turn may go on here that it has begun as the master
    if (isVoid_ || isLeftBehind()) return;
    if (isUpToDate_ || to != RoomClient::kAll) RoomClient::Instance->Send(to, kind, content);
}

// Receiving

void GameTransfer::Hear(const RoomClient::Message& message) {
    if (message.kind != GameSlice::kKind) return HearCall(message);
    if (!message.isMasters) return;
    try {
        HearSlice(message);
    } catch (const std::exception& error) {
        if (std::exchange(hasToldFailure_, true)) return;  // slices come by the thousand
        Dialogs::ShowMessage("Map sync error: " + ReasonOf(error), 2);
    }
}

void GameTransfer::HearCall(const RoomClient::Message& call) {
    if (isLeftBehind()) return;
    if (call.number == 0) return isVoid_ ? void() : onCall(call);  // no part of the war
    if (call.number <= game_.heard.value_or(0)) return;            // it was told twice
    game_.heard = call.number;
    if (call.isOwn && !unheard_.empty() && unheard_.front().isTold) {
        unheard_.pop_front();
        return AskWhenHeard();
    }
    if (call.sender == from_.member && from_.ahead > 0) return void(--from_.ahead);
    // He has played on at another device, or another has led the room since: they know nothing of this.
    const RoomClient::Room* room = RoomClient::Instance->room();  // lost as the scene opened, perhaps
    const bool isHis = room && call.sender == room->me;
    const auto isVoid = [&](const Own& own) { return isHis || (call.isMasters && !own.isOrder); };
    if (!call.isOwn && !isUpToDate_) DropFrom(std::ranges::find_if(unheard_, isVoid));
    if (!isVoid_) onCall(call);
}

// Whoever has the game leaves it to those who lack it.
void GameTransfer::HearSlice(const RoomClient::Message& message) {
    const QByteArray& content = message.content;
    const auto slice =
        Peers::Read<GameSlice>(Utils::ReadMessage(content, content.size()).to<Peers::Arguments>());
    if (!slice.IsSound()) throw StoredDataError("a slice that doesn't fit");
    lastNews_ = Clock::RealTime();
    const bool isForHere =
        slice.isStart ? !IsInBattle() : isAwaiting() && slice.battle == RoomClient::Instance->room()->battle;
    if (!isForHere) return;
    // The first slice that comes begins it. An older game is overtaken.
    if (phase_ != Phase::Coming || incoming_->slices.id() != slice.id) {
        GoTo(Phase::Coming);
        incoming_.emplace(Incoming{slice, message.sender});
    }
    SlicedGame& slices = incoming_->slices;
    slices.Add(slice);
    ShowTransfer("txt-receiving data", slices.received(), slices.total());
    if (slices.isWhole()) Finish();
}

void GameTransfer::Finish() {
    const Incoming game = *incoming_;
    const QByteArray blob = game.slices.game();
    try {
        Install(blob, game.first.isStart);
    } catch (const std::exception&) {
        IsInBattle() ? Miss() : RoomClient::Instance->LeaveRoom();  // the others go on
        throw;
    }
    Log::Info(
        QString("[MapSync] Received and applied %1 bytes (ID %2).").arg(blob.size()).arg(game.first.id));
    if (game.first.isStart) return GoTo(Phase::Here);  // it opens when the master says so
    BeginWith({game.first.battle, uint32_t(game.first.heard)}, {game.from, game.first.ahead});
    GoTo(Phase::Here);
    Scenes::Load(Scene::Game);
}

void GameTransfer::Install(const QByteArray& blob, bool isStart) {
    const auto game = Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
    if (!game) throw StoredDataError("no game");
    if (const char* fault = game->Fault()) throw StoredDataError(QString("a game with ") + fault);
    const GameData& present = GameData::Instance();
    isAnother_ = IsInBattle() && game_.battle != RoomClient::Instance->room()->battle;
    const bool isSameWar = FileNote::Of(*game).IsOfSameWar(FileNote::Of(present));
    if (isSameWar && !isStart && !isAnother_)
        game->leftAs = present.leftAs;  // others have a save of their own
    const bool isNew = isStart && !game->map->HasBegun();
    Scenes::BeforeNext([game, opening = isNew ? Opening::New : Opening::Resumed] {
        GameData::Instance().SetData(std::move(*game), opening);
    });
}
