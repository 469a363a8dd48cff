#include "realtime/empty_chair.h"

#include "base/log.h"
#include "battle/turn/told_turn.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "online/records/room_properties.h"
#include "realtime/game_slices.h"
#include "realtime/room_client.h"

#include <algorithm>
#include <cmath>
#include <utility>

static const InScene<EmptyChair> kEmptyChairInScene({Scene::MainMenu, Scene::Game});

namespace {

// Seconds without a touch until this device ends its line to the room
constexpr float kThinks = 600;  // in the player's own turn, or in a lobby while a friend is late
constexpr float kReads = 120;   // in any other lobby. In a battle the others are told then that he is away.

constexpr float kComesBack = 60;  // seconds that the player's seat waits after the line has ended
// Seconds that the line stays at least, once other members have come who can play without this player
constexpr float kWelcomeTakes = 30;

bool IsSomebodyHere() {
    return !Input::HeldKeys().empty() || !Input::Touches().empty() || !Input::MouseMovement().isNull() ||
           Input::ScrollTurn() != 0;
}

const RoomClient::Room* FindRoom() {
    return RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
}

// Some of the people who play this war haven't come yet.
bool MayWaitForFriend(const RoomClient::Room& room) {
    return std::ranges::any_of(room.people, [&room](const auto& one) {
        const RoomClient::Member* const member = room.FindMember(one.first);
        return !one.second.hasSurrendered && !(member && member->isHere);
    });
}

// The others wait for this device's player: in his turn, or in the lobby, once they are ready, until he is
// ready too or, as the host, starts the battle.
bool IsAwaited(const RoomClient::Room& room) {
    const auto awaitsHim = [&room](const auto& one) {
        const bool isReady = one.second.isReady;
        return one.first == room.me ? !isReady || room.me == room.master : isReady;
    };
    return room.isRunning ? !MustAwaitPeers() : std::ranges::all_of(room.members, awaitsHim);
}

// In a lobby it takes two others to begin. While this device sends the game to a friend, its line is needed.
bool CanPlayWithoutHim(const RoomClient::Room& room) {
    const auto isOther = [&room](const auto& one) { return one.second.isHere && one.first != room.me; };
    const int others = int(std::ranges::count_if(room.members, isOther));
    const bool isSending = RoomClient::Instance->bytesToWrite() >= GameSlice::CHUNK_SIZE;
    return room.war != 0 && others >= (room.isRunning ? 1 : 2) && !isSending;
}

}  // namespace

void EmptyChair::OnFirstFrame() {
    touched_ = visited_ = Clock::RealTime();
}

void EmptyChair::OnFrame() {
    const double now = Clock::RealTime();
    const RoomClient::Room* const room = FindRoom();
    if (!room || IsSomebodyHere() || !IsAwaited(*room)) touched_ = now;
    if (!room || !CanPlayWithoutHim(*room)) visited_ = now;
    if (!room) return;
    const float patience = room->isRunning || MayWaitForFriend(*room) ? kThinks : kReads;
    const double end = std::max(touched_ + patience, visited_ + kWelcomeTakes);
    const bool isAway = room->isRunning && now >= touched_ + kReads;
    const int minutes = isAway ? int(std::ceil((end + kComesBack - now) / 60)) : 0;
    if (std::exchange(minutesTold_, minutes) != minutes)
        RoomClient::Instance->SetMyProperties({{RoomProperties::AWAY, isAway ? minutes : QJsonValue()}});
    if (now < end) return;
    Log::Info("Nobody is at this device, though friends wait: its line to the room ends.");
    RoomClient::Instance->GiveWay();
}
