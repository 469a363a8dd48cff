/*
 * Raises groups of hills in the elevation of the context. Places for them are gathered and weighed
 * once; then each massif draws a seed from that list, preferring middling heights, and piles
 * several overlapping bumps around it. The walk that shifts a bump away from its seed is open to
 * other terrain steps as well. Randomness comes from the context, so changing the number or order
 * of draws changes what is generated after them.
 */
#include "base/numbers.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>
#include <cmath>

namespace {

// The hexes where massifs may rise, each with the worth of its surroundings.
std::vector<ScoredTile> FindHighland(const ScenarioGenerationContext& context) {
    // Border hexes and land within two hexes of a mountain are left out.
    std::vector<ScoredTile> highland;
    for (const auto& tile : context.Tiles) {
        if (IsWaterTile(*tile) || context.GetDistanceToMapBorder(*tile) <= 1) continue;
        if (CountTypeAround(context.Map, *tile, Terrain::Mountain, 2) > 0) continue;
        highland.push_back({tile.get(), 0.08f * static_cast<float>(CountOpenLand(context.Map, *tile, 2)) -
                                            0.12f * static_cast<float>(CountWaterNeighbours(*tile))});
    }
    return highland;
}

Tile* FindHighlandSeed(ScenarioGenerationContext& context, const std::vector<ScoredTile>& highland) {
    BestTile best;
    for (const auto& [tile, surroundings] : highland) {
        // It peaks at 1 where the elevation is 0.44 and falls off both ways: 0.84 gives 0.6.
        const float middling = 1 - std::abs(context.Elevation[*tile] - 0.44f);
        best.Offer(*tile, middling + surroundings + 0.15f * context.NextFloat());
    }
    return best;
}

// Each bump walks from the seed itself, not from the last top, so the bumps stay close together
// and overlap. The amounts shrink as the last argument grows, which makes the sides slope.
void CreateMassif(ScenarioGenerationContext& context, Tile& seed) {
    const int32_t bumps = context.NextInt(0, 3) + 2;
    for (int32_t i = 0; i < bumps; ++i) {
        const int32_t steps = context.NextInt(0, 3) + 1;
        Tile& top = ShiftSeedAcrossOpenLand(context, seed, steps);
        RaiseElevation(context, top, 0.18f, 0);
        RaiseElevation(context, top, 0.12f, 1);
        RaiseElevation(context, top, 0.06f, 2);
        if (context.Request.HillsAmount >= 45) RaiseElevation(context, top, 0.03f, 3);
    }
}

}  // namespace

void CreateHillMassifs(ScenarioGenerationContext& context) {
    const auto amount = static_cast<float>(context.Request.HillsAmount);
    if (amount < 1) return;
    const auto halfBorder = static_cast<float>(context.Map.SizeX + context.Map.SizeY);
    // A map of 60 by 40 with an amount of 50 gets 1 + 3 + 1 = 5 massifs.
    const int32_t massifs =
        RoundHalfEven<int32_t>(halfBorder / 100) + static_cast<int32_t>(std::ceil(amount / 22)) + 1;
    // The worth of the surroundings is reused for all massifs, while elevation is read anew for
    // each seed.
    const std::vector<ScoredTile> highland = FindHighland(context);
    for (int32_t i = 0; i < std::clamp(massifs, 1, 7); ++i) {
        if (Tile* seed = FindHighlandSeed(context, highland)) CreateMassif(context, *seed);
    }
}

// Returns the seed itself if no step is possible. Steps may lead back to hexes already passed.
Tile& ShiftSeedAcrossOpenLand(ScenarioGenerationContext& context, Tile& seed, int32_t steps) {
    Tile* reached = &seed;
    for (int32_t step = 0; step < steps; ++step) {
        BestTile best;
        for (Tile* neighbour : reached->neighbours) {
            if (!IsOpenLand(*neighbour)) continue;
            best.Offer(*neighbour, static_cast<float>(CountOpenLand(context.Map, *neighbour, 1)) -
                                       0.5f * static_cast<float>(CountWaterNeighbours(*neighbour)) +
                                       context.NextFloat());
        }
        // Without open land beside it the walk stays where it is.
        if (best) reached = best;
    }
    return *reached;
}
