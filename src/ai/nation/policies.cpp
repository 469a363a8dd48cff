#include "ai/phases.h"

void PickPolicies(Situation& /*situation*/) {}
