#include "realtime/game_transfer.h"

#include "base/log.h"
#include "battle/saving.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/persistence/sent_object.h"
#include "core/world/map.h"
#include "host/before_next_scene.h"
#include "host/clock.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/last_room.h"
#include "realtime/shared_war.h"

static constexpr float kAskAgain = 15;  // seconds without a slice until this device asks for the game again

// The first menu creates what lives as long as the program.
static const auto kBegin = Scenes::onChanged.Add([](Scene, Scene to) {
    if (to != Scene::MainMenu || GameTransfer::Instance) return;
    if (!RoomClient::Instance) Scenes::Program().Add<RoomClient>();
    Scenes::Program().Add<BattleCalls>();
    Scenes::Program().Add<GameTransfer>();
});

static bool IsInBattle() {
    return Scenes::Active() == Scene::Game;
}

static std::shared_ptr<GameData> GameOf(const QByteArray& blob) {
    return Utils::ConvertByteArrayToObject(blob).to<std::shared_ptr<GameData>>();
}

// How many seconds the player waits for the room's game. The room's master waits less, and then goes on with
// his own game before the other members give up. All wait longer if a member who is away may bring the game.
static float Patience() {
    const RoomClient& rooms = *RoomClient::Instance;
    const bool mayComeBack = rooms.room()->awaitsSomebody();
    if (!rooms.isMaster()) return GameTransfer::SYNC_EXPIRE_TIME + (mayComeBack ? 20 : 0);
    return mayComeBack ? 45 : 5;
}

void GameTransfer::OnCreate() {
    Instance = this;
    RoomClient& rooms = *RoomClient::Instance;
    BattleCalls& calls = *BattleCalls::Instance;
    rooms.onMessage += [this](const RoomClient::Message& message) {
        if (message.kind == GameSlice::kKind && message.isMasters) Hear(message);
    };
    calls.onVoidOrder += [this] { TellInBattleToo(Translate("info-order is void")); };
    calls.onVoid += [this] { AskForMastersGame(); };
    rooms.onGame += [this](bool isCurrent) {
        if (!isCurrent && phase_ == Phase::None && IsInBattle()) WaitForMastersGame();
    };
    rooms.onJoined += [this, &rooms] {
        if (IsInBattle()) return;
        const bool isRunning = rooms.room()->isRunning;
        if (isRunning && GoOnWhereLeft()) return;
        BattleCalls::Instance->Begin({}, {});
        GoTo(isRunning ? Phase::Awaited : Phase::None);
    };
    // The battle opens on the devices that have its game. The others wait until the master sends it.
    rooms.onScene += [this, &rooms](const QString&) {
        const bool isHere = rooms.isMaster() || (phase_ == Phase::Here && !IsInBattle());
        isHere ? OpenBattle() : AskForMastersGame();
    };
    const auto isLobby = [&rooms] { return !IsInBattle() && !rooms.room()->isRunning; };
    rooms.onRoomChanged += [this, isLobby] {
        if (isLobby() && phase_ == Phase::Awaited) ForgetRoom();  // nobody has the battle any more
    };
    rooms.onMasterChanged += [this, isLobby](int) {
        sender_.Stop();
        if (isLobby()) return ForgetRoom();  // the former master has lost the line while he sent the start
        if (isAwaiting()) AskForMastersGame();
    };
    rooms.onLeft += [this](const QString&) {
        toldAgain_.clear();
        ForgetRoom();
    };
    rooms.onDisconnected += [this, &rooms](LineEnd) {
        const bool comesBack = isWaitingInMenu();
        ForgetRoom();
        if (comesBack && rooms.Rejoin(RoomClient::Return::ByItself))
            Dialogs::ShowMessage(Translate("info-multiplayer reconnecting"), 2);
    };
}

