/*
 * Tells how strongly the sea presses on a hex, from 0 for none to 1 at the outer edge. Each side
 * of the map has a ragged coastline made from noise, and each corner a rounded bay; the strongest
 * of these pressures counts. The coast depth, derived from the amount of water or given by the
 * caller, scales both. No dice are thrown and nothing is stored, so hexes can be asked about in
 * any order and give the same answer for the same seed and map.
 */
#include "generator/terrain/sea_pressure.h"

#include "base/numbers.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/terrain/border_side.h"
#include "generator/terrain/noise.h"

#include <algorithm>
#include <cmath>

namespace {

// How far the sea reaches inland at that place of the side.
float GetCoastlineDepthForSide(const ScenarioGenerationRequest& request, int32_t along, int32_t side,
                               int32_t coastDepth) {
    // The second coordinate is fixed for each side, so the depth changes only along the coast and
    // two sides do not share a pattern.
    const auto noise = [&](int32_t y, float scale, float offset) {
        return SampleSeedNoise(request.RuntimeSeed, along, y, scale, offset);
    };
    const auto s = static_cast<float>(side), reach = static_cast<float>(coastDepth);
    const float water = Clamp01(static_cast<float>(request.WaterAmount) / 100);
    // Broad waves set the general course and finer ones roughen it. Raising noise between 0 and 1
    // to a power above 1 makes most values small, so deep bays stay rare.
    const float depth =
        Lerp(1.05f, 1.85f + 0.28f * reach, water) +
        (0.95f + 0.34f * reach) * noise(23 * side + 19, 0.026f, 37.1f * s + 1717.4f) +
        0.85f * noise(29 * side + 61, 0.073f, 41.7f * s + 1839.2f) +
        (0.9f + 1.5f * water) * Power(noise(19 * side + 97, 0.049f, 51.9f * s + 1961.8f), 1.85f) +
        0.9f * Power(noise(13 * side + 143, 0.16f, 44.6f * s + 2083.4f), 2.25f);
    // The upper bound is what the early return for distant hexes relies on; raising it means
    // raising that limit too.
    return std::clamp(depth, 1.1f, reach + 2.8f);
}

float GetSingleBorderSeaPressure(const ScenarioGenerationContext& context, const Tile& tile,
                                 int32_t coastDepth, CoastlineBorderSide borderSide) {
    const int32_t distance = GetDistanceFromBorderSide(context.Map, tile, borderSide);
    // The depth is at most coastDepth + 2.8, the two shifts below add at most 0.7 and 0.45, and
    // the cut-off 1.5. That makes 5.45, so a distance of 6 more than the coast depth gives 0 in
    // any case.
    if (distance >= coastDepth + 6) return 0;  // beyond the deepest coast there is no need for the noise
    const auto side = static_cast<int32_t>(borderSide);
    const auto s = static_cast<float>(side);
    const int32_t along = GetPlaceAlongBorderSide(tile, borderSide);
    // This noise changes with the distance too, so the lines of equal pressure are not mere copies
    // of the coastline.
    const float contour = SampleSeedNoise(context.Request.RuntimeSeed, along, distance + 31 * side + 31,
                                          0.12f, 53.2f * s + 1943.8f);
    const float depth = GetCoastlineDepthForSide(context.Request, along, side, coastDepth) +
                        (contour - 0.5f) * 1.4f +
                        (SampleNoise(context, tile, 0.11f, 47.3f * s + 2141.7f) - 0.5f) * 0.9f;
    if (depth + 1.5f < static_cast<float>(distance)) return 0;
    // With a depth of 3.25, a distance of 1 gives 1 - 1 / 4 = 0.75. The depth can drop to -0.05 at
    // the least, so the divisor stays above zero.
    return Clamp01(1 - static_cast<float>(distance) / (depth + 0.75f));
}

// The noise is sampled by the number of the corner, not by hex, so one corner has the same radius
// for all hexes.
float GetCornerSeaRadius(const ScenarioGenerationContext& context, int32_t coastDepth, int32_t corner) {
    const int32_t seed = context.Request.RuntimeSeed;
    const float wide = SampleSeedNoise(seed, 31 * corner + 27, 43 * corner + 51, 0.16f, 2311.4f);
    const float wider = SampleSeedNoise(seed, 17 * corner + 73, 29 * corner + 97, 0.19f, 2459.8f);
    const auto reach = static_cast<float>(coastDepth);
    return std::clamp((0.4f * reach + 0.9f) * wide + 1.4f + 1.1f * wider * wider, 1.4f, reach + 2.3f);
}

float GetSingleCornerSeaPressure(const ScenarioGenerationContext& context, const Tile& tile,
                                 int32_t coastDepth, int32_t corner) {
    // Corners 0 and 2 lie at the low end of the columns, 0 and 1 at the low end of the rows.
    const auto columns = static_cast<float>(corner % 2 == 0 ? tile.PosX : context.Map.SizeX - 1 - tile.PosX);
    const auto rows = static_cast<float>(corner < 2 ? tile.PosY : context.Map.SizeY - 1 - tile.PosY);
    const float distance = std::sqrt(columns * columns + rows * rows);
    // The radius is at most coastDepth + 2.3, and with the 1.2 below that makes 3.5, so nothing is
    // lost by stopping at 4.
    if (distance >= static_cast<float>(coastDepth + 4)) return 0;  // beyond the widest corner
    const float radius = GetCornerSeaRadius(context, coastDepth, corner);
    return distance > radius + 1.2f ? 0 : Clamp01(1 - distance / (radius + 0.6f));
}

}  // namespace

// The highest pressure is taken, not the sum, so hexes where two sides meet are not flooded twice
// as strongly.
float GetBorderSeaPressure(const ScenarioGenerationContext& context, const Tile& tile, int32_t coastDepth) {
    float pressure = 0;
    for (const CoastlineBorderSide side : kBorderSides) {
        pressure = std::max(pressure, GetSingleBorderSeaPressure(context, tile, coastDepth, side));
    }
    for (int32_t corner = 0; corner < 4; ++corner) {
        pressure = std::max(pressure, GetSingleCornerSeaPressure(context, tile, coastDepth, corner));
    }
    return pressure;
}

float GetInitialSeaPressure(const ScenarioGenerationContext& context, const Tile& tile) {
    const auto water = static_cast<float>(context.Request.WaterAmount);
    // A water amount of 44 gives a depth of 4, none gives 2, and 100 is held at 6.
    return GetBorderSeaPressure(context, tile, std::clamp(RoundHalfEven<int32_t>(water / 22) + 2, 2, 6));
}
