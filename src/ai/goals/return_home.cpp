#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "battle/moves/passage.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/tile.h"

// Troops that are aboard when no shore may be landed on any more go ashore on the nearest free coast of their
// own side, instead of waiting for better days.
Goal ReturnHome(GoalSearch& search) {
    if (search.situation.canPerformLandings || search.tile.enumType != TileTypes::SEA) return AskNext;
    const Passage ashore(search.unit, Passage::For::Stand);
    TileGO* nearest = nullptr;
    float shortest = 0;
    for (TileGO* shore : search.situation.ownShores) {
        const Tile& tile = *shore->tile;
        if (tile.GroundUnit || tile.unreachable || !IsOwnLand(tile) || !ashore.IsOpen(tile)) continue;
        const float way = GetSquaredDistance(*shore, search.hex);
        if (nearest && way >= shortest) continue;
        nearest = shore;
        shortest = way;
    }
    return nearest ? GoTo(*nearest) : StayHere;
}
