#include "ai/goals/steps.h"

Goal SurveyBombTargets(GoalSearch& /*search*/) {
    return AskNext;
}
