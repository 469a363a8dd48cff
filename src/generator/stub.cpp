#include "generator/stages.h"
void ScenarioTerrainStage::Execute(ScenarioGenerationContext&) {}
void ScenarioTerrainStage::FinalizeBiomesAfterRivers(Map&, const ScenarioGenerationRequest&) {}
void ScenarioRegionStage::Execute(ScenarioGenerationContext&) {}
void ScenarioSettlementStage::Execute(ScenarioGenerationContext&) {}
