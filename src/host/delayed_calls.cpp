// Living's delayed calls.
#include "base/log.h"
#include "host/clock.h"
#include "host/frame_steps.h"
#include "host/living.h"

#include <limits>

namespace {

struct Call {
    // Only compared, never followed, so a call can be matched to its owner by address alone.
    const Living* owner;
    QString name;
    double due;
    uint64_t number;
    std::function<void()> function;

    bool operator<(const Call& other) const {
        // Calls due at the same moment run in the order in which they were made.
        return std::tie(due, number) < std::tie(other.due, other.number);
    }
};

std::vector<Call>& Calls() {
    // Never deleted, so that objects destroyed while the program exits can still reach the list.
    static auto& calls = *new std::vector<Call>;
    return calls;
}
uint64_t lastNumber = 0;

}  // namespace

void Living::CallLater(const QString& name, float seconds, std::function<void()> call) {
    if (HasEnded()) return;
    Calls().push_back({this, name, Clock::GameTimeIn(seconds), ++lastNumber, std::move(call)});
}
bool Living::IsCallPending(const QString& name) const {
    return std::any_of(Calls().begin(), Calls().end(),
                       [&](const Call& call) { return call.owner == this && call.name == name; });
}
void Living::CancelCall(const QString& name) {
    // A name may be pending more than once for one owner; all of them go.
    std::erase_if(Calls(), [&](const Call& call) { return call.owner == this && call.name == name; });
}

void FrameSteps::EndCallsOf(const Living& owner) {
    std::erase_if(Calls(), [&](const Call& call) { return call.owner == &owner; });
}

void FrameSteps::RunDelayedCalls() {
    // One at a time, the earliest first: each may make, cancel and end others. New ones wait for the next
    // frame.
    const uint64_t newest = lastNumber;
    // Searches from the start after each call, because the function may have changed the vector
    // and made iterators invalid.
    for (;;) {
        auto next = Calls().end();
        for (auto call = Calls().begin(); call != Calls().end(); ++call) {
            // Without the number check, a function that calls itself again with 0 seconds would
            // keep this loop going forever.
            if (call->due > Clock::Time() || call->number > newest) continue;
            if (next == Calls().end() || *call < *next) next = call;
        }
        if (next == Calls().end()) return;
        // Taken out before it runs: the function may then change the list, and IsCallPending no
        // longer counts this call.
        const Call call = std::move(*next);
        Calls().erase(next);
        Log::Guard(qPrintable(call.name), call.function);
    }
}

double FrameSteps::NextDelayedCall() {
    // Stays infinite when nothing is pending.
    double next = std::numeric_limits<double>::infinity();
    for (const Call& call : Calls()) next = std::min(next, Clock::SecondsUntil(call.due));
    return next;
}
