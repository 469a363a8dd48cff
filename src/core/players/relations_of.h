// Which nations are allied or at war with one nation, for searches that ask it of thousands of hexes. Valid
// only until relations change.
#pragma once

#include "core/players/player.h"

#include <array>

class RelationsOf {
  public:
    explicit RelationsOf(const Player& nation) : nation_(nation) {}

    bool IsAllied(const Player* other) const { return other && Find(*other).isAllied; }
    bool IsAtWar(const Player* other) const { return other && Find(*other).isAtWar; }

  private:
    struct Known {
        const Player* player = nullptr;
        bool isAllied = false, isAtWar = false;
    };
    // Most nations have a place each; two that share one push each other out.
    const Known& Find(const Player& other) const {
        Known& known = known_[(reinterpret_cast<uintptr_t>(&other) >> 5) % known_.size()];
        if (known.player != &other)
            known = {&other, other.IsAlliedWith(&nation_), other.IsAtWarWith(&nation_)};
        return known;
    }

    const Player& nation_;
    mutable std::array<Known, 251> known_;
};
