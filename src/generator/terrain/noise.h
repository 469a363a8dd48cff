// Smooth noise between 0 and 1, mostly near the middle. It takes no dice: the same seed and place always give
// the same value.
#pragma once

#include <cstdint>

struct ScenarioGenerationContext;
struct Tile;

// The larger the scale, the finer the pattern; each offset has a pattern of its own.
float SampleSeedNoise(int32_t seed, int32_t x, int32_t y, float scale, float offset);
float SampleNoise(const ScenarioGenerationContext& context, const Tile& tile, float scale, float offset);
