/*
 * Makes hexes near water and on low ground wetter, and land drier in the desert season, adding to
 * the moisture already there in one pass.
 */
#include "core/world/hex_grid.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>

// The result depends on the order of hexes, since none gets wetter than 1.
void SpreadMoistureFromWater(ScenarioGenerationContext& context) {
    for (const auto& tile : context.Tiles) {
        if (IsWaterTile(*tile)) {
            for (const Tile* near : Utils::GetAllTilesInRadiusAround(context.Map, *tile, 2)) {
                // At least 1, to avoid dividing by zero for the hex itself. A neighbour gains
                // 0.25, a hex two away 0.125.
                const int32_t distance = std::max(Utils::GetHeuristicDistance(context.Map, *tile, *near), 1);
                context.Moisture[*near] =
                    Clamp01(context.Moisture[*near] + 0.25f / static_cast<float>(distance));
            }
            continue;
        }
        float& moisture = context.Moisture[*tile];
        moisture = Clamp01(moisture + 0.25f * (1 - context.Elevation[*tile]));
        // Applied after the first clamp, so land in the desert season ends at 0.82 at most until
        // later water adds to it.
        if (context.Request.Season == Terrain::DesertSeason) moisture = Clamp01(moisture - 0.18f);
    }
}
