/*
 * Runs the ten terrain steps in order on one shared context and yields the finished share after
 * each.
 */
#include "generator/context.h"
#include "generator/stages.h"
#include "generator/terrain/steps.h"

Steps ScenarioTerrainStage::Execute(ScenarioGenerationContext& context) {
    using Context = ScenarioGenerationContext;
    // Lambdas without captures turn into plain function pointers, so smoothing fits in the table.
    constexpr void (*kSteps[])(Context&) = {
        SeedBaseFields,
        CreateMountainRidges,
        CreateHillMassifs,
        [](Context& land) { SmoothField(land, land.Elevation, 2); },
        ApplyWater,
        SpreadMoistureFromWater,
        CreateForestMoistureClusters,
        [](Context& land) { SmoothField(land, land.Moisture, 2); },
        ApplyElevationTypes,
        ApplyBiomeCover,
    };
    double taken = 0;
    for (const auto step : kSteps) {
        step(context);
        // The counter is a double, so the division keeps fractions: 0.1 after the first step, 1
        // after the last.
        co_yield ++taken / double(std::size(kSteps));
    }
}
