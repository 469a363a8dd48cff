/*
 * Gives the searches for sites their arithmetic and a ranking of hexes in which equal scores have
 * a settled order.
 */
#include "generator/scores.h"

#include "core/world/tile.h"

#include <algorithm>
#include <cmath>

namespace {

// The index breaks ties, because std::sort may otherwise leave equal scores in any order.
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

// When full, the worst entry is dropped: 9, 7, 4 offered an 8 become 9, 8, 7. Only strictly lower
// scores move back, so of equals the earlier stays ahead.
void BestTiles::Insert(ScoredTile tile) {
    if (count_ < choices_) ++count_;
    size_t place = count_ - 1;
    for (; place > 0 && best_[place - 1].score < tile.score; --place) best_[place] = best_[place - 1];
    best_[place] = tile;
}

Tile* BestTiles::Pick(ScenarioGenerationContext& context) const {
    if (count_ == 0) return nullptr;
    return best_[static_cast<size_t>(context.NextInt(0, static_cast<int32_t>(count_)))].tile;
}
