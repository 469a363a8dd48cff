// Data of one battle, or of one map under edit, which begins anew with every scene:
//
//     static OfBattle<Agreement> agreed;
//
// Only one .cpp knows it, which may let others ask for it, as `Towns::now()`.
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
