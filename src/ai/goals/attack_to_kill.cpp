#include "ai/goals/steps.h"

Goal AttackToKill(GoalSearch& /*search*/) {
    return AskNext;
}
