/*
 * Sets up the grids, dice and list of regions that the stages of one generation share, and answers
 * their small questions about hexes. The dice start from the request's seed, so the same seed and
 * the same order of calls give the same draws.
 */
#include "generator/context.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"

#include <algorithm>

ScenarioGenerationContext::ScenarioGenerationContext(GameData& game, const ScenarioGenerationRequest& request)
    : Map(*game.map),
      Request(request),
      Tiles(Map.TilesTable),
      Random(static_cast<uint32_t>(request.RuntimeSeed)),
      Elevation(Map.SizeX, Map.SizeY),
      Moisture(Map.SizeX, Map.SizeY),
      Regions(Map.SizeX, Map.SizeY),
      SiteGround(Map.SizeX, Map.SizeY),
      Center{static_cast<float>(Map.SizeX - 1) * 0.5f, static_cast<float>(Map.SizeY - 1) * 0.5f} {
    std::fill(Regions.begin(), Regions.end(), UnassignedRegionIndex);
    for (const auto& player : game.listOfPlayers) {
        // The index is read before the entry is added, so it equals the entry's place in the list:
        // 0 for the first player, 1 for the second.
        PlayerRegions.push_back({player.get(), static_cast<int32_t>(PlayerRegions.size())});
    }
}

float ScenarioGenerationContext::NextFloat() {
    return static_cast<float>(Random.unitDouble());
}

int32_t ScenarioGenerationContext::NextInt(int32_t minInclusive, int32_t maxExclusive) {
    if (minInclusive != maxExclusive) return Random.range(minInclusive, maxExclusive);
    Random.next();
    return minInclusive;
}

void ScenarioGenerationContext::SetRegionIndex(const Tile& tile, int32_t index) {
    Regions[tile] = index;
}

int32_t ScenarioGenerationContext::GetRegionIndex(const Tile& tile) const {
    return Regions[tile];
}

int32_t ScenarioGenerationContext::GetDistanceToMapBorder(const Tile& tile) const {
    // On a map of 10 by 8, column 2 and row 6 give the least of 2, 7, 6 and 1, which is 1.
    return std::min<int32_t>({tile.PosX, Map.SizeX - 1 - tile.PosX, tile.PosY, Map.SizeY - 1 - tile.PosY});
}
