// What is kept of one battle, or of one map under edit: it begins anew with every scene. By a single file:
//     static OfBattle<Agreement> agreed;
// or for all who ask, as `Towns::now()`. Only the .cpp knows that it ends with the battle.
#pragma once

#include "host/controls/listeners.h"

inline Listeners<> onEndOfBattle;

template <typename T>
class OfBattle {
  public:
    OfBattle() {
        onEndOfBattle += [this] { value_ = T(); };
    }
    OfBattle(const OfBattle&) = delete;
    OfBattle& operator=(const OfBattle&) = delete;

    T& operator*() { return value_; }
    T* operator->() { return &value_; }

  private:
    T value_{};
};
