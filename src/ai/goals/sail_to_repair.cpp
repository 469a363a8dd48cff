#include "ai/goals/steps.h"

Goal SailToRepair(GoalSearch& /*search*/) {
    return AskNext;
}
