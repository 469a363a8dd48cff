#include "generator/scores.h"

#include "core/world/tile.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsBetter(const ScoredTile& a, const ScoredTile& b) {
    return a.score != b.score ? a.score > b.score : a.tile->index < b.tile->index;
}

}  // namespace

float Power(float base, float exponent) {
    return static_cast<float>(std::pow(static_cast<double>(base), static_cast<double>(exponent)));
}

GridPoint PlaceOf(const Tile& tile) {
    return {static_cast<float>(tile.PosX), static_cast<float>(tile.PosY)};
}

GridPoint DirectionTo(GridPoint from, GridPoint to) {
    const GridPoint way{to.column - from.column, to.row - from.row};
    const float length = std::sqrt(Dot(way, way));
    if (length <= 0.00001f) return {};
    return {way.column / length, way.row / length};
}

void SortBestFirst(std::vector<ScoredTile>& tiles) {
    std::sort(tiles.begin(), tiles.end(), IsBetter);
}

Tile* PickAmongBest(ScenarioGenerationContext& context, std::vector<ScoredTile>& tiles, int32_t choices) {
    if (tiles.empty()) return nullptr;
    const auto count = static_cast<int32_t>(tiles.size());
    const auto picked = tiles.begin() + context.NextInt(0, std::min(choices, count));
    std::nth_element(tiles.begin(), picked, tiles.end(), IsBetter);
    return picked->tile;
}
