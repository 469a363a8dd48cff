/*
 * Sends a unit towards an enemy town by handing GoToEnemyTown the rule that picks a place to stand
 * near it.
 */
#include "ai/goals/standing_room.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// The nearest hex around the town where the unit can stand.
TileGO* FindPlaceAround(const GoalSearch& search, TileGO& town, int32_t radius) {
    std::vector<Tile*> tiles = Utils::GetAllTilesInRadiusAround(*town.tile, radius);
    std::erase_if(tiles, [&](const Tile* tile) {
        // A town out of sight is no place to stop, as its garrison can't be seen.
        const bool isHiddenTown = tile->IsVictoryPoint && !tile->isVisible();
        return tile->enumType == TileTypes::SEA || isHiddenTown || !CanStandThere(search, *tile, *town.tile);
    });
    // Nearest to the unit, not to the town. If no hex is left, the result is null.
    const auto nearest = std::ranges::min_element(
        tiles, {}, [&](const Tile* tile) { return GetDistance(*tile->tileGO, search.hex); });
    return nearest == tiles.end() ? nullptr : (*nearest)->tileGO;
}

}  // namespace

Goal AdvanceOnEnemyVPs(GoalSearch& search) {
    return GoToEnemyTown(search, FindPlaceAround);
}
