// Makes land, regions and settlements on the running game's map, whose size and players are set.
#pragma once

struct ScenarioGenerationRequest;

namespace RuntimeScenarioGenerator {
void Generate(const ScenarioGenerationRequest& request);
}
