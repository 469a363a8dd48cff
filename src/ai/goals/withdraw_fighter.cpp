#include "ai/goals/steps.h"

Goal WithdrawFighter(GoalSearch& /*search*/) {
    return AskNext;
}
