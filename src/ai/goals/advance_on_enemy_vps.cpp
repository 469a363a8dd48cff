#include "ai/goals/steps.h"

Goal AdvanceOnEnemyVPs(GoalSearch& search) {
    return search.enemyVPsByDistance.empty() ? AskNext : GoTo(*search.enemyVPsByDistance.front().hex);
}
