#include "ai/goals/steps.h"

Goal EscortShips(GoalSearch& /*search*/) {
    return AskNext;
}
