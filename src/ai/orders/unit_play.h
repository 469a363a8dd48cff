// Plays a nation's units one after the other, twice: in the second pass they use what the first has opened.
#pragma once

#include "host/routine.h"

class AI;

Routine CR_PlayAllUnits(AI& ai);
