// Rivers for a new war: at least one, and no nation is cut off by them from all others.
#pragma once

#include <cstdint>

struct Map;

void GenerateOpenRivers(Map& map, int32_t targetRivers);
