// How hard the sea presses on a hex from the map's sides and corners: 0 far inland, 1 on the edge. Every side
// has a wavy profile of its own.
#pragma once

#include <cstdint>

struct ScenarioGenerationContext;
struct Tile;

float GetInitialSeaPressure(const ScenarioGenerationContext& context, const Tile& tile);
// The depth, 2 to 7, tells how far the sea reaches inland.
float GetBorderSeaPressure(const ScenarioGenerationContext& context, const Tile& tile, int32_t coastDepth);
