#include "ai/goals/standing_room.h"

#include "ai/surroundings.h"
#include "battle/moves/passage.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

namespace {

// Land of a nation that is left alone this turn, unless the town itself belongs to it.
bool IsForbidden(const Tile& tile, const Tile& town) {
    return tile.terrainOwner != town.ownerPlayer && IsNeutralLand(tile) &&
           !tile.terrainOwner->canAIattackPlayer;
}

}  // namespace

bool CanStandThere(const GoalSearch& search, const Tile& tile, const Tile& town) {
    const UnitGO* const holder = tile.isVisible() ? tile.tileGO->groundUnitGO : nullptr;
    // Troops aboard that have come by sea aren't there yet: they would lie before the beach for ever.
    const bool isThere = holder == &search.unitGO && !search.unit.IsOnBoat;
    if (tile.unreachable || (holder && !isThere) ||
        !Passage(search.unit, Passage::For::Quarters).IsOpen(tile))
        return false;
    if (search.unit.IsOnBoat && IsLandingOnDifferentLandmass(tile, &town)) return false;
    if (search.isArtillery && AreThereEnemiesAround(*tile.tileGO, 1, false, false)) return false;
    return !IsForbidden(tile, town);
}

Goal GoToEnemyTown(GoalSearch& search, FindPlace find) {
    constexpr int32_t kFurthest = 2;  // hexes from the town
    for (TileGO& town : search.enemyVPsByDistance) {
        if (town.tile->enumType == TileTypes::SEA) continue;
        for (int32_t radius = 0; radius <= kFurthest; ++radius) {
            TileGO* const place = find(search, town, radius);
            if (!place) continue;
            search.VPGOfromNeighbourGoal = &town;
            return GoTo(*place);
        }
    }
    return AskNext;
}
