/*
 * Holds the unit where it is until it should leave its defensive stance, then clears the stance
 * and lets the next step decide.
 */
#include "ai/goals/defence.h"
#include "ai/goals/steps.h"
#include "core/units/unit.h"

Goal LeaveDefensiveStance(GoalSearch& search) {
    if (!ShouldUnitLeaveDefensiveMode(search.unitGO)) return StayHere;
    search.unit.IsDefensive = false;
    return AskNext;
}
