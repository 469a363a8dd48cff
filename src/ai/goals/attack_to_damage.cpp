#include "ai/goals/steps.h"

Goal AttackToDamage(GoalSearch& /*search*/) {
    return AskNext;
}
