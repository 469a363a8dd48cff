// The victory points that a nation holds, and what its policies make of their yield.
#pragma once

#include "base/numbers.h"
#include "battle/session.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/world/tile.h"

#include <unordered_map>

using HeldTiles = std::vector<const Tile*>;

inline HeldTiles TilesHeldBy(const Player& player) {
    HeldTiles tiles;
    for (const TileGO* tileGO : Session::now().victoryPoints) {
        const Tile& tile = *tileGO->tile;
        if (tile.IsVictoryPoint && tile.OwnerName == player.Name) tiles.push_back(&tile);
    }
    return tiles;
}
// By the names of their owners: whoever asks about all nations looks through the towns once.
inline std::unordered_map<Symbol, HeldTiles> TilesByOwner() {
    std::unordered_map<Symbol, HeldTiles> tiles;
    for (const TileGO* tileGO : Session::now().victoryPoints) {
        const Tile& tile = *tileGO->tile;
        if (tile.IsVictoryPoint) tiles[tile.OwnerName].push_back(&tile);
    }
    return tiles;
}

inline bool IsOccupiedBy(const Player& player, const Tile& tile) {
    return tile.OriginalCountryOwner != player.Country;
}

// What the player reads of a hex's yield. What is paid may differ: the income also knows scorched earth.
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

// Of policies that replace one another the first that is held counts.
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
