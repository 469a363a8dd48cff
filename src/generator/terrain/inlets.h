// Arms of the sea.
#pragma once

#include <cstdint>

struct ScenarioGenerationContext;

// Makes one inlet on each side of the map where the land allows it, then further ones up to that number;
// tries that fail count.
void CreateSeaInlets(ScenarioGenerationContext& context, int32_t coastDepth, int32_t inlets);
