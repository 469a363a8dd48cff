/*
 * Picks places for the attack steps. ShiftGuns answers with a whole goal, while the other two
 * return hexes: NeighboursByCover only orders them, so its callers test the reach themselves.
 */
#include "ai/goals/attack_positions.h"

#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

Goal ShiftGuns(GoalSearch& search, TileGO& target) {
    for (const Tile* tile : search.tile.neighbours) {
        // In hexes, to compare with Range: with Range 3 a neighbour 4 hexes from the target is
        // passed over.
        const float distance = GetDistance(*tile->tileGO, target) / kDistanceOfRange;
        if (!search.CanReach(*tile->tileGO) || distance > float(search.unit.Range)) continue;
        // Set only for a shift within range. When no neighbour will do, the goal is the target and
        // the flag stays as it was.
        search.ignoreOrder = true;
        return GoTo(*tile->tileGO);
    }
    return GoTo(target);
}

TileGO* FindHexToFireFrom(const GoalSearch& search, const TileGO& target) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*target.tile, search.unit.Range)) {
        if (search.CanReach(*tile->tileGO)) return tile->tileGO;
    }
    return nullptr;
}

std::vector<Tile*> NeighboursByCover(const GoalSearch& search, const Tile& tile) {
    std::vector<Tile*> tiles(tile.neighbours.begin(), tile.neighbours.end());
    const auto cover = [](const Tile* neighbour) { return neighbour->DamageModificator; };
    if (search.isTank) {
        SortLowestFirst(tiles, cover);
    } else {
        SortHighestFirst(tiles, cover);
    }
    return tiles;
}
