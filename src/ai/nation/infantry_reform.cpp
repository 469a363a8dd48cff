#include "ai/phases.h"

void UpgradeDowngradeUnits(Situation& /*situation*/) {}
