#include "ai/goals/steps.h"

Goal ReinforceTakeHold(GoalSearch& /*search*/) {
    return AskNext;
}
