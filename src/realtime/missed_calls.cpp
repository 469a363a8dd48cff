/*
 * Keeps two queues, oldest first: calls heard lately, and own calls not yet heard back. Hear moves
 * an own call from one to the other, and the Find methods pick from them what a whole game lacks.
 */
#include "realtime/missed_calls.h"

#include <algorithm>
#include <iterator>

static constexpr size_t kMostRecent = 5000;
static constexpr qsizetype kMostRecentBytes = 16 << 20;

void MissedCalls::Hear(const Call& call, bool isOwn, bool isHolding) {
    // Relies on own calls coming back in the order they were noted.
    if (isOwn && !underway_.empty()) underway_.pop_front();
    recent_.push_back(call);
    recentBytes_ += call.content.size();
    while (!isHolding && (recent_.size() > kMostRecent || recentBytes_ > kMostRecentBytes)) {
        recentBytes_ -= recent_.front().content.size();
        recent_.pop_front();
    }
}

bool MissedCalls::KeepUnheard(size_t cameThrough, int self, bool isMaster) {
    // With 3 underway and 5 reported the counts disagree: nothing is kept, and the answer is
    // false.
    const bool isKnown = underway_.empty() || cameThrough <= underway_.size();
    const auto first = underway_.begin() + ptrdiff_t(std::min(cameThrough, underway_.size()));
    const auto isVoid = [&](const Own& own) { return !isMaster && !own.isOrder; };
    const auto last = std::find_if(first, underway_.end(), isVoid);
    const bool areAllKept = isKnown && last == underway_.end();
    // The first void call cuts off the later ones, even orders, as they build on it.
    underway_ = std::deque(first, last);
    for (Own& own : underway_) own.call.sender = self;
    return areAllKept;
}

std::vector<MissedCalls::Call> MissedCalls::FindMissing(const Game& game) const {
    std::vector<Call> missing;
    std::ranges::copy_if(recent_, std::back_inserter(missing), [&](const Call& call) {
        // With `begun` 40 and `applied` 37, call 39 is missing unless the game's sender made it.
        return call.number > (call.sender == game.sender ? game.begun : game.applied);
    });
    // Made in the scene before. Once they have come back they would undo what is ordered here until then.
    for (const Own& own : underway_) missing.push_back(own.call);
    return missing;
}

std::vector<MissedCalls::Call> MissedCalls::FindHeldBack(uint32_t begun, int self) const {
    // What this scene has done itself it knows.
    std::vector<Call> missing;
    std::ranges::copy_if(recent_, std::back_inserter(missing),
                         [&](const Call& call) { return call.number > begun && call.sender != self; });
    return missing;
}
