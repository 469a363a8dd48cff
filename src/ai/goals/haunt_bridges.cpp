#include "ai/goals/steps.h"

Goal HauntBridges(GoalSearch& /*search*/) {
    return AskNext;
}
