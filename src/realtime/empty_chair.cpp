#include "realtime/empty_chair.h"

#include "base/log.h"
#include "battle/turn/told_turn.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "realtime/game_slices.h"
#include "realtime/shared_war.h"

#include <algorithm>

static const InScene<EmptyChair> kEmptyChairInScene({Scene::MainMenu, Scene::Game});

namespace {

constexpr float kThinks = 600;       // seconds without a touch, since others wait for him
constexpr float kWelcomeTakes = 30;  // of somebody who sees that a friend has come

bool IsSomebodyHere() {
    return !Input::HeldKeys().empty() || !Input::Touches().empty() || !Input::MouseMovement().isNull() ||
           Input::ScrollTurn() != 0;
}

// In the lobby of their war, or in his turn.
bool IsAwaited() {
    const RoomClient::Room* const room = RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
    return room && SharedWar::NumberOf(*room) != 0 && !MustAwaitPeers();
}

// The game, perhaps, to a friend who needs this line as long as it takes.
bool IsSending() {
    return RoomClient::Instance->bytesToWrite() >= GameSlice::CHUNK_SIZE;
}

}  // namespace

void EmptyChair::OnFirstFrame() {
    awaited_ = visited_ = Clock::RealTime();
    if (!RoomClient::Instance) return;
    listener_.Add(RoomClient::Instance->onMemberCame,
                  [this](const RoomClient::Member&) { isVisited_ = true; });
}

void EmptyChair::OnFrame() {
    const double now = Clock::RealTime();
    if (IsSomebodyHere()) isVisited_ = false;
    if (IsSomebodyHere() || !IsAwaited()) awaited_ = now;
    if (!isVisited_ || IsSending()) visited_ = now;
    if (now < std::max(awaited_ + kThinks, visited_ + kWelcomeTakes)) return;
    Log::Info("Nobody is at this device, though a friend has come: its line to the room ends.");
    isVisited_ = false;
    RoomClient::Instance->HangUp();  // friends have waited long enough
    RoomClient::Instance->onDisconnected(Sockets::kHungUp);
}
