#include "ai/goals/standing_room.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

TileGO* FindPlaceAround(const GoalSearch& search, Tile& town, int32_t radius) {
    std::vector<Tile*> tiles = Utils::GetAllTilesInRadiusAround(town, radius);
    SortLowestFirst(tiles, [&](const Tile* tile) { return GetDistance(*tile->tileGO, search.hex); });
    for (const Tile* tile : tiles) {
        const bool isHiddenTown = tile->IsVictoryPoint && !tile->isVisible();
        if (tile->enumType != TileTypes::SEA && !isHiddenTown && CanStandThere(search, *tile, town))
            return tile->tileGO;
    }
    return nullptr;
}

}  // namespace

Goal AdvanceOnEnemyVPs(GoalSearch& search) {
    for (TileGO& aim : search.enemyVPsByDistance) {
        Tile& town = *aim.tile;
        if (town.enumType == TileTypes::SEA) continue;
        for (int32_t radius = 0; radius <= kWidestRing; ++radius) {
            TileGO* const place = FindPlaceAround(search, town, radius);
            if (!place) continue;
            search.VPGOfromNeighbourGoal = &aim;
            return GoTo(*place);
        }
    }
    return AskNext;
}