void GameTransfer::OnFrame() {
    if (phase_ != Phase::None && !RoomClient::Instance->room()) return ForgetRoom();
    // A member who has come while a game was on its way gets the next one.
    const BattleCalls& calls = *BattleCalls::Instance;
    const bool canSend = calls.state() == BattleCalls::State::InStep && !sender_.isSending();
    if (canSend && std::exchange(isWanted_, false) && RoomClient::Instance->isMaster()) {
        PutOnRecord();
        sender_.SendRunningGame(calls.game(), calls.ahead());
    }
    if (isAwaiting() && Clock::RealTime() >= std::max(asked_, lastNews_) + kAskAgain) {
        asked_ = Clock::RealTime();
        RoomClient::Instance->Play(calls.game());  // a lost line may have swallowed the question, or the game
    }
    const bool isWaiting = isLeftBehind() || (isWaitingInMenu() && !RoomClient::Instance->isMaster());
    if (!isWaiting || Clock::RealTime() < lastNews_ + Patience()) return;
    if (phase_ == Phase::Coming)
        Log::Warning("[MapSync] Transfer " + incoming_->slices.id() + " expired / incomplete.");
    GiveUpWaiting();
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

void GameTransfer::WaitForMastersGame() {
    BattleCalls::Instance->Abandon();
    GoTo(Phase::Awaited);
}

void GameTransfer::AskForMastersGame() {
    const RoomClient::Room* room = RoomClient::Instance->room();
    if (!room || !room->isRunning) return GoTo(Phase::None);
    WaitForMastersGame();
    RoomClient::Instance->Play(BattleCalls::Instance->game());
}

void GameTransfer::GiveUpWaiting() {
    if (!IsInBattle()) {
        const bool isRunning = RoomClient::Instance->room()->isRunning;
        ForgetRoom();
        if (isRunning) RoomClient::Instance->LeaveRoom(true);  // the player's seat waits a little longer
        return TellThatNoneCame();
    }
    lastNews_ = Clock::RealTime();  // the player may stay for a while, asked whether to leave without a save
    if (!RoomClient::Instance->isMaster()) return void(StartRoutine(CR_LeaveBattle()));
    PutOnRecord();
    Install(GameOf(Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance()))), false);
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

// The battle tells the text again, because a message ends with its scene.
void GameTransfer::TellInBattleToo(const QString& text) {
    if (!toldAgain_.contains(text)) toldAgain_ << text;
    Dialogs::ShowMessage(text, 4);
}

// Calls made here before the service answers still belong to the battle before: they are held back.
void GameTransfer::OpenForAll() {
    if (!RoomClient::Instance->isMaster()) return;  // another member is the master by now
    BattleCalls::Instance->HoldBack();
    RoomClient::Instance->LoadSceneForAll(Scenes::NameOf(Scene::Game));
}

void GameTransfer::OpenBattle() {
    sender_.Stop();
    if (isAwaiting()) GoTo(Phase::Here);
    const RoomClient::Progress progress{.battle = RoomClient::Instance->room()->battle, .heard = 0};
    BattleCalls::Instance->Begin(progress, {});
    RoomClient::Instance->Play(progress);
    Scenes::Load(Scene::Game);  // whichever scene the master has named
}

void GameTransfer::Open() {
    if (phase_ == Phase::Here) GoTo(Phase::None);
    for (const QString& text : std::exchange(toldAgain_, {})) Dialogs::ShowMessage(text, Dialogs::kUntilRead);
    if (std::exchange(goesBack_, false)) TellWhoWentBack();
}

void GameTransfer::TellWhoWentBack() {
    const RoomClient::Room* room = RoomClient::Instance->room();
    if (!room || room->me == room->master || !room->members.contains(room->master)) return;
    Dialogs::ShowMessage(Translate("info-host went back")
                             .replace("{1}", QString::number(GameData::Instance().map->turnCount))
                             .replace("{0}", Markup::Escape(room->members.at(room->master).name)),
                         Dialogs::kUntilRead);
}

void GameTransfer::ForgetRoom() {
    hasToldFailure_ = isWanted_ = false;
    if (phase_ == Phase::Here && Scenes::IsLoading()) return;  // the battle opens all the same
    if (phase_ != Phase::None) {
        Scenes::BeforeNext({});
        BattleCalls::Instance->Abandon();
    }
    GoTo(Phase::None);
}

// Sending

void GameTransfer::StartGame(std::shared_ptr<GameData> game) {
    if (sender_.isSending() || !RoomClient::Instance->isMaster()) return;
    GoTo(Phase::Starting);
    sender_.SendStart(std::move(game), [this](const QByteArray& sent) {
        if (sent.isEmpty()) return GoTo(Phase::None);
        Install(GameOf(sent), true);
        GoTo(Phase::Here);
        OpenForAll();
    });
}

// Receiving

