// Around islands the map's outer ring and a wavy band along its sides turn to sea; then inlets reach inland.
#include "base/numbers.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/inlets.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/sea_pressure.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <cmath>

namespace {

bool ShouldCarveCoastTile(const ScenarioGenerationContext& context, const Tile& tile, int32_t coastDepth,
                          float coastlineThreshold) {
    // The outer ring becomes sea before noise or height is asked, so no land touches the edge of
    // the map.
    if (context.GetDistanceToMapBorder(tile) == 0) return true;
    const float pressure = GetBorderSeaPressure(context, tile, coastDepth);
    if (pressure <= 0) return false;
    const float score =
        1.28f * pressure + 0.18f * SampleNoise(context, tile, 0.045f, 151.2f) +
        0.16f * SampleNoise(context, tile, 0.14f, 287.8f) +
        0.13f * SampleNoise(context, tile, 0.09f, 416.3f) +
        0.10f * SampleNoise(context, tile, 0.19f, 1679.6f) -
        Lerp(0.6f, 0.35f, static_cast<float>(context.Request.WaterAmount) / 100) * context.Elevation[tile];
    // Pressure counts twice, in the score and by lowering the threshold, so its full weight is
    // 1.28 + 0.14 = 1.42.
    return score > coastlineThreshold - 0.14f * pressure;
}

}  // namespace

void MarkWaterTile(Tile& tile) {
    tile.Name = tile.Type = Terrain::Sea;
}

// Refuses mountains as well as sea. MarkWaterTile does not ask this itself.
bool CanBecomeWater(const Tile& tile) {
    return IsOpenLand(tile);
}

// The two conditions are independent: with seas but a water amount of 0 there are coasts and no
// lakes.
void ApplyWater(ScenarioGenerationContext& context) {
    if (context.Request.GenerateSeas) CreateCoastlines(context);
    if (context.Request.WaterAmount > 0) CreateLakes(context);
}

void CreateCoastlines(ScenarioGenerationContext& context) {
    const auto water = static_cast<float>(context.Request.WaterAmount);
    const auto columns = static_cast<float>(context.Map.SizeX), rows = static_cast<float>(context.Map.SizeY);
    // A water amount of 50 on a map of 60 by 60 gives 3 + 1 + 2 = 6. More water also lowers the
    // threshold below, here to 0.765, so more of the band turns to sea.
    const int32_t coastDepth = std::clamp(
        RoundHalfEven<int32_t>(water * 0.0625f) + RoundHalfEven<int32_t>((columns + rows) / 120) + 2, 2, 7);
    const float threshold = Lerp(0.89f, 0.64f, water / 100);
    for (const auto& tile : context.Tiles) {
        if (ShouldCarveCoastTile(context, *tile, coastDepth, threshold)) MarkWaterTile(*tile);
    }
    // The same map gets 3 + 4 + 2 = 9 inlets, within the limits of 4 and 10.
    const int32_t inlets =
        RoundHalfEven<int32_t>(columns * rows / 1200) + static_cast<int32_t>(std::ceil(water / 14)) + 2;
    CreateSeaInlets(context, coastDepth, std::clamp(inlets, 4, 10));
}
