/*
 * Takes the first reachable hex within Range of the target, in the order the radius search lists
 * them, without comparing them.
 */
#include "ai/goals/firing_hex.h"

#include "ai/goals/goal.h"
#include "board/tile_go.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "units/unit.h"

TileGO* FindHexToFireFrom(const GoalSearch& search, const TileGO& target) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*target.tile, search.unit.Range)) {
        if (search.CanReach(*tile->tileGO)) return tile->tileGO;
    }
    return nullptr;
}
