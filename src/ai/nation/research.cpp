#include "ai/phases.h"

void ResearchTechnologies(Situation& /*situation*/) {}
