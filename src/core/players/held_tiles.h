// The victory points that a nation holds.
#pragma once

#include "core/players/player.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

#include <unordered_map>

using HeldTiles = std::vector<const Tile*>;

inline HeldTiles TilesHeldBy(const Player& player) {
    HeldTiles tiles;
    for (const Tile* tile : Towns::now().victoryPoints) {
        if (tile->IsVictoryPoint && tile->OwnerName == player.Name) tiles.push_back(tile);
    }
    return tiles;
}
// The victory points of all nations at once, by the names of their owners: quicker than asking nation by
// nation.
inline std::unordered_map<Symbol, HeldTiles> TilesByOwner() {
    std::unordered_map<Symbol, HeldTiles> tiles;
    for (const Tile* tile : Towns::now().victoryPoints) {
        if (tile->IsVictoryPoint) tiles[tile->OwnerName].push_back(tile);
    }
    return tiles;
}
