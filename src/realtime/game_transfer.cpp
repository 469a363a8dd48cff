#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/turn/told_turn.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/room_game.h"

static bool IsInBattle() {
    return Scenes::Active() == Scene::Game;
}

static int Self() {
    const RoomClient::Room* room = RoomClient::Instance->room();
    return room ? room->me : 0;
}

void GameTransfer::OnCreate() {
    Instance = this;
    RoomClient& rooms = *RoomClient::Instance;
    rooms.onMessage += [this](const RoomClient::Message& message) { Hear(message); };
    rooms.onReturn += [this](uint32_t& heard) { heard = known_.heard(); };
    rooms.onJoined += [this, &rooms] {
        if (IsInBattle()) return Return();
        known_.Enter(*rooms.room());
        GoTo(RoomGame::IsRunning(*rooms.room()) ? Phase::Awaited : Phase::None);
    };
    rooms.onMemberWent += [this](const RoomClient::Member& member) { known_.Lose(member.number); };
    // The battle opens where its game is. Others wait for theirs.
    rooms.onScene += [this, &rooms](const QString& scene) {
        known_.BeginBattle();
        const bool isStart = phase_ == Phase::Here && !IsInBattle();
        if (rooms.isMaster() && IsInBattle()) GoTo(Phase::Starting);
        if (rooms.isMaster() || isStart) return void(Scenes::Load(scene));
        GoTo(Phase::Awaited);
    };
    // What he has told while his game was coming counts as his. The next one sends his own, if anybody needs
    // it.
    rooms.onMasterGoes += [this] {
        sender_.Stop();
        GiveUp();
    };
    rooms.onLeft += [this](const QString&) { Forget(); };
    rooms.onDisconnected += [this](const QString&) { Forget(); };
}

void GameTransfer::OnFrame() {
    const bool isExpired = Clock::RealTime() >= lastNews_ + SYNC_EXPIRE_TIME;
    if (phase_ == Phase::Coming && isExpired)
        Log::Warning("[MapSync] Transfer " + incoming_->slices.id() + " expired / incomplete.");
    if ((phase_ == Phase::Coming || hasRoomMovedOn()) && isExpired) Miss();
}

// Phases

void GameTransfer::GoTo(Phase phase) {
    const auto isLoading = [](Phase one) { return one != Phase::None && one != Phase::Awaited; };
    const bool wasLoading = isLoading(phase_);
    phase_ = phase;
    lastNews_ = Clock::RealTime();
    if (phase == Phase::Starting) installed_.battle = GameSlice::NewId();
    if (phase != Phase::Coming) incoming_.reset();
    if (!IsInBattle() && isLoading(phase) != wasLoading) onLoading(!wasLoading);
}

bool GameTransfer::hasRoomMovedOn() const {
    if (!IsInBattle()) return false;
    return isOutdated() || phase_ == Phase::Awaited || (phase_ == Phase::Coming && incoming_->isAnother);
}

bool GameTransfer::isOutdated() const {
    const RoomClient& rooms = *RoomClient::Instance;
    return known_.isApart && rooms.room() && rooms.room()->hasPlayedElsewhere && !rooms.isMaster();
}

void GameTransfer::GiveUp() {
    if (phase_ != Phase::Awaited && phase_ != Phase::Coming) return;
    const RoomClient::Room* room = RoomClient::Instance->room();
    const bool wasComing = phase_ == Phase::Coming;
    if (hasRoomMovedOn()) known_.ShareWithNobody();  // each has played on for himself
    GoTo(!IsInBattle() && room && RoomGame::IsRunning(*room) ? Phase::Awaited : Phase::None);
    if (!wasComing) return;
    for (const auto& call : known_.TakeKept(Self())) onCall(call);
}

// The game won't come to this device, though others have it.
void GameTransfer::Miss() {
    const bool isLeftBehind = hasRoomMovedOn();
    lastNews_ = Clock::RealTime();  // he may stay for a while, asked whether to leave without a save
    GiveUp();
    if (isLeftBehind) StartRoutine(CR_LeaveBattle());
}

Routine GameTransfer::CR_LeaveBattle() {
    Shell::LeaveBattle();
    co_await Until([] { return Scenes::Active() == Scene::MainMenu; });
    TellThatNoneCame();
}

void GameTransfer::TellThatNoneCame() {
    Dialogs::ShowMessage(LocalizationManager::Translate("error-game did not come"), Dialogs::kUntilRead);
}

