/*
 * Turns the elevation field into mountains, hills and plains, and leaves hexes that are already
 * sea alone. The first pass makes every other hex a mountain or a plain, the second makes hills
 * where height or neighbours speak for them, and a last step adds hills up to the share asked for.
 * The order matters, because each later step counts the mountains and hills that are there by
 * then.
 */
#include "base/numbers.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/steps.h"
#include "generator/terrain_words.h"

#include <algorithm>

namespace {

void Make(Tile& tile, Symbol kind) {
    tile.Name = tile.Type = kind;
}

// Hills gather around mountains and around hills that were made before them.
bool IsHill(const ScenarioGenerationContext& context, Tile& tile, float threshold) {
    const float elevation = context.Elevation[tile];
    if (elevation >= threshold) return true;
    // With a threshold of 0.60, a height of 0.53 is enough beside a mountain, and 0.55 with three
    // hills within two steps.
    if (elevation >= threshold - 0.08f && CountNeighboursOfType(tile, Terrain::Mountain) > 0) return true;
    return elevation >= threshold - 0.06f && CountTypeAround(context.Map, tile, Terrain::Hill, 2) >= 3;
}

// Turns further land into hills until their share is what was asked for.
void EnsureHillCoverage(ScenarioGenerationContext& context, float hillFactor) {
    if (hillFactor <= 0) return;
    std::vector<ScoredTile> candidates;
    size_t hills = 0;
    for (const auto& tile : context.Tiles) {
        if (!IsOpenLand(*tile)) continue;
        if (tile->Type == Terrain::Hill) {
            ++hills;
            continue;
        }
        const auto count = [](int32_t number) { return static_cast<float>(number); };
        candidates.push_back(
            {tile.get(), 1.35f * context.Elevation[*tile] +
                             0.12f * count(CountNeighboursOfType(*tile, Terrain::Hill)) +
                             0.035f * count(CountTypeAround(context.Map, *tile, Terrain::Hill, 2)) +
                             0.08f * count(CountNeighboursOfType(*tile, Terrain::Mountain)) +
                             0.01f * count(CountOpenLand(context.Map, *tile, 2)) -
                             0.1f * count(CountWaterNeighbours(*tile)) +
                             0.08f * SampleNoise(context, *tile, 0.09f, 1607.3f)});
    }
    // Sea and mountains are left out of the share. With 100 eligible hexes, a factor of 0.3 and 12
    // hills, the 18 best candidates are turned.
    const size_t eligible = hills + candidates.size();
    const auto wanted = RoundHalfEven<size_t>(static_cast<float>(eligible) * hillFactor);
    // Surplus hills stay, and the unsigned subtraction below cannot wrap.
    if (wanted <= hills) return;
    SortBestFirst(candidates);
    candidates.resize(std::min(candidates.size(), wanted - hills));
    // The scores were taken before any of these changes, so the new hills do not attract one
    // another.
    for (const ScoredTile& candidate : candidates) Make(*candidate.tile, Terrain::Hill);
}

}  // namespace

void ApplyElevationTypes(ScenarioGenerationContext& context) {
    const bool hasMountains = context.Request.MountainAmount >= 1;
    const float mountainThreshold =
        Lerp(0.96f, 0.72f, static_cast<float>(context.Request.MountainAmount) / 100);
    const float hillFactor = Clamp01(static_cast<float>(context.Request.HillsAmount) / 100);
    // The power makes small amounts lower the threshold sooner: a factor of 0.16 counts as about
    // 0.25.
    const float hillThreshold = Lerp(0.82f, hasMountains ? 0.50f : 0.46f, Power(hillFactor, 0.75f));
    for (const auto& tile : context.Tiles) {
        if (IsWaterTile(*tile)) continue;
        const bool isMountain = hasMountains && context.Elevation[*tile] >= mountainThreshold;
        Make(*tile, isMountain ? Terrain::Mountain : Terrain::Plain);
    }
    for (const auto& tile : context.Tiles) {
        if (IsOpenLand(*tile) && IsHill(context, *tile, hillThreshold)) Make(*tile, Terrain::Hill);
    }
    EnsureHillCoverage(context, hillFactor);
}
