// Joins the towns of any map by roads of least cost. Takes no dice.
#pragma once

#include "base/steps.h"

struct Map;

namespace RoadGenerator {

// The hexes must know their neighbours and their kinds. A second run joins only towns that the first one left
// and draws the roads of both; refresh the hexes from the catalogue afterwards.
void GenerateRoads(Map& map);
Steps LayRoads(Map& map);  // the same, step by step

}  // namespace RoadGenerator
