#include "ai/goals/steps.h"

Goal LandAfterAttack(GoalSearch& /*search*/) {
    return AskNext;
}
