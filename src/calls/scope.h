// What this device is doing, which decides whether the others of a room are told of its changes (tell.h).
// Code that repeats an order, or applies a call from a peer, opens a scope around it. The innermost scope
// decides whether peers are told; that the turn changes, or that no unit wakes up, holds for all scopes
// within. A scope must end before the next wait.
#pragma once

#include <cstdint>

namespace Peers {

enum class Doing : uint8_t {
    EachByItself,   // every device does it: nothing is told
    Heard,          // a peer's call is applied: the peer also tells which units wake up
    MasterDecides,  // only the master's device does it, and tells the others
    TurnsChange,    // each by itself; what the master decides between the steps is compared at their end
    SeenBefore      // the fog is lifted once more where it was lifted before: no unit wakes up
};

class Scope {
  public:
    explicit Scope(Doing doing) : outer_(now_) {
        now_.isTold = doing == Doing::MasterDecides || (doing == Doing::SeenBefore && outer_.isTold);
        now_.doTurnsChange |= doing == Doing::TurnsChange;
        now_.isHeard = doing == Doing::Heard || (outer_.isHeard && doing != Doing::MasterDecides);
        now_.letsSleep |= doing == Doing::Heard || doing == Doing::SeenBefore;
    }
    ~Scope() { now_ = outer_; }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    static bool isTold() { return now_.isTold; }
    static bool isHeard() { return now_.isHeard; }
    static bool isLeftToEach() { return !now_.isTold && !now_.isHeard && !now_.doTurnsChange; }
    static bool isCompared() { return now_.isTold && !now_.doTurnsChange; }  // what has changed (agreement.h)
    // A guest's device: the master's events may still change whose land it is and who wins.
    static bool isMasterAwaited();
    // Whether units wake at the sight of an enemy. Not while events may still remove him as turns change:
    // then the master tells which are awake.
    static bool wakesSleepers() { return !now_.letsSleep && !(now_.doTurnsChange && isMasterAwaited()); }

  private:
    struct State {
        bool isTold, doTurnsChange, isHeard, letsSleep;
    };
    static inline State now_{true, false, false, false};
    const State outer_;
};

}  // namespace Peers
