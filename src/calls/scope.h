// What goes on here, as far as the other devices of a room are concerned. Whoever changes something tells
// (tell.h); whoever repeats an order, or hears of one, opens a scope around it, and that decides the rest.
// The innermost one counts. It doesn't outlast a wait.
#pragma once

#include <cstdint>

namespace Peers {

enum class Doing : uint8_t {
    EachByItself,   // every device does it: nothing is told
    Heard,          // a peer has told it, and tells who wakes at the sight of an enemy
    MasterDecides,  // alone, whoever set it off: it is told
    TurnsChange,    // each by itself; what the master decides between the steps is compared at their end
    SeenBefore      // one looks at it again: nobody wakes
};

class Scope {
  public:
    explicit Scope(Doing doing) : outer_(now_) {
        now_.isTold = doing == Doing::MasterDecides || (doing == Doing::SeenBefore && outer_.isTold);
        now_.doTurnsChange |= doing == Doing::TurnsChange;
        now_.wakesSleepers &= doing != Doing::Heard && doing != Doing::SeenBefore;
    }
    ~Scope() { now_ = outer_; }
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    static bool isTold() { return now_.isTold; }
    static bool isCompared() { return now_.isTold && !now_.doTurnsChange; }  // what has changed (agreement.h)
    static bool wakesSleepers() { return now_.wakesSleepers; }
    // A guest's device: the master's events are still to come, and may change whose land it is and who wins.
    static bool isMasterAwaited();

  private:
    struct State {
        bool isTold, doTurnsChange, wakesSleepers;
    };
    static inline State now_{true, false, true};
    const State outer_;
};

}  // namespace Peers
