/*
 * Looks through the hexes within one step of each enemy town, the nearest town first, and heads
 * for the first one where a plane can be fought or a ground unit hit. Recon units, and searches
 * that find nothing, pass on to the next goal.
 */
#include "ai/goals/airspace.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

bool CanStrafe(const GoalSearch& search, const TileGO& hex) {
    const UnitGO* const below = hex.groundUnitGO;
    return below && !hex.airUnitGO && IsEnemy(below->unit.get()) && !below->unit->IsMine &&
           GetSafeDamage(search, *below, *hex.tile);
}

}  // namespace

Goal SweepEnemyVPs(GoalSearch& search) {
    if (search.unit.IsRecon) return AskNext;
    for (TileGO& town : search.enemyVPsByDistance) {
        for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*town.tile, 1)) {
            if (!tile->isVisible()) continue;
            if (IsEnemy(tile->AirUnit.get())) {
                TileGO* const beside = FindFreeAirBesideTownsLast(*tile);
                // Without a free air hex beside the enemy plane the unit heads for the town
                // itself.
                return GoTo(beside ? *beside : town);
            }
            if (CanStrafe(search, *tile->tileGO)) return GoTo(*tile->tileGO);
        }
    }
    return AskNext;
}
