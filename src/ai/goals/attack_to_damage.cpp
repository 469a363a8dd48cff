/*
 * Sends a ground unit against an enemy that it can hurt but not kill, the highest damage first. It
 * lives on damagePerUnit, which AttackToKill fills earlier in the same search.
 */
#include "ai/goals/attack_positions.h"
#include "ai/goals/steps.h"
#include "ai/ranking.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

Goal AttackToDamage(GoalSearch& search) {
    const bool firesAnyway = search.unit.FilterType == UnitFilters::Artillery;
    for (const auto& [target, damage] : HighestFirst(search.damagePerUnit)) {
        // The damages fall, so the first below 1 ends the loop; units with the Artillery filter go
        // on even at 0.
        if (damage < 1 && !firesAnyway) break;
        if (search.isArtillery) return ShiftGuns(search, *target->tileGO);
        for (const Tile* place : NeighboursByCover(search, *target->tileGO->tile)) {
            if (search.CanReach(*place->tileGO)) return GoTo(*place->tileGO);
        }
    }
    return AskNext;
}
