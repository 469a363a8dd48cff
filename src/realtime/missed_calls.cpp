#include "realtime/missed_calls.h"

#include "realtime/multiplayer_manager.h"

static constexpr size_t kMostRecent = 5000;
static constexpr qsizetype kMostRecentBytes = 16 << 20;

void MissedCalls::Hear(const RoomClient::Message& call, bool isOwn, bool isHolding) {
    if (isOwn && underway_ > 0) --underway_;
    if (isOwn && !isHolding && ofOldScene_ > 0 && MultiplayerManager::Instance) {
        --ofOldScene_;
        return MultiplayerManager::Instance->Take(call);
    }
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
    ofOldScene_ = underway_;
}

void MissedCalls::GoOnWithout(uint32_t begun, int self) {
    Apply([&](const RoomClient::Message& call) {
        if (call.number <= begun) return false;
        // What this scene has done itself it knows.
        return call.sender != self || (ofOldScene_ > 0 && ofOldScene_-- > 0);
    });
}

template <typename Test>
void MissedCalls::Apply(Test isMissing) {
    recentBytes_ = 0;
    for (const RoomClient::Message& call : std::exchange(recent_, {})) {
        if (MultiplayerManager::Instance && isMissing(call)) MultiplayerManager::Instance->Take(call);
    }
}
