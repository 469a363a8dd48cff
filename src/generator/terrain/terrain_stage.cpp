#include "generator/context.h"
#include "generator/stages.h"
#include "generator/terrain/steps.h"

void ScenarioTerrainStage::Execute(ScenarioGenerationContext& context) {
    SeedBaseFields(context);
    CreateMountainRidges(context);
    CreateHillMassifs(context);
    SmoothField(context, context.Elevation, 2);
    ApplyWater(context);
    SpreadMoistureFromWater(context);
    CreateForestMoistureClusters(context);
    SmoothField(context, context.Moisture, 2);
    ApplyElevationTypes(context);
    ApplyBiomeCover(context);
}
