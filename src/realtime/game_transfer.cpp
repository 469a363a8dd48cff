#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/saving.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/room_game.h"

static bool IsInBattle() {
    return Scenes::Active() == Scene::Game;
}

void GameTransfer::OnCreate() {
    Instance = this;
    RoomClient& rooms = *RoomClient::Instance;
    rooms.onMessage += [this](const RoomClient::Message& message) { Hear(message); };
    rooms.onReturn += [this](RoomClient::Progress& game) { game = game_; };
    rooms.onJoined += [this, &rooms] {
        if (IsInBattle()) return Return();
        game_ = {};
        GoTo(RoomGame::IsRunning(*rooms.room()) ? Phase::Awaited : Phase::None);
    };
    // The battle opens where its game is. Others wait for the master's.
    rooms.onScene += [this, &rooms](const QString& scene) {
        const bool isHere = rooms.isMaster() || (phase_ == Phase::Here && !IsInBattle());
        isHere ? OpenScene(scene) : Disown();
    };
    rooms.onMemberChanged += [this, &rooms](const RoomClient::Member& member) {
        if (member.number == rooms.room()->me) HearOfGame(member.hasGame);
    };
    rooms.onMasterGoes += [this] {
        sender_.Stop();
        GiveUp();
        lastNews_ = Clock::RealTime();  // the next one will send his
    };
    // What was done here as the master, and hasn't come through, is void now.
    rooms.onMasterChanged += [this, &rooms](int before) {
        if (before == rooms.room()->me && !std::ranges::all_of(unheard_, &Own::isOrder)) Disown();
    };
    rooms.onLeft += [this](const QString&) { Forget(); };
    rooms.onDisconnected += [this](const QString&) { Forget(); };
}

void GameTransfer::OnFrame() {
    const bool isExpired = Clock::RealTime() >= lastNews_ + SYNC_EXPIRE_TIME;
    if (!isExpired || (phase_ != Phase::Coming && !isLeftBehind())) return;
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

bool GameTransfer::isLeftBehind() const {
    const bool isAboutToGo = phase_ == Phase::Here && Scenes::IsLoading();
    return IsInBattle() && (phase_ == Phase::Awaited || phase_ == Phase::Coming || isAboutToGo);
}

void GameTransfer::Lack() {
    game_.heard = kVoid;
    isBehind_ = false;
    unheard_.clear();
    GoTo(Phase::Awaited);
}
void GameTransfer::Disown() {
    Lack();
    RoomClient::Instance->Play(game_);
}

void GameTransfer::GiveUp() {
    if (phase_ != Phase::Coming || isBehind_) return;
    const RoomClient::Room* room = RoomClient::Instance->room();
    GoTo(IsInBattle() || (room && RoomGame::IsRunning(*room)) ? Phase::Awaited : Phase::None);
}

// The game won't come to this device.
void GameTransfer::Miss() {
    GiveUp();
    lastNews_ = Clock::RealTime();  // he may stay for a while, asked whether to leave without a save
    if (!IsInBattle()) return;
    if (!RoomClient::Instance->isMaster()) return void(StartRoutine(CR_LeaveBattle()));
    // Nobody who is here has it: his own is the next that the room plays.
    PutOnRecord();
    Install(Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())), false);
    GoTo(Phase::Here);
    RoomClient::Instance->LoadSceneForAll(Scenes::NameOf(Scene::Game));
}

Routine GameTransfer::CR_LeaveBattle() {
    Shell::LeaveBattle();
    co_await Until([] { return Scenes::Active() == Scene::MainMenu; });
    TellThatNoneCame();
}

void GameTransfer::TellThatNoneCame() {
    Dialogs::ShowMessage(Translate("error-game did not come"), Dialogs::kUntilRead);
}

void GameTransfer::OpenScene(const QString& scene) {
    game_ = {.battle = RoomClient::Instance->room()->battle};
    from_ = {};
    unheard_.clear();
    RoomClient::Instance->Play(game_);
    Scenes::Load(scene);
}

void GameTransfer::Open() {
    if (phase_ == Phase::Here) GoTo(Phase::None);
    CatchUp();
}

// The service has told what the game here had missed, or it can't: the game is too old.
void GameTransfer::HearOfGame(bool isRooms) {
    if (!isRooms && (phase_ == Phase::None || isBehind_)) {
        if (phase_ == Phase::Coming) Scenes::BeforeNext({});
        Lack();
    } else if (isRooms && isBehind_ && phase_ == Phase::Coming) {
        GoTo(Phase::Here);
        Scenes::Load(Scene::Game);
    } else if (isRooms) {
        CatchUp();
    }
}

