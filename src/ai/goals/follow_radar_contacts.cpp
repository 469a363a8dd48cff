#include "ai/goals/steps.h"

Goal FollowRadarContacts(GoalSearch& /*search*/) {
    return AskNext;
}
