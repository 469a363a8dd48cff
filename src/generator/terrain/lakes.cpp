// Lakes grow from hollows, a hex at a time, and then reach out in a few lobes.
#include "base/numbers.h"
#include "core/world/map.h"
#include "generator/context.h"
#include "generator/scores.h"
#include "generator/surroundings.h"
#include "generator/terrain/noise.h"
#include "generator/terrain/steps.h"

#include <algorithm>
#include <cmath>

namespace {

using Water = std::vector<Tile*>;  // in the order in which it was flooded

int32_t Count(const Water& water) {
    return static_cast<int32_t>(water.size());
}

// Low ground counts most, and moisture a quarter as much. Hexes next to the border are left out,
// so lakes do not begin at the edge.
Tile* FindBestLakeSeed(ScenarioGenerationContext& context) {
    BestTile best;
    for (const auto& tile : context.Tiles) {
        if (IsWaterTile(*tile) || context.GetDistanceToMapBorder(*tile) < 2) continue;
        best.Offer(*tile, 1 - context.Elevation[*tile] + 0.25f * context.Moisture[*tile] +
                              0.05f * context.NextFloat());
    }
    return best;
}

// The land along a growing lake, each hex with its own worth.
class Shore {
  public:
    // The context is kept by reference and must outlive the shore.
    explicit Shore(const ScenarioGenerationContext& context)
        : context_(context),
          isKnown_(context.Map.SizeX, context.Map.SizeY),
          waterBeside_(context.Map.SizeX, context.Map.SizeY) {}

    // Water has come up to the hex.
    void Add(Tile& tile) {
        // On the first visit all water around the hex is counted; after that each call adds one.
        // So a hex must be marked as water before its neighbours are added, and once per
        // neighbour, or the counts go wrong. A hex first met beside two hexes of water holds 2,
        // and 3 after the next one is flooded.
        if (std::exchange(isKnown_[tile], 1)) {
            ++waterBeside_[tile];
            return;
        }
        waterBeside_[tile] = static_cast<uint8_t>(CountWaterNeighbours(tile));
        // Such a hex stays known but never becomes a candidate.
        if (!CanBecomeWater(tile)) return;
        hollows_.push_back({&tile, 0.55f * (1 - context_.Elevation[tile]) +
                                       0.2f * SampleNoise(context_, tile, 0.16f, 411.7f)});
    }
    // Takes one of the lowest and wettest hexes away.
    Tile* Take(ScenarioGenerationContext& context) {
        // Returns null once no candidates are left.
        BestTiles best(4);
        for (const auto& [tile, worth] : hollows_) {
            const auto water = static_cast<float>(waterBeside_[*tile]);
            // Water on several sides raises the score by 0.18 each, which fills bays and keeps the
            // lake compact. The random part is drawn anew on each call.
            best.Offer(*tile, worth + 0.18f * water + 0.15f * context.NextFloat());
        }
        Tile* taken = best.Pick(context);
        // Since the hex also stays known, it cannot come back and be flooded twice.
        std::erase_if(hollows_, [taken](const ScoredTile& hollow) { return hollow.tile == taken; });
        return taken;
    }

  private:
    const ScenarioGenerationContext& context_;
    TileGrid<uint8_t> isKnown_;
    TileGrid<uint8_t> waterBeside_;  // hexes of water beside each known one
    std::vector<ScoredTile> hollows_;
};

// Returns just the hexes flooded here, which may be fewer than asked for, or none.
Water GrowWaterCluster(ScenarioGenerationContext& context, Tile& seed, int32_t size) {
    Shore shore(context);
    // A water seed belongs to an existing lake, so growth starts from its neighbours and the seed
    // is not counted. A land seed is itself the first candidate.
    if (IsWaterTile(seed)) {
        for (Tile* neighbour : seed.neighbours) shore.Add(*neighbour);
    } else {
        shore.Add(seed);
    }
    Water cluster;
    while (Count(cluster) < size) {
        Tile* tile = shore.Take(context);
        if (!tile) break;
        MarkWaterTile(*tile);
        cluster.push_back(tile);
        for (Tile* neighbour : tile->neighbours) shore.Add(*neighbour);
    }
    return cluster;
}

// A hex of the lake with much land around it.
Tile* FindLakeLobeSeed(ScenarioGenerationContext& context, const Water& lake) {
    BestTile best;
    for (Tile* tile : lake) {
        const int32_t land = tile->neighbours.size() - CountWaterNeighbours(*tile);
        if (land > 0) best.Offer(*tile, static_cast<float>(land) + context.NextFloat());
    }
    return best;
}

// What is left of the budget is shared among the lobes still to come, so that a stunted lobe
// passes its rest on. A budget of 7 gives three lobes of 2, 2 and 3 hexes if all grow fully.
void AddLakeLobes(ScenarioGenerationContext& context, Water& lake, int32_t budget) {
    const int32_t lobes = std::clamp((budget + 4) / 5 + 1, 1, 3);
    for (int32_t left = lobes; left > 0 && budget > 0; --left) {
        Tile* seed = FindLakeLobeSeed(context, lake);
        if (!seed) return;
        const Water lobe = GrowWaterCluster(context, *seed, std::max(budget / left, 1));
        // Later lobes may sprout from earlier ones.
        for (Tile* tile : lobe) lake.push_back(tile);
        budget -= Count(lobe);
    }
}

}  // namespace

void CreateLakes(ScenarioGenerationContext& context) {
    const int32_t water = context.Request.WaterAmount;
    const bool hasSeas = context.Request.GenerateSeas;
    // In 64 bits, so that the product with the amount of water does not overflow.
    const int64_t area = int64_t(context.Map.SizeX) * context.Map.SizeY;
    // The number of hexes to flood in all. A map of 50 by 40 with a water amount of 30 gets 240,
    // or 90 if there are seas as well.
    auto budget = RoundHalfEven<int32_t>((hasSeas ? 0.0015f : 0.004f) * static_cast<float>(area * water));
    if (budget < 1) return;
    const int32_t wanted = std::clamp((water + 17) / 18 + 1, 1, hasSeas ? 5 : 7);
    // Dividing by three keeps small budgets from being scattered: 5 hexes make one lake, whatever
    // number is wanted.
    for (int32_t left = std::min(wanted, std::max(budget / 3, 1)); left > 0 && budget > 0; --left) {
        Tile* seed = FindBestLakeSeed(context);
        if (!seed) return;
        const int32_t share = std::max(budget / left, 1);
        const int32_t size = std::min(share + context.NextInt(0, share <= 3 ? 2 : share / 2 + 1), budget);
        // About three quarters go into the body and the rest into lobes: a size of 100 makes a
        // body of 75. Even a size of 1 leaves one hex for the body.
        Water lake = GrowWaterCluster(context, *seed, std::max(size - std::max(size / 4, 1), 1));
        if (!lake.empty()) AddLakeLobes(context, lake, size - Count(lake));
        // The lobes are included here, as they were appended to the lake.
        budget -= Count(lake);
    }
}
