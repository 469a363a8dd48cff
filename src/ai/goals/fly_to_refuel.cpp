#include "ai/goals/steps.h"

Goal FlyToRefuel(GoalSearch& /*search*/) {
    return AskNext;
}
