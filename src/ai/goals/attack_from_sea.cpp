#include "ai/goals/steps.h"

Goal AttackFromSea(GoalSearch& /*search*/) {
    return AskNext;
}
