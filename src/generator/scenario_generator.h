// Makes land, regions and settlements on the map of a game whose size and players are set.
#pragma once

#include "base/steps.h"

struct GameData;
struct ScenarioGenerationRequest;

namespace RuntimeScenarioGenerator {
void Generate(GameData& game, const ScenarioGenerationRequest& request);
Steps MakeLand(GameData& game, ScenarioGenerationRequest request);  // the same, step by step
}  // namespace RuntimeScenarioGenerator
