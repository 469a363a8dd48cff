/*
 * Steers a ship towards the enemy's towns when it has no better target. Each town is tried with
 * the first choice before the second is tried on any, and the town behind the chosen hex is noted
 * in the search. Without enemy towns it falls back on the weak shore target that AttackFromSea may
 * have left.
 */
#include "ai/goals/steps.h"
#include "board/tile_go.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

bool IsSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA;
}
bool IsSeenTaken(const Tile& tile) {
    return tile.isVisible() && tile.tileGO->groundUnitGO;
}

// A free place at sea, or unseen water off an enemy's port.
TileGO* FindFirstChoice(const GoalSearch& search, TileGO& town) {
    Tile& tile = *town.tile;
    // A unit that holds the place unseen does not rule it out.
    if (tile.Capturable && IsSea(tile)) return IsSeenTaken(tile) ? nullptr : &town;
    if (tile.enumType != TileTypes::HARBOUR || !tile.GroundUnit) return nullptr;
    for (const Tile* near : Utils::GetAllTilesInRadiusAround(tile, search.unit.Range)) {
        if (!near->isFrozen && !near->isVisible() && IsSea(*near)) return near->tileGO;
    }
    return nullptr;
}

// Any place that an enemy holds.
TileGO* FindSecondChoice(const GoalSearch& search, TileGO& town) {
    Tile& tile = *town.tile;
    if (!tile.GroundUnit) return nullptr;
    for (const Tile* near : Utils::GetAllTilesInRadiusAround(tile, search.unit.Range)) {
        if (near->unreachable || near->isFrozen || IsSeenTaken(*near)) continue;
        // Water in sight sends the ship to the town itself, unseen water to that very hex,
        // whichever comes first in range.
        if (IsSea(tile) || (near->isVisible() && IsSea(*near))) return &town;
        if (IsSea(*near)) return near->tileGO;
    }
    return nullptr;
}

}  // namespace

Goal ApproachVPsBySea(GoalSearch& search) {
    auto& towns = search.enemyVPsByDistance;
    // Must come first, as the last line reads towns[0].
    if (towns.empty()) return search.weakShoreTarget ? GoTo(*search.weakShoreTarget) : AskNext;
    towns.putFirst([](const TileGO& town) { return IsSea(*town.tile) && town.tile->Capturable; });
    for (const auto choose : {FindFirstChoice, FindSecondChoice}) {
        for (TileGO& town : towns) {
            if (town.tile->unreachable || town.tile->isFrozen) continue;
            TileGO* const hex = choose(search, town);
            if (!hex) continue;
            search.VPGOfromNeighbourGoal = &town;
            return GoTo(*hex);
        }
    }
    return GoTo(towns[0]);
}
