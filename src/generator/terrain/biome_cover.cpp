// What covers the land: every hex that is neither water nor mountain gets a score, and the amounts asked for
// decide how many of the best are wooded.
#include "base/numbers.h"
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

float Share(int32_t amount) {
    return static_cast<float>(amount) / 100;
}

// Two noise samples at different scales carry most of the score, and moisture draws forests to the
// places that were made moist. Sea within three steps lowers it: four such hexes halve the 0.18 of
// that term, and from eight on it is 0. Each call takes one random number.
float ScoreCover(ScenarioGenerationContext& context, Tile& tile, float patternScale) {
    const auto sea = static_cast<float>(CountTypeAround(context.Map, tile, Terrain::Sea, 3));
    return 0.42f * SampleNoise(context, tile, patternScale * 0.05f, 947.1f) +
           0.28f * SampleNoise(context, tile, patternScale * 0.13f, 1201.7f) +
           0.18f * Clamp01(1 - 0.125f * sea) + 0.18f * context.Moisture[tile] +
           (tile.Type == Terrain::Hill ? 0.08f : 0) - 0.08f * context.Elevation[tile] -
           0.04f * static_cast<float>(CountWaterNeighbours(tile)) + 0.08f * context.NextFloat();
}

// The lowest scores make the desert.
void ApplyDesertCover(const ScenarioGenerationContext& context, Tile& tile, float score) {
    const int32_t rocks = context.Request.DesertRockAmount, dunes = context.Request.DunesAmount;
    const bool isHill = tile.Type == Terrain::Hill;
    const bool isHigh = isHill || context.Elevation[tile] > 0.46f;
    // An amount of 50 puts the limit halfway, at 0.245 for rocks and 0.315 for dunes. High ground
    // that misses the first limit can still become dunes unless it is a hill.
    if (rocks > 0 && isHigh && score < Lerp(0.14f, 0.35f, Share(rocks))) {
        tile.Name = Terrain::DesertRocks;
        // Only the name tells the rocks apart from here on; a hill loses its type and counts as a
        // plain.
        tile.Type = Terrain::Plain;
    } else if (dunes > 0 && !isHill && score < Lerp(0.18f, 0.45f, Share(dunes))) {
        tile.Name = Terrain::Dunes;
        tile.Type = Terrain::Plain;
    }
}

// The best hexes become thick forest, the next plains thin forest, and what else scores high bocage.
void ApplyForestCoverageTargets(const ScenarioGenerationRequest& request, std::vector<ScoredTile>& land) {
    const auto eligible = static_cast<float>(land.size());
    const auto wanted = [eligible](int32_t amount) {
        return RoundHalfEven<size_t>(Share(amount) * eligible);
    };
    // Thick forest is a limit on the place in the sorted list, while thin forest is a number that
    // is used up. With 200 hexes, amounts of 10 and 20 give the first 20 places and then up to 40
    // plains.
    const size_t thick = std::min(wanted(request.ThickForestAmount), land.size());
    size_t thin = wanted(request.ThinForestAmount);
    const float bocageThreshold = Lerp(0.78f, 0.46f, Share(request.BocageAmount));
    SortBestFirst(land);
    for (size_t i = 0; i < land.size(); ++i) {
        Tile& tile = *land[i].tile;
        // A hill among the best takes up a thick place but keeps its type and changes only its
        // name. Further down, hills stay bare and use up none of the thin forest.
        if (tile.Type == Terrain::Hill) {
            if (i < thick) tile.Name = Terrain::HillForest;
        } else if (i < thick) {
            tile.Name = tile.Type = Terrain::ThickForest;
        } else if (thin > 0) {
            tile.Name = tile.Type = Terrain::ThinForest;
            --thin;
        } else if (request.BocageAmount > 0 && land[i].score > bocageThreshold &&
                   CountWaterNeighbours(tile) <= 1) {
            tile.Name = tile.Type = Terrain::Bocage;
        }
    }
}

}  // namespace

void ApplyBiomeCover(ScenarioGenerationContext& context) {
    const float patternScale = GetForestPatternScaleMultiplier(context.Map);
    const bool isDesert = context.Request.Season == Terrain::DesertSeason;
    std::vector<ScoredTile> land;
    for (const auto& tile : context.Tiles) {
        if (!IsOpenLand(*tile)) continue;
        const float score = ScoreCover(context, *tile, patternScale);
        // Desert limits are fixed, so each hex can be decided at once. Forests are a share of all
        // the land, so every score must be known before the first tree is set.
        if (isDesert) {
            ApplyDesertCover(context, *tile, score);
        } else {
            land.push_back({tile.get(), score});
        }
    }
    if (!isDesert) ApplyForestCoverageTargets(context.Request, land);
}
