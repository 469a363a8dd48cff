// Rivers for a new war: at least one, and no nation is cut off by them from all others.
#pragma once

#include "base/steps.h"

#include <cstdint>

class Random;
struct Map;

Steps LayOpenRivers(Map& map, Random& dice, int32_t targetRivers);
