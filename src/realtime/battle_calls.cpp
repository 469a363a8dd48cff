#include "realtime/battle_calls.h"

#include "calls/calls.h"
#include "calls/masters_events.h"
#include "host/scenes.h"
#include "ports/peers.h"
#include "realtime/game_slices.h"
#include "realtime/last_room.h"

#include <algorithm>

void BattleCalls::OnCreate() {
    Instance = this;
    Install(Peers::Reached, [this] { return reached(); });
    Install(Peers::NoteSave, [this](const QString& path) { return NoteSaveByTheWay(path); });
    RoomClient& rooms = *RoomClient::Instance;
    rooms.findOpenGame = [this](const QString& room) {
        if (Scenes::Active() == Scene::Game) return game_;
        const auto left = LastRoom::FindGame(room);
        return left ? left->calls.game : RoomClient::Progress();
    };
    rooms.onMessage += [this](const RoomClient::Message& message) {
        if (message.kind != GameSlice::kKind) Hear(message);
    };
    rooms.onGame += [this](bool isCurrent) {
        if (isCurrent) TellKept();
    };
    rooms.onMasterChanged += [this, &rooms](int before) {
        if (before == rooms.room()->me) FollowMaster();
    };
    rooms.onLeft += [this](const QString&) { End(); };
    rooms.onDisconnected += [this](LineEnd) { HoldBack(); };
}

// The open game

void BattleCalls::Begin(const RoomClient::Progress& game, const Origin& from) {
    End();
    game_ = game;
    from_ = from;
    if (const auto* room = RoomClient::Instance->room()) since_ = room->since;
}

void BattleCalls::End() {
    reached_ = reached();
    state_ = State::Behind;
    game_ = {};
    ordered_ = 0;
    from_ = {};
    unheard_.clear();
    events_ = {};
}

void BattleCalls::Abandon() {
    VoidFrom(unheard_.begin());
    reached_ = reached();
    state_ = State::Void;
    game_.heard.reset();
}

// If the player leaves while the master's events are still to come, this device runs them itself after this,
// and saves again. To come back to the room he needs the save from before them: a copy of it is set aside.
void BattleCalls::NoteSave(const QString& path) const {
    if (!Peers::IsRealtimeMultiplayer() || game_.battle == 0) return;
    if (state_ == State::Void || !game_.heard) return LastRoom::KeepGame({});
    const auto& events = Peers::MastersEvents::now();
    const bool isWhole = from_.ahead == 0;  // else the game contains calls that the service has yet to send
    const QFileInfo save = !isWhole           ? QFileInfo()
                           : events.areOver() ? QFileInfo(path)
                                              : LastRoom::SetAside(path);
    LastRoom::KeepGame(
        LastRoom::Game{save, save.lastModified(), {game_, ordered_, unheard_, events.Write()}});
}

std::function<void()> BattleCalls::NoteSaveByTheWay(const QString& path) const {
    const bool isRooms = Peers::IsRealtimeMultiplayer() && game_.battle > 0 && game_.heard;
    if (!isRooms || state_ == State::Void || from_.ahead > 0) return {};
    return [path, calls = Kept{game_, ordered_, unheard_, Peers::MastersEvents::now().Write()}] {
        const QFileInfo save(path);
        LastRoom::KeepGame(LastRoom::Game{save, save.lastModified(), calls});
    };
}

void BattleCalls::GoOn(const Kept& game) {
    Begin(game.game, {});
    ordered_ = game.ordered;
    unheard_ = game.unheard;
    events_ = game.events;
}

void BattleCalls::Open() {
    Peers::MastersEvents::now().Read(std::exchange(events_, {}));
}

static void Count(RoomClient::Progress& game, const QByteArray& kind) {
    const bool endsTurn = kind == Calls::EndTurn::kName;
    game.turns += endsTurn;
    game.orders = endsTurn ? 0 : game.orders + 1;
}

// The turns that all have heard of count first: nothing that only this device knows undoes one. In the
// current turn the player's own orders count, too, though the others may not have heard the last ones yet.
// What he has done at this device after the end of that turn, perhaps alone, doesn't count.
HowFar BattleCalls::reached() const {
    if (state_ == State::Void || !game_.heard) return reached_;
    RoomClient::Progress game = game_;
    for (const Own& own : unheard_) {
        if (own.isOrder()) Count(game, own.kind);
        if (own.kind == Calls::EndTurn::kName) break;
    }
    // The last value is the number of the player's own last order. One that is on its way gets the next free
    // number. One that hasn't been sent counts as later than all that the others know.
    const auto isOrder = [](const Own& own) { return own.isOrder(); };
    const qint64 next = state_ == State::InStep ? *game_.heard + std::ssize(unheard_) : 9'999'999'999;
    const qint64 ordered = std::ranges::any_of(unheard_, isOrder) ? next : ordered_;
    return {since_, game.battle, game.turns, game.orders, *game.heard, ordered};
}

