// Rivers for a new war: at least one, and neither a nation nor a town is cut off by them.
#pragma once

#include "base/steps.h"

#include <cstdint>

class Random;
struct Map;

Steps LayOpenRivers(Map& map, Random& dice, int32_t targetRivers);
