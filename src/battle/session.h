// One battle, or one map under edit: it begins anew with every scene. What a subject keeps of it, such as the
// towns, stands with that subject and begins anew with it.
#pragma once

#include "host/clock.h"
#include "host/controls/listeners.h"

struct Session {
    bool isOver = false;
    bool awaitsEvents = false;  // a guest's device in a room: the master's events are still to come
    Stopwatch timeElapsedSinceGameStarted;  // or since the last round began

    static Session& now() {
        static Session session;
        return session;
    }
    static void reset();
    static inline Listeners<> onReset;
};

// What is kept of one battle, by a single file:
//     static OfBattle<Agreement> agreed;
// or for all who ask, as `Towns::now()`. Only the .cpp knows that it ends with the session.
template <typename T>
class OfBattle {
  public:
    OfBattle() {
        Session::onReset += [this] { value_ = T(); };
    }
    OfBattle(const OfBattle&) = delete;
    OfBattle& operator=(const OfBattle&) = delete;

    T& operator*() { return value_; }
    T* operator->() { return &value_; }

  private:
    T value_{};
};