void GameTransfer::Hear(const RoomClient::Message& message) {
    try {
        const QByteArray& content = message.content;
        const auto values = Utils::ReadMessage(content, content.size()).to<Peers::Arguments>();
        HearSlice(Peers::Read<GameSlice>(values), message.member);
    } catch (const std::exception& error) {
        if (std::exchange(hasToldFailure_, true)) return;  // slices come by the thousand
        Dialogs::ShowMessage("Map sync error: " + ReasonOf(error), 2);
    }
}

// Keeps the slice only if this device lacks that game.
void GameTransfer::HearSlice(const GameSlice& slice, int from) {
    if (!slice.IsSound()) throw StoredDataError("a slice that doesn't fit");
    lastNews_ = Clock::RealTime();
    const bool isForHere = slice.isStart
                               ? !IsInBattle()
                               : isAwaiting() && slice.game.battle == RoomClient::Instance->room()->battle;
    if (!isForHere) return;
    // The first slice of a new game replaces an older one that was still coming.
    if (phase_ != Phase::Coming || incoming_->slices.id() != slice.id) {
        GoTo(Phase::Coming);
        incoming_.emplace(Incoming{slice, from});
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
        Install(GameOf(blob), game.first.isStart);
    } catch (const std::exception&) {
        IsInBattle() ? GiveUpWaiting() : RoomClient::Instance->LeaveRoom();  // the others play on
        throw;
    }
    Log::Info(
        QString("[MapSync] Received and applied %1 bytes (ID %2).").arg(blob.size()).arg(game.first.id));
    if (game.first.isStart) return GoTo(Phase::Here);  // it opens when the master says so
    BattleCalls::Instance->Begin(game.first.game, {game.from, game.first.ahead});
    Enter();
    RoomClient::Instance->Play(game.first.game);
}

void GameTransfer::Enter() {
    GoTo(Phase::Here);
    Scenes::Load(Scene::Game);
}

// Opens the save with which the player left the battle. The service has heard how far that save has come
// (RoomClient::findOpenGame), and tells the calls that it lacks once the battle stands. If the service can't,
// the save stays closed: it would undo what friends have played who have gone home.
bool GameTransfer::GoOnWhereLeft() {
    const RoomClient::Room& room = *RoomClient::Instance->room();
    const auto left = LastRoom::FindGame(room.name);
    const auto read = [&] { Install(Utils::ReadGame(left->save.filePath()), false); };
    if (left && room.isGameCurrent && Log::Guard("GameTransfer::GoOnWhereLeft", read)) {
        BattleCalls::Instance->GoOn(left->calls);
        Enter();
        return true;
    }
    if (left) RoomClient::Instance->Play({});
    const bool isOver = left && left->calls.game.battle != room.battle;
    left_ = isOver ? FileNote::Read(left->save.filePath()) : std::nullopt;
    const auto last = LastRoom::Find();
    if (!last || last->name != room.name) return false;
    const bool wasHeard = !last->game || last->game->calls.unheard.empty();
    if (!wasHeard || BattleCalls::Instance->ahead() > 0) TellInBattleToo(Translate("info-order is void"));
    LastRoom::KeepGame({});
    return false;
}

void GameTransfer::Install(const std::shared_ptr<GameData>& game, bool isStart) {
    if (!game) throw StoredDataError("no game");
    if (const char* fault = game->Fault()) throw StoredDataError(QString("a game with ") + fault);
    const GameData& present = GameData::Instance();
    const RoomClient::Room& room = *RoomClient::Instance->room();
    const bool isNext = IsInBattle() && BattleCalls::Instance->game().battle != room.battle;
    const bool isSameWar = FileNote::Of(*game).IsOfSameWar(FileNote::Of(present));
    goesBack_ = isNext && isSameWar && game->map->turnCount <= present.map->turnCount;
    isAnother_ = isNext && !goesBack_;
    goesBack_ |= isAnother_ && SharedWar::LosesOrdersIn(*game);
    const auto left = std::exchange(left_, {});
    if (!isStart && left && left->IsOfSameWar(FileNote::Of(*game)))
        goesBack_ = game->map->turnCount <= left->turn;
    // In the sent game, `leftAs` names a save of the sender.
    if (isSameWar && !isStart && !isNext) game->leftAs = present.leftAs;
    const bool isNew = isStart && !game->map->HasBegun();
    Scenes::BeforeNext([game, opening = isNew ? Opening::New : Opening::Resumed] {
        GameData::Instance().SetData(std::move(*game), opening);
    });
}
