#include "ai/goals/steps.h"

Goal PatrolAndScout(GoalSearch& /*search*/) {
    return AskNext;
}