void GameTransfer::Forget() {
    known_.isApart |= hasRoomMovedOn();
    known_.ShareWithNobody();
    hasToldFailure_ = false;
    if (phase_ == Phase::Here) {
        if (Scenes::Active() != Scene::MainMenu) return;  // its battle opens all the same
        Scenes::BeforeNext({});                           // a start that nobody has finished
    }
    GoTo(Phase::None);
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (sender_.isSending() || !RoomClient::Instance->isMaster()) return;
    GoTo(Phase::Starting);
    known_.ShareWithAll(*RoomClient::Instance->room());  // whoever comes now lacks a part
    sender_.SendStart(std::move(game), {installed_.battle, known_.heard()}, [this](const QByteArray& sent) {
        if (sent.isEmpty()) return GoTo(Phase::None);
        Install({.battle = installed_.battle, .isStart = true}, sent);
        RoomClient::Instance->LoadSceneForAll(Scenes::NameOf(Scene::Game));
    });
}

void GameTransfer::SendRunningGame() {
    if (!RoomClient::Instance->isMaster()) return;
    CatchUp();  // what was kept for this game is part of it
    GiveUp();   // another's
    if (phase_ == Phase::Starting) {
        RoomClient::Instance->HearWaitingBytes();  // orders in the battle before, which nobody follows
        GoTo(Phase::None);
    }
    sender_.SendRunningGame({installed_.battle, known_.heard()},
                            [this] { known_.ShareWithAll(*RoomClient::Instance->room()); });
    known_.isApart = false;  // it is everybody's
}

bool GameTransfer::isAnybodyWaiting() const {
    const RoomClient::Room* room = RoomClient::Instance->room();
    return room && !known_.isSharedWithAll(*room);
}

void GameTransfer::SendCall(int to, const QByteArray& kind, const QByteArray& content, bool isOrder) {
    if (hasRoomMovedOn()) {
        known_.isApart = true;
        return;
    }
    RoomClient::Instance->Send(to, kind, content);
    if (to == RoomClient::kAll) known_.NoteTold({.kind = kind, .content = content, .isOrder = isOrder});
}

// For the others it comes late, that is all.
void GameTransfer::Return() {
    RoomClient& rooms = *RoomClient::Instance;
    lastNews_ = Clock::RealTime();  // the master will send his game
    if (known_.isOlderThan(*rooms.room()) && !rooms.isMaster()) GoTo(Phase::Awaited);
    for (const auto& [kind, content, isOrder] : known_.ListUnheard(*rooms.room()))
        rooms.Send(RoomClient::kAll, kind, content);
    onReturned();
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
    const bool isOwn = call.sender == Self();
    known_.Hear(call, isOwn, isHolding());
    if (!isOwn && !isHolding() && phase_ != Phase::Starting) onCall(call);
}

void GameTransfer::HearSlice(const RoomClient::Message& message) {
    const auto slice = Peers::Read<GameSlice>(Utils::BlobToObject(message.content).to<Peers::Arguments>());
    if (!slice.IsSound()) throw StoredDataError("a slice that doesn't fit");
    // It was on its way when he entered, and nobody tells him what it lacks. The next is for him.
    if (uint32_t(slice.applied) < RoomClient::Instance->room()->number) return;
    if (phase_ != Phase::Coming || incoming_->slices.id() != slice.id) BeginToReceive(slice, message);
    lastNews_ = Clock::RealTime();
    SlicedGame& slices = incoming_->slices;
    slices.Add(slice);
    ShowTransfer("txt-receiving data", slices.received(), slices.total());
    if (slices.isWhole()) Finish();
}

// The first slice that comes begins it. An older game is overtaken.
void GameTransfer::BeginToReceive(const GameSlice& slice, const RoomClient::Message& message) {
    const bool isAnother = IsInBattle() && (phase_ == Phase::Awaited || slice.battle != installed_.battle);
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
    known_.ShareWithAll(*RoomClient::Instance->room());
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
        if (!known_.isApart) TellOrders();
    }
    known_.isApart = false;
    installed_ = origin;
    GoTo(Phase::Here);
    const bool isNew = origin.isStart && !game->map->HasBegun();
    Scenes::BeforeNext([game, opening = isNew ? Opening::New : Opening::Resumed] {
        GameData::Instance().SetData(std::move(*game), opening);
    });
}

void GameTransfer::CatchUp() {
    if (phase_ != Phase::Here) return;
    GoTo(Phase::None);
    if (installed_.heard.sender == 0) return;
    for (const auto& call : known_.CatchUp(installed_.heard, Self())) onCall(call);
}
