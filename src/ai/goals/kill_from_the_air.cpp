#include "ai/goals/steps.h"

Goal KillFromTheAir(GoalSearch& /*search*/) {
    return AskNext;
}
