#include "ai/goals/steps.h"

Goal InterceptAndEscort(GoalSearch& /*search*/) {
    return AskNext;
}
