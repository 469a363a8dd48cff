#include "ai/goals/steps.h"

Goal LeaveDefensiveStance(GoalSearch& /*search*/) {
    return AskNext;
}
