#include "ai/goals/steps.h"

Goal CoverFromPlanes(GoalSearch& /*search*/) {
    return AskNext;
}
