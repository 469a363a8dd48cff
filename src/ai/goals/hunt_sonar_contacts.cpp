#include "ai/goals/steps.h"

Goal HuntSonarContacts(GoalSearch& /*search*/) {
    return AskNext;
}
