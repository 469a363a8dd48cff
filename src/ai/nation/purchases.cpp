#include "ai/phases.h"

void PerformPurchases(Situation& /*situation*/, bool /*forBorderGuarding*/) {}
