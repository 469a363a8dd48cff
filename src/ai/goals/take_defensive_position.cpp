/*
 * Takes up a defensive position, else holds still while the unit can deal damage and need not move
 * out.
 */
#include "ai/goals/defence.h"
#include "ai/goals/steps.h"
#include "ai/surroundings.h"
#include "core/units/unit.h"

Goal TakeDefensivePosition(GoalSearch& search) {
    TileGO* hex = nullptr;
    if (ShouldTakeDefensivePosition(search, hex)) return hex ? GoTo(*hex) : StayHere;
    return CanDealDamage(search.unitGO) && !search.unit.shouldMoveOutNow ? StayHere : AskNext;
}
