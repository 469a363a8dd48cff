// The units of a nation play one after the other, twice: what the first pass has opened the second one uses.
#pragma once

#include "host/routine.h"

class AI;

Routine CR_PlayAllUnits(AI& ai);
