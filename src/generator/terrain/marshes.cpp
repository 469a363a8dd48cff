// Wet ground along rivers and coasts.
#include "base/numbers.h"
#include "core/world/map.h"
#include "generator/scores.h"
#include "generator/stages.h"
#include "generator/surroundings.h"
#include "generator/terrain/noise.h"
#include "generator/terrain_words.h"

#include <algorithm>

namespace {

// Rivers must already be on the map, since nearness to them is part of the test.
bool IsValidMarsh(const Map& map, Tile& tile) {
    if (tile.IsVictoryPoint || tile.Railroad || tile.Bridge) return false;
    static const Symbol kNever[] = {
        Terrain::Road, Terrain::Sea,     Terrain::River,   Terrain::Mountain, Terrain::Hill,
        Terrain::City, Terrain::Airport, Terrain::Factory, Terrain::Harbour,  Terrain::ThickForest};
    if (std::find(std::begin(kNever), std::end(kNever), tile.Type) != std::end(kNever)) return false;
    // One hex of river or water directly beside is enough; at a distance of two it takes two hexes
    // of the same type.
    return CountNeighboursOfType(tile, Terrain::River) > 0 || CountWaterNeighbours(tile) > 0 ||
           CountTypeAround(map, tile, Terrain::River, 2) >= 2 ||
           CountTypeAround(map, tile, Terrain::Sea, 2) >= 2;
}

// Direct neighbours weigh far more than the wider surroundings, and the noise breaks up what would
// otherwise be even bands along the water.
float ScoreMarsh(const Map& map, Tile& tile, int32_t seed) {
    const auto near = [&tile](Symbol type) { return static_cast<float>(CountNeighboursOfType(tile, type)); };
    const auto around = [&](Symbol type) { return static_cast<float>(CountTypeAround(map, tile, type, 2)); };
    float score = 0.5f * near(Terrain::River) + 0.35f * near(Terrain::Sea) + 0.12f * around(Terrain::River) +
                  0.08f * around(Terrain::Sea) + 0.18f * near(Terrain::Marsh) +
                  0.18f * SampleSeedNoise(seed, tile.PosX, tile.PosY, 0.14f, 1403.9f);
    if (tile.Type == Terrain::ThinForest) score -= 0.08f;
    if (tile.Type == Terrain::Bocage) score += 0.04f;
    return score;
}

}  // namespace

void ScenarioTerrainStage::FinalizeBiomesAfterRivers(Map& map, const ScenarioGenerationRequest& request) {
    if (request.MarshAmount < 1 || request.Season == Terrain::DesertSeason) return;
    std::vector<ScoredTile> wet;
    // All hexes are scored before any is changed, so new marshes do not influence each other and
    // the order of tiles does not matter to the scores.
    for (const auto& tile : map.TilesTable) {
        if (!IsValidMarsh(map, *tile)) continue;
        const float score = ScoreMarsh(map, *tile, request.RuntimeSeed);
        if (score >= 0.55f) wet.push_back({tile.get(), score});
    }
    const auto amount = static_cast<float>(request.MarshAmount);
    // A floor for maps with little wet ground. With an amount of 60 it is 11, and the share is
    // 0.292: of 100 wet hexes 29 become marsh, of 20 it is 11 instead of 6.
    const size_t least = RoundHalfEven<size_t>(amount / 6) + 1;
    const auto wanted =
        RoundHalfEven<size_t>(Lerp(0.1f, 0.42f, amount / 100) * static_cast<float>(wet.size()));
    SortBestFirst(wet);
    // Bounded by the size of the list, so that resizing cannot add empty entries.
    wet.resize(std::min(wet.size(), std::max(least, wanted)));
    // Name and type are changed together to keep them in agreement.
    for (const ScoredTile& marsh : wet) marsh.tile->Name = marsh.tile->Type = Terrain::Marsh;
}
