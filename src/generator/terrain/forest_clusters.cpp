// Moist places where forests will gather.
#include "base/numbers.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/forests.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>

namespace {

// The hexes where a forest may gather, each with the worth of the place.
std::vector<ScoredTile> FindForestGround(const ScenarioGenerationContext& context) {
    const float scale = GetForestPatternScaleMultiplier(context.Map);
    std::vector<ScoredTile> ground;
    for (const auto& tile : context.Tiles) {
        if (!IsOpenLand(*tile) || tile->Type == Terrain::Marsh) continue;
        const int32_t openLand = CountOpenLand(context.Map, *tile, 2);
        // Two steps around a hex hold at most 19 hexes with itself, so this drops places shut in
        // by sea, mountains or the edge of the map.
        if (openLand < 8) continue;
        const float pattern = SampleNoise(context, *tile, scale * 0.05f, 519.4f) +
                              0.55f * SampleNoise(context, *tile, scale * 0.12f, 733.1f);
        const auto sea = static_cast<float>(CountTypeAround(context.Map, *tile, Terrain::Sea, 3));
        ground.push_back({tile.get(), 0.58f * pattern + 0.22f * Clamp01(1 - 0.125f * sea) +
                                          0.03f * static_cast<float>(openLand) +
                                          (tile->Type == Terrain::Hill ? 0.12f : 0) -
                                          0.16f * static_cast<float>(CountWaterNeighbours(*tile))});
    }
    return ground;
}

// Draws the middle of a forest. No other forest gathers close to it.
Tile* TakeForestSeed(ScenarioGenerationContext& context, std::vector<ScoredTile>& ground) {
    const int32_t spacing = std::clamp(std::min(context.Map.SizeX, context.Map.SizeY) / 6, 4, 8);
    BestTiles best(8);
    for (const auto& [tile, worth] : ground) {
        // The worth was fixed when the list was made, but moisture is read now, so what earlier
        // forests raised counts here.
        best.Offer(*tile, worth + 0.08f * context.Moisture[*tile] + 0.06f * context.NextFloat());
    }
    Tile* seed = best.Pick(context);
    // The seed is at distance 0 from itself and goes too, so the list shrinks with each forest.
    std::erase_if(ground, [&](const ScoredTile& place) {
        return Utils::GetHeuristicDistance(context.Map, *place.tile, *seed) < spacing;
    });
    return seed;
}

void RaiseMoisture(ScenarioGenerationContext& context, Tile& tile, float amount, int32_t radius) {
    for (const Tile* raised : Utils::GetAllTilesInRadiusAround(context.Map, tile, radius)) {
        float& moisture = context.Moisture[*raised];
        if (!IsWaterTile(*raised)) moisture = Clamp01(moisture + amount);
    }
}

void RaiseForestPatches(ScenarioGenerationContext& context, Tile& seed, bool isLargeMap) {
    int32_t patches = context.NextInt(0, 2) + 1;
    if (isLargeMap && context.NextFloat() < 0.3f) ++patches;
    for (int32_t i = 0; i < patches; ++i) {
        const int32_t steps = context.NextInt(0, 4) + 1;
        // Each patch sets out from the same seed, so the patches lie around it and do not form a
        // chain.
        Tile& patch = ShiftSeedAcrossOpenLand(context, seed, steps);
        // The three circles overlap, so moisture falls off outwards: 0.29 in the middle, 0.11
        // beside it and 0.03 two steps away, less where the limit of 1 cuts in.
        RaiseMoisture(context, patch, 0.18f, 0);
        RaiseMoisture(context, patch, 0.08f, 1);
        RaiseMoisture(context, patch, 0.03f, 2);
    }
}

}  // namespace

// A shorter side of 56 gives 70 / 56 = 1.25. From 70 up the result is 1, and from 50 down it is
// 1.4. The inner maximum rules out a division by zero.
float GetForestPatternScaleMultiplier(const Map& map) {
    return std::clamp(70 / static_cast<float>(std::max(std::min(map.SizeX, map.SizeY), 1)), 1.0f, 1.4f);
}

void CreateForestMoistureClusters(ScenarioGenerationContext& context) {
    const int32_t forests = context.Request.ThickForestAmount + context.Request.ThinForestAmount;
    if (forests < 1) return;
    const int32_t area = context.Map.SizeX * context.Map.SizeY;
    // A map of 60 by 60 with forest amounts of 30 in all gets 2 + 2 + 2 = 6; the integer division
    // rounds 45 / 16 down.
    const int32_t clusters =
        RoundHalfEven<int32_t>(static_cast<float>(area) / 1500) + (forests + 15) / 16 + 2;
    std::vector<ScoredTile> ground = FindForestGround(context);
    // The spacing between forests can use up the ground early, and then fewer forests are made.
    for (int32_t i = 0; i < std::clamp(clusters, 2, 16) && !ground.empty(); ++i) {
        RaiseForestPatches(context, *TakeForestSeed(context, ground), area >= 3600);
    }
}
