#include "ai/goals/steps.h"

Goal Bomb(GoalSearch& /*search*/) {
    return AskNext;
}
