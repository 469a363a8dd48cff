#include "ai/goals/steps.h"

Goal FleeToSurvive(GoalSearch& /*search*/) {
    return AskNext;
}
