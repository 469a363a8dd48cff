// Makes land, regions and settlements on the running game's map, whose size and players are set.
#pragma once

#include "base/steps.h"

struct ScenarioGenerationRequest;

namespace RuntimeScenarioGenerator {
void Generate(const ScenarioGenerationRequest& request);
Steps MakeLand(ScenarioGenerationRequest request);  // the same, step by step
}  // namespace RuntimeScenarioGenerator
