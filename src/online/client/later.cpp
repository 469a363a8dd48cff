/*
 * Drives coroutines that wait for callbacks. Run stores an errand and steps it to its first wait;
 * an Answer remembers the current errand, and its callback steps that one on from the frame that
 * waited. Cancel destroys the errands that wait, which abandons their requests. Nothing here is
 * locked, so all of it belongs on one thread.
 */
#include "online/client/later.h"

#include "base/log.h"
#include "online/client/web.h"

#include <algorithm>

struct Errands::Errand : std::enable_shared_from_this<Errand> {
    Errands* owner;
    std::function<Later<void>()> make;
    std::optional<Later<void>> work;
    int steps = 0;  // that run right now, one inside the other
    bool isCancelled = false;

    static inline Errand* current = nullptr;

    // Up to the next wait.
    void Step(std::coroutine_handle<> frame) {
        // Keeps the errand alive, as the list may hold the last other reference and it is erased
        // below.
        const auto self = shared_from_this();
        Errand* outer = std::exchange(current, this);
        steps++;
        frame.resume();
        steps--;
        current = outer;
        // An inner step leaves the clearing up to the outermost one, since destroying frames that
        // still run would pull the ground from under them.
        if (steps > 0 || (!isCancelled && !work->frame().done())) return;
        // A cancelled errand is out of the list already, and its owner may be gone.
        if (!isCancelled) std::erase(owner->running_, self);
        if (work->frame().done()) Report();
        work.reset();
    }

    void Report() {
        try {
            work->await_resume();
        } catch (const WebFailure& failure) {
            Log::Info(QString::fromUtf8(failure.what()));
            if (!isCancelled) failure.Tell();
        } catch (const std::exception& error) {
            Log::Error("An errand ended early: " + QString::fromUtf8(error.what()));
        }
    }
};

void Errands::Run(std::function<Later<void>()> make) {
    const auto errand = std::make_shared<Errand>();
    errand->owner = this;
    errand->make = std::move(make);
    // Called from the stored copy, because a coroutine lambda reads its captures from the function
    // object, which must outlive the frame.
    errand->work.emplace(errand->make());
    running_.push_back(errand);
    errand->Step(errand->work->frame());
}

void Errands::Cancel() {
    for (const auto& errand : std::exchange(running_, {})) {
        errand->isCancelled = true;
        // One that is in the middle of a step is destroyed by Step when that returns.
        if (errand->steps == 0) errand->work.reset();
    }
}

struct Answer::State {
    std::weak_ptr<Errands::Errand> errand;
    std::coroutine_handle<> caller;
    std::function<void()> abandon;
    bool isStarting = true;
    bool isDone = false;
};

Answer::Answer() : state_(std::make_shared<State>()) {}
Answer::~Answer() {
    // The callback shares the state and may come after this; without a caller it does nothing.
    state_->caller = nullptr;
    if (!state_->isDone && state_->abandon) state_->abandon();
}

bool Answer::await_suspend(std::coroutine_handle<> caller) {
    state_->errand = Errands::Errand::current->shared_from_this();
    state_->caller = caller;
    auto abandon = start([state = state_] {
        // A second call does nothing. One from within start only sets isDone, and await_suspend
        // then returns false, so the coroutine goes on without a wait.
        if (std::exchange(state->isDone, true) || state->isStarting || !state->caller) return;
        if (const auto errand = state->errand.lock()) errand->Step(state->caller);
    });
    state_->abandon = std::move(abandon);
    state_->isStarting = false;
    return !state_->isDone;
}