// Sending

void BattleCalls::Send(uint16_t to, const QByteArray& kind, const QByteArray& content) {
    if (Scenes::IsLoading()) return;  // a scene loads, with another battle or none
    const bool isCall = SentTo::IsCall(to);
    if (state_ == State::Void) return isCall && to != SentTo::kDecision ? onVoidOrder() : void();
    if (isCall) unheard_.push_back({to, kind, content, state_ == State::InStep});
    if (state_ != State::InStep) return;
    FollowMaster();  // a computer's turn may go on here that this device began as the master
    if (state_ == State::InStep) RoomClient::Instance->Send(to, kind, content);
}

void BattleCalls::HoldBack() {
    if (state_ == State::InStep) state_ = State::Behind;
}

void BattleCalls::TellKept() {
    if (from_.ahead > 0) return onVoid();  // the room has never heard the last calls of the game's sender
    if (state_ == State::Behind) state_ = State::InStep;
    VoidDecisions();
    for (Own& own : unheard_) {
        own.isTold = true;
        RoomClient::Instance->Send(own.to, own.kind, own.content);
    }
    TellWhenVoid();
}

void BattleCalls::FollowMaster() {
    if (state_ == State::Behind) return RoomClient::Instance->Play(game_);  // then TellKept does the rest
    VoidDecisions();
    TellWhenVoid();
}

void BattleCalls::VoidDecisions() {
    if (!RoomClient::Instance->isMaster()) VoidFrom(std::ranges::find_if(unheard_, &Own::isDecision));
}

void BattleCalls::VoidFrom(std::deque<Own>::iterator first) {
    if (first == unheard_.end()) return;
    const bool hasOrder = !std::ranges::all_of(first, unheard_.end(), &Own::isDecision);
    unheard_.erase(first, unheard_.end());
    reached_ = reached();
    state_ = State::Void;
    if (hasOrder) onVoidOrder();
}

// Calls from before the first void one still count: `onVoid` waits until they have come back.
void BattleCalls::TellWhenVoid() {
    if (state_ == State::Void && game_.heard && unheard_.empty()) onVoid();
}

// Hearing

void BattleCalls::Hear(const RoomClient::Message& call) {
    if (call.number > 0) {
        if (!game_.heard || int32_t(call.number) <= *game_.heard) return;  // of another game, or repeated
        game_.heard = call.number;
        if (!call.isAside) Count(game_, call.kind);
        if (StrikeOff(call)) return TellWhenVoid();
        VoidWhatMissed(call);
    }
    state_ == State::Void ? TellWhenVoid() : onCall(call);
}

bool BattleCalls::IsByPlayer(const RoomClient::Message& call) {
    const RoomClient::Room* room = RoomClient::Instance->room();  // may have been lost as the scene opened
    return room && call.member == room->me;
}

// Whether the call is the first of `unheard_`, which the service has sent back. If the player has left the
// battle since and come back, only its kind and content show it.
bool BattleCalls::IsNextOfUnheard(const RoomClient::Message& call) const {
    if (unheard_.empty()) return false;
    const Own& next = unheard_.front();
    const bool isSame = call.kind == next.kind && call.content == next.content;
    return (call.isOwn && next.isTold) || (IsByPlayer(call) && isSame);
}

// A call that has happened in the open game before is struck off those that were to come back. False for one
// that has yet to happen here.
bool BattleCalls::StrikeOff(const RoomClient::Message& call) {
    if (IsNextOfUnheard(call)) {
        if (unheard_.front().isOrder()) ordered_ = call.number;
        unheard_.pop_front();
        return true;
    }
    if (call.member != from_.member || from_.ahead == 0) return false;
    --from_.ahead;
    return true;
}

// While this device was behind, others went on without knowing the calls that are kept here. If `call` comes
// from this device's player, at another device, all kept calls are void. If it comes from a new master, they
// are void from the first one on that this device decided as the master.
void BattleCalls::VoidWhatMissed(const RoomClient::Message& call) {
    if (state_ == State::InStep) return;
    const bool isByPlayer = IsByPlayer(call);
    const auto isVoid = [&](const Own& own) { return isByPlayer || (call.isMasters && own.isDecision()); };
    VoidFrom(std::ranges::find_if(unheard_, isVoid));
}