void GameTransfer::CatchUp() {
    if (!std::exchange(isBehind_, false)) return;
    for (const auto& call : std::exchange(missed_, {})) HearCall(call);
    onReturned();
}

void GameTransfer::Forget() {
    hasToldFailure_ = false;
    if (phase_ == Phase::Here && Scenes::IsLoading()) return;  // its battle opens all the same
    if (phase_ != Phase::None) {
        Scenes::BeforeNext({});
        game_.heard = kVoid;
    }
    isBehind_ = false;
    GoTo(Phase::None);
}

// For the others it comes late, that is all.
void GameTransfer::Return() {
    RoomClient& rooms = *RoomClient::Instance;
    const RoomClient::Room& room = *rooms.room();
    if (!room.members.at(room.me).hasGame) return Lack();
    BeginToCatchUp();
    for (size_t i = size_t(room.taken); i < unheard_.size(); ++i) {
        const Own& own = unheard_[i];
        // He has played on elsewhere, or another has led the room and done the same.
        if (room.hasPlayedElsewhere || (!own.isOrder && room.leader != room.me)) return Disown();
        rooms.Send(RoomClient::kAll, own.kind, own.content);
    }
}

void GameTransfer::BeginToCatchUp() {
    isBehind_ = true;
    missed_.clear();
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (sender_.isSending() || !RoomClient::Instance->isMaster()) return;
    GoTo(Phase::Starting);
    sender_.SendStart(std::move(game), [this](const QByteArray& sent) {
        if (sent.isEmpty()) return GoTo(Phase::None);
        Install(sent, true);
        GoTo(Phase::Here);
        RoomClient::Instance->LoadSceneForAll(Scenes::NameOf(Scene::Game));
    });
}

void GameTransfer::SendRunningGame() {
    if (RoomClient::Instance->isMaster() && phase_ == Phase::None && !isBehind_)
        sender_.SendRunningGame(game_);
}

void GameTransfer::SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder) {
    if (isLeftBehind()) return;
    RoomClient::Instance->Send(to, kind, content);
    if (to == RoomClient::kAll) unheard_.push_back({kind, content, isOrder});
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
    if (isBehind_) return missed_.push_back(call);
    if (isLeftBehind()) return;
    if (!call.isCounted) return onCall(call);
    game_.heard = call.number;
    const auto isBack = [&](const Own& own) { return own.kind == call.kind && own.content == call.content; };
    const RoomClient::Room* room =
        RoomClient::Instance->room();  // none if he has lost it as the scene opened
    const bool isOwn = room && call.sender == room->me;
    if (isOwn && !unheard_.empty() && isBack(unheard_.front())) {
        unheard_.pop_front();
    } else if (call.sender != from_.member || call.number > from_.told) {
        onCall(call);
    }
}

// Whoever has the game leaves it to those who lack it.
void GameTransfer::HearSlice(const RoomClient::Message& message) {
    const auto slice = Peers::Read<GameSlice>(Utils::BlobToObject(message.content).to<Peers::Arguments>());
    if (!slice.IsSound()) throw StoredDataError("a slice that doesn't fit");
    lastNews_ = Clock::RealTime();
    const bool isLacking = phase_ == Phase::Awaited || phase_ == Phase::Coming;
    const bool isForHere =
        slice.isStart ? !IsInBattle() : isLacking && slice.battle == RoomClient::Instance->room()->battle;
    if (!isForHere || isBehind_) return;
    // The first slice that comes begins it. An older game is overtaken.
    if (phase_ != Phase::Coming || incoming_->slices.id() != slice.id) {
        GoTo(Phase::Coming);
        incoming_.emplace(Incoming{slice, {message.sender, message.number}});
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
        Miss();
        if (!IsInBattle()) RoomClient::Instance->LeaveRoom();  // the others go on
        throw;
    }
    Log::Info(
        QString("[MapSync] Received and applied %1 bytes (ID %2).").arg(blob.size()).arg(game.first.id));
    if (game.first.isStart) return GoTo(Phase::Here);  // it opens when the master says so
    game_ = {game.first.battle, uint32_t(game.first.applied)};
    from_ = game.from;
    unheard_.clear();
    BeginToCatchUp();
    RoomClient::Instance->Play(game_);  // its scene opens when the rest has come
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
