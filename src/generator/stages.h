// The stages that make a land, in their order. RuntimeScenarioGenerator runs them.
#pragma once

#include "base/steps.h"

struct Map;
struct ScenarioGenerationContext;
struct ScenarioGenerationRequest;

namespace ScenarioTerrainStage {  // relief, water and what grows
Steps Execute(ScenarioGenerationContext& context);
// Adds marshes, once the rivers are there. Takes no dice.
void FinalizeBiomesAfterRivers(Map& map, const ScenarioGenerationRequest& request);
}  // namespace ScenarioTerrainStage

namespace ScenarioRegionStage {  // whose land is whose
Steps Execute(ScenarioGenerationContext& context);
}

namespace ScenarioSettlementStage {  // towns with their harbours, factories and airfields
Steps Execute(ScenarioGenerationContext& context);
}
