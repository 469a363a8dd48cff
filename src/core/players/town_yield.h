// What a town yields to the nation that holds it, and what its policies make of that.
#pragma once

#include "base/numbers.h"
#include "core/players/player.h"
#include "core/world/tile.h"

inline bool IsOccupiedBy(const Player& player, const Tile& tile) {
    return tile.OriginalCountryOwner != player.Country;
}

// What the player reads of a hex's yield. The income that is paid may differ: it also knows scorched earth.
struct ProductionReadout {
    int32_t now;
    int32_t full;  // undamaged, in the hands of its first owner
};
ProductionReadout ReadProduction(const Tile& tile);

struct PolicyShare {
    Policies::Type policy;
    float share;
};

inline int32_t ShareOf(int32_t amount, float share) {
    return RoundHalfEven<int32_t>(double(float(amount) * share));
}

// Some policies replace one another: the first of them that the nation holds counts.
template <size_t N>
float FirstHeld(const Player& player, const PolicyShare (&shares)[N]) {
    for (const auto& [policy, share] : shares) {
        if (player.HasPolicy(policy)) return share;
    }
    return 0;
}
template <size_t N>
int32_t FirstHeldShare(const Player& player, const PolicyShare (&shares)[N], int32_t amount) {
    return ShareOf(amount, FirstHeld(player, shares));
}
