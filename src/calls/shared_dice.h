// While an object of this class lives, all devices of a room draw the same random numbers: for what each does
// by itself, such as the change of turns or a capture that peers repeat. Outside a room it changes nothing.
#pragma once

#include "base/random.h"

#include <initializer_list>
#include <optional>

class SharedDice {
  public:
    // What tells this moment from others, the same on every device; the round counts too.
    explicit SharedDice(std::initializer_list<int64_t> facts);
    ~SharedDice() {
        if (own_) Random::rules() = *own_;
    }
    SharedDice(const SharedDice&) = delete;
    SharedDice& operator=(const SharedDice&) = delete;

  private:
    std::optional<Random> own_;
};
