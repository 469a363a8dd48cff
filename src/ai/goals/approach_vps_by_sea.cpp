#include "ai/goals/steps.h"

Goal ApproachVPsBySea(GoalSearch& /*search*/) {
    return AskNext;
}
