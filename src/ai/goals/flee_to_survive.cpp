/*
 * Sends a unit marked IsKillGoal far from the enemy, ignoring its usual distance; without a refuge
 * the next step is asked.
 */
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "core/units/unit.h"

constexpr int32_t kFear = 10;

Goal FleeToSurvive(GoalSearch& search) {
    if (!search.unit.IsKillGoal) return AskNext;
    TileGO* const refuge = GetFurthestWalkableTileFromEnemy(search.unitGO, kFear);
    if (!refuge) return AskNext;
    search.ignoreOrder = true;
    return GoTo(*refuge);
}
