#include "ai/phases.h"

void TransferVPs(Situation& /*situation*/) {}
