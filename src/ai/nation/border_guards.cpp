#include "ai/phases.h"

Routine CR_GuardBorders(AI& /*ai*/) {
    co_return;
}
