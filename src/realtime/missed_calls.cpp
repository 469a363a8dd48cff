#include "realtime/missed_calls.h"

#include "realtime/multiplayer_manager.h"

static constexpr size_t kMostRecent = 5000;
static constexpr qsizetype kMostRecentBytes = 16 << 20;

void MissedCalls::Hear(const RoomClient::Message& call, bool isOwn, bool isHolding) {
    if (isOwn && !underway_.empty()) underway_.pop_front();
    recent_.push_back(call);
    recentBytes_ += call.content.size();
    while (!isHolding && (recent_.size() > kMostRecent || recentBytes_ > kMostRecentBytes)) {
        recentBytes_ -= recent_.front().content.size();
        recent_.pop_front();
    }
}

void MissedCalls::CatchUp(const Game& game) {
    Apply([&game](const RoomClient::Message& call) {
        return call.number > (call.sender == game.sender ? game.begun : game.applied);
    });
    // Made in the scene before. Once they have come back they would undo what is ordered here until then.
    for (const RoomClient::Message& call : std::deque(underway_)) {
        if (MultiplayerManager::Instance) MultiplayerManager::Instance->Take(call);
    }
}

void MissedCalls::GoOnWithout(uint32_t begun, int self) {
    // What this scene has done itself it knows.
    Apply([&](const RoomClient::Message& call) { return call.number > begun && call.sender != self; });
}

template <typename Test>
void MissedCalls::Apply(Test isMissing) {
    recentBytes_ = 0;
    for (const RoomClient::Message& call : std::exchange(recent_, {})) {
        if (MultiplayerManager::Instance && isMissing(call)) MultiplayerManager::Instance->Take(call);
    }
}
