#include "ai/goals/steps.h"

Goal DropParatroopers(GoalSearch& /*search*/) {
    return AskNext;
}
