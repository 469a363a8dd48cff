// Height and moisture before anything is shaped from them.
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/sea_pressure.h"
#include "generator/terrain/steps.h"

void SeedBaseFields(ScenarioGenerationContext& context) {
    const ScenarioGenerationRequest& request = context.Request;
    // At a water amount of 60 a pressure of 1 takes 0.25 off the height. Without seas the edges
    // are not lowered at all.
    const float seaStrength =
        request.GenerateSeas ? Lerp(0.1f, 0.35f, static_cast<float>(request.WaterAmount) / 100) : 0;
    // Each hex takes one random number for height and then one for moisture, so a change in this
    // order changes the land.
    for (const auto& tile : context.Tiles) {
        const float pressure = request.GenerateSeas ? GetInitialSeaPressure(context, *tile) : 0;
        context.Elevation[*tile] = Clamp01(0.24f + 0.24f * SampleNoise(context, *tile, 0.055f, 17.3f) +
                                           0.08f * SampleNoise(context, *tile, 0.13f, 71.9f) +
                                           0.05f * context.NextFloat() - seaStrength * pressure);
        context.Moisture[*tile] =
            Clamp01(0.12f + 0.32f * SampleNoise(context, *tile, 0.06f, 113.7f) +
                    0.12f * SampleNoise(context, *tile, 0.18f, 221.2f) + 0.04f * context.NextFloat());
    }
}

void RaiseElevation(ScenarioGenerationContext& context, Tile& tile, float amount, int32_t radius) {
    for (const Tile* raised : Utils::GetAllTilesInRadiusAround(context.Map, tile, radius)) {
        float& elevation = context.Elevation[*raised];
        // Clamping at each raise keeps the field between 0 and 1, so where raises overlap the
        // height levels off at 1.
        elevation = Clamp01(elevation + amount);
    }
}

void SmoothField(const ScenarioGenerationContext& context, TileGrid<float>& field, int32_t iterations) {
    for (int32_t i = 0; i < iterations; ++i) {
        // Sums read the old field and results go into the copy, so within a round the order of the
        // hexes does not matter.
        TileGrid<float> smooth = field;
        for (const auto& tile : context.Tiles) {
            // The hex itself counts twice: 0.8 among six neighbours of 0.4 becomes (1.6 + 2.4) / 8
            // = 0.5. Dividing by the actual number of neighbours keeps hexes at the edge from
            // sinking.
            float sum = 2 * field[*tile];
            for (const Tile* neighbour : tile->neighbours) sum += field[*neighbour];
            smooth[*tile] = sum / static_cast<float>(2 + tile->neighbours.size());
        }
        field = std::move(smooth);
    }
}
