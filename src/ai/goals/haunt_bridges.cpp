/*
 * Sends partisans to the first reachable bridge that still stands, has no ground unit on it and
 * lies on terrain of a nation at war with the current player.
 */
#include "ai/goals/steps.h"
#include "board/tile_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

Goal HauntBridges(GoalSearch& search) {
    if (!search.unit.IsPartisans) return AskNext;
    for (TileGO* hex : search.reachable) {
        const Tile& tile = *hex->tile;
        const bool isHostile = tile.terrainOwner && tile.terrainOwner->isAtWarWithCurrentPlayer;
        if (tile.Bridge && !tile.IsBridgeDestroyed && !hex->groundUnitGO && isHostile) return GoTo(*hex);
    }
    return AskNext;
}
