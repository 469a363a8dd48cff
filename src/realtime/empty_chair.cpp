#include "realtime/empty_chair.h"

#include "base/log.h"
#include "battle/turn/told_turn.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "online/records/room_properties.h"
#include "ports/dialogs.h"
#include "realtime/game_slices.h"
#include "realtime/room_game.h"
#include "realtime/shared_war.h"

#include <algorithm>
#include <utility>

static const InScene<EmptyChair> kEmptyChairInScene({Scene::MainMenu, Scene::Game});

namespace {

constexpr float kThinks = 600;       // seconds without a touch, since others wait for him
constexpr float kWelcomeTakes = 30;  // of somebody who sees that a friend has come
constexpr float kWaitsForLeft = 60;  // a seat whose player has left by choice

bool IsSomebodyHere() {
    return !Input::HeldKeys().empty() || !Input::Touches().empty() || !Input::MouseMovement().isNull() ||
           Input::ScrollTurn() != 0;
}

const RoomClient::Room* FindRoom() {
    return RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
}

// In his turn, or in the lobby of their war once all others are ready and he isn't, or has to start it.
bool IsAwaited(const RoomClient::Room& room) {
    const auto awaitsHim = [&room](const auto& one) {
        const bool isReady = one.second.properties[RoomProperties::IS_READY].toBool();
        return one.first == room.me ? !isReady || room.me == room.master : isReady;
    };
    const bool isBattle = RoomGame::IsRunning(room);
    return SharedWar::NumberOf(room) != 0 &&
           (isBattle ? !MustAwaitPeers() : std::ranges::all_of(room.members, awaitsHim));
}

// By choice, or long ago: when he is back, he has come. After a lost line he knows what goes on.
bool HasLeft(const RoomClient::Member& member) {
    return !member.isHere && member.waitsUntil <= Clock::RealTimeIn(kWaitsForLeft);
}

// The game, perhaps, to a friend who needs this line as long as it takes.
bool IsSending() {
    return RoomClient::Instance->bytesToWrite() >= GameSlice::CHUNK_SIZE;
}

}  // namespace

void EmptyChair::OnFirstFrame() {
    awaited_ = visited_ = Clock::RealTime();
}

void EmptyChair::OnFrame() {
    const double now = Clock::RealTime();
    const RoomClient::Room* const room = FindRoom();
    if (!room || IsSomebodyHere() || !IsAwaited(*room)) awaited_ = now;
    if (!room) return;
    const bool seesAll = std::exchange(room_, room->name) != room->name || IsSomebodyHere();
    if (seesAll) seen_.clear();
    for (const auto& [number, member] : room->members) {
        if (seesAll) seen_.insert(number);
        if (HasLeft(member)) seen_.erase(number);
    }
    const auto isNew = [this](const auto& one) { return one.second.isHere && !seen_.contains(one.first); };
    if (std::ranges::none_of(room->members, isNew) || IsSending()) visited_ = now;
    if (now < std::max(awaited_ + kThinks, visited_ + kWelcomeTakes)) return;
    Log::Info("Nobody is at this device, though a friend has come: its line to the room ends.");
    RoomClient::Instance->HangUp();  // friends have waited long enough
    RoomClient::Instance->onDisconnected(Sockets::kHungUp);
    if (Scenes::Active() == Scene::Game) return;  // there LostLine asks him
    Dialogs::ShowConfirmationWindow(Translate("error-disconnected from multiplayer"),
                                    [] { RoomClient::Instance->Rejoin(); });
}
