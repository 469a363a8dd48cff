// What the battle works out once, when a game opens.
#pragma once

#include "host/routine.h"

void InitializeAIHarboursValidity();       // ports whose sea leads to somebody else's towns
Routine CR_MakeUnitsFaceRightDirection();  // towards the nearest land of others
