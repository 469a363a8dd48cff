#include "ai/goals/steps.h"

Goal TakeDefensivePosition(GoalSearch& /*search*/) {
    return AskNext;
}
