// The steps of the terrain stage (terrain_stage.cpp lists them). Each is a function in the file named after
// it.
#pragma once

#include "generator/tile_grid.h"

#include <cstdint>

struct ScenarioGenerationContext;

void SeedBaseFields(ScenarioGenerationContext& context);
void CreateMountainRidges(ScenarioGenerationContext& context);
void CreateHillMassifs(ScenarioGenerationContext& context);
void SmoothField(const ScenarioGenerationContext& context, TileGrid<float>& field, int32_t iterations);
void ApplyWater(ScenarioGenerationContext& context);  // coasts, then lakes
void CreateCoastlines(ScenarioGenerationContext& context);
void CreateLakes(ScenarioGenerationContext& context);
void SpreadMoistureFromWater(ScenarioGenerationContext& context);
void CreateForestMoistureClusters(ScenarioGenerationContext& context);
void ApplyElevationTypes(ScenarioGenerationContext& context);  // plains, hills and mountains
void ApplyBiomeCover(ScenarioGenerationContext& context);      // forests, bocage, dunes and rocks

// What several steps do
void RaiseElevation(ScenarioGenerationContext& context, Tile& tile, float amount, int32_t radius);
// A hex near the seed, reached by a short walk over open land.
Tile& ShiftSeedAcrossOpenLand(ScenarioGenerationContext& context, Tile& seed, int32_t steps);
// While water is made, hexes are either water or plain; none is a hill or mountain yet.
void MarkWaterTile(Tile& tile);
bool CanBecomeWater(const Tile& tile);
