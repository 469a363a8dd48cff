/*
 * Runs coroutines as stacks of frames, of which the topmost is resumed. Start takes a routine to
 * its first wait at once; later RunRoutines and RunRoutinesAtFrameEnd step those whose wait is
 * over. While a routine is stepped, `current` points to its Run: awaiting a Wait is noted there
 * and ends the step, awaiting a Routine puts another frame on top. A finished Run leaves a null
 * entry, so indexes stay good until the end of the frame clears them.
 */
#include "host/routine.h"

#include "base/log.h"
#include "host/clock.h"
#include "host/frame_steps.h"
#include "host/living.h"

#include <limits>

namespace {

struct Run {
    uint64_t id;
    const Living* owner;
    std::function<Routine()> make;                // its captures live as long as the routine
    std::vector<std::coroutine_handle<>> frames;  // the routine, what it awaits, what that awaits …
    Wait* wait = nullptr;
    uint64_t waitsSince = 0;  // frame, or turn of the frame's end
    bool isStepping = false;
    bool isStopped = false;

    ~Run() {
        // Innermost first, since an awaited routine may refer to locals of the one that awaits it.
        // `make` is still alive here: members go after this body.
        for (; !frames.empty(); frames.pop_back()) frames.back().destroy();
    }
};

// An entry is null once its routine is over, until the end of the step.
std::vector<std::unique_ptr<Run>>& Runs() {
    static auto& runs = *new std::vector<std::unique_ptr<Run>>;
    return runs;
}
Run* current = nullptr;  // the one that is being stepped
uint64_t lastRun = 0;
uint64_t frameEnds = 0;

void Remove(Run& run) {
    for (auto& one : Runs()) {
        if (one.get() != &run) continue;
        const auto over = std::move(one);  // out of the list before its locals are destroyed
        return;
    }
}

// Runs the routine up to its next wait.
void Step(Run& run) {
    Run* outer = std::exchange(current, &run);
    run.isStepping = true;
    // The old Wait lies in the coroutine's frame and is gone soon after it resumes.
    run.wait = nullptr;
    run.isStopped |= !Log::Guard("A routine", [&run] {
        // If A awaits B, resuming A returns with the frames [A, B]; B runs next, and once it is
        // done it is popped and A goes on, all in this step unless a wait comes between.
        while (!run.frames.empty() && !run.wait && !run.isStopped) {
            const auto top = run.frames.back();
            top.resume();
            if (!top.done()) continue;
            run.frames.pop_back();
            top.destroy();
        }
    });
    run.isStepping = false;
    current = outer;
    // The Run may be deleted here, so callers must not touch it after Step.
    if (run.isStopped || run.frames.empty()) Remove(run);
}

void Stop(Run& run) {
    run.isStopped = true;
    if (!run.isStepping) Remove(run);  // else it is over at its next wait
}

bool IsOver(const Run& run) {
    const Wait& wait = *run.wait;
    switch (wait.kind) {
        case Wait::Kind::Frame:
            return true;
        case Wait::Kind::EndOfFrame:
            return false;
        case Wait::Kind::GameTime:
            return Clock::Time() >= wait.until;
        case Wait::Kind::RealTime:
            return Clock::RealTime() >= wait.until;
        case Wait::Kind::Condition:
            return wait.holds(wait.condition);
    }
    return true;
}

RunningRoutine Start(const Living& owner, std::function<Routine()> make, std::coroutine_handle<> frame) {
    auto run = std::make_unique<Run>();
    run->id = ++lastRun;
    run->owner = &owner;
    run->make = std::move(make);
    // Called only from its final place in the Run: a lambda's coroutine reads its captures through
    // the function object, which must not move any more.
    run->frames.push_back(frame ? frame : run->make().frame());
    // The frame is destroyed with the Run, unstarted. The empty answer has id 0, which no Run
    // gets, as ids begin at 1.
    if (owner.HasEnded()) return {};
    const RunningRoutine started(run->id);
    Runs().push_back(std::move(run));
    Step(*Runs().back());
    return started;
}

Run* FindRun(uint64_t id) {
    for (auto& run : Runs()) {
        if (run && run->id == id && !run->isStopped) return run.get();
    }
    return nullptr;
}

}  // namespace

void Wait::await_suspend(std::coroutine_handle<>) {
    current->wait = this;
    // A wait begun in frame 7 is looked at from frame 8 on. For the frame's end the turns count:
    // begun before turn 13, it is over in that turn; begun during it, in turn 14.
    current->waitsSince = kind == Kind::EndOfFrame ? frameEnds : Clock::FrameNumber();
}
void Routine::await_suspend(std::coroutine_handle<>) {
    current->frames.push_back(frame_);
}

Wait NextFrame() {
    return {Wait::Kind::Frame};
}
Wait EndOfFrame() {
    return {Wait::Kind::EndOfFrame};
}
Wait Seconds(float seconds) {
    return {Wait::Kind::GameTime, Clock::GameTimeIn(seconds)};
}
Wait RealSeconds(float seconds) {
    return {Wait::Kind::RealTime, Clock::RealTimeIn(seconds)};
}

RunningRoutine Living::StartRoutine(Routine routine) {
    return Start(*this, {}, routine.frame());
}
RunningRoutine Living::StartRoutine(std::function<Routine()> make) {
    return Start(*this, std::move(make), {});
}
void Living::StopRoutines() {
    FrameSteps::EndRoutinesOf(*this);
}
void FrameSteps::EndRoutinesOf(const Living& owner) {
    for (size_t i = 0; i < Runs().size(); i++) {
        if (Runs()[i] && Runs()[i]->owner == &owner) Stop(*Runs()[i]);
    }
}

bool RunningRoutine::IsRunning() const {
    return FindRun(id_);
}
void RunningRoutine::Stop() {
    if (Run* run = FindRun(id_)) ::Stop(*run);
}

void FrameSteps::RunRoutines() {
    // Routines started by these steps lie beyond the count and have had their first step already.
    // Indexes are used since a start may move the list's storage.
    const size_t count = Runs().size();
    for (size_t i = 0; i < count; i++) {
        Run* run = Runs()[i].get();
        if (run && run->waitsSince < Clock::FrameNumber() && IsOver(*run)) Step(*run);
    }
}

void FrameSteps::RunRoutinesAtFrameEnd() {
    frameEnds++;
    const size_t count = Runs().size();
    for (size_t i = 0; i < count; i++) {
        Run* run = Runs()[i].get();
        if (run && run->wait->kind == Wait::Kind::EndOfFrame && run->waitsSince < frameEnds) Step(*run);
    }
    std::erase(Runs(), nullptr);
}

// Seconds to the earliest timed wait, infinity without one; waits for a frame, a frame's end or a
// condition don't count.
double FrameSteps::NextRoutine() {
    double next = std::numeric_limits<double>::infinity();
    for (const auto& run : Runs()) {
        if (!run || !run->wait) continue;
        if (run->wait->kind == Wait::Kind::GameTime)
            next = std::min(next, Clock::SecondsUntil(run->wait->until));
        if (run->wait->kind == Wait::Kind::RealTime)
            next = std::min(next, run->wait->until - Clock::RealTime());
    }
    return next;
}
