#include "ai/goals/steps.h"

Goal LandBesideVP(GoalSearch& /*search*/) {
    return AskNext;
}
