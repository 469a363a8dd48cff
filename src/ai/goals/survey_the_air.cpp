#include "ai/goals/steps.h"

Goal SurveyTheAir(GoalSearch& /*search*/) {
    return AskNext;
}
