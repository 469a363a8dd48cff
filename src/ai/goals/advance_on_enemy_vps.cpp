#include "ai/goals/standing_room.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// The nearest
TileGO* FindPlaceAround(const GoalSearch& search, TileGO& town, int32_t radius) {
    std::vector<Tile*> tiles = Utils::GetAllTilesInRadiusAround(*town.tile, radius);
    SortLowestFirst(tiles, [&](const Tile* tile) { return GetDistance(*tile->tileGO, search.hex); });
    for (const Tile* tile : tiles) {
        const bool isHiddenTown = tile->IsVictoryPoint && !tile->isVisible();
        if (tile->enumType != TileTypes::SEA && !isHiddenTown && CanStandThere(search, *tile, *town.tile))
            return tile->tileGO;
    }
    return nullptr;
}

}  // namespace

Goal AdvanceOnEnemyVPs(GoalSearch& search) {
    return GoToEnemyTown(search, FindPlaceAround);
}
