#include "realtime/missed_calls.h"

static constexpr size_t kMostRecent = 5000;
static constexpr qsizetype kMostRecentBytes = 16 << 20;

void MissedCalls::Hear(const Call& call, bool isOwn, bool isHolding) {
    if (isOwn && !underway_.empty()) underway_.pop_front();
    recent_.push_back(call);
    recentBytes_ += call.content.size();
    while (!isHolding && (recent_.size() > kMostRecent || recentBytes_ > kMostRecentBytes)) {
        recentBytes_ -= recent_.front().content.size();
        recent_.pop_front();
    }
}

std::vector<MissedCalls::Call> MissedCalls::TakeMissing(const Game& game) {
    std::vector<Call> missing = Take([&](const Call& call) {
        return call.number > (call.sender == game.sender ? game.begun : game.applied);
    });
    // Made in the scene before. Once they have come back they would undo what is ordered here until then.
    missing.insert(missing.end(), underway_.begin(), underway_.end());
    return missing;
}

std::vector<MissedCalls::Call> MissedCalls::TakeHeldBack(uint32_t begun, int self) {
    // What this scene has done itself it knows.
    return Take([&](const Call& call) { return call.number > begun && call.sender != self; });
}

template <typename Test>
std::vector<MissedCalls::Call> MissedCalls::Take(Test isMissing) {
    recentBytes_ = 0;
    std::vector<Call> missing;
    for (Call& call : std::exchange(recent_, {})) {
        if (isMissing(call)) missing.push_back(std::move(call));
    }
    return missing;
}
