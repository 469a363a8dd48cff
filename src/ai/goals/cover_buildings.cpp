#include "ai/goals/steps.h"

Goal CoverBuildings(GoalSearch& /*search*/) {
    return AskNext;
}
