#include "ai/goals/steps.h"

Goal SweepEnemyVPs(GoalSearch& /*search*/) {
    return AskNext;
}
