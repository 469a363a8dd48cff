#include "ai/goals/steps.h"

Goal WithdrawFromEnemies(GoalSearch& /*search*/) {
    return AskNext;
}
