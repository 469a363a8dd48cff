// How searches weigh hexes against each other.
#pragma once

#include "generator/context.h"

#include <array>
#include <cstddef>
#include <vector>

constexpr float Clamp01(float value) {
    return value < 0 ? 0 : value > 1 ? 1 : value;
}
constexpr float Lerp(float from, float to, float share) {
    return from + (to - from) * Clamp01(share);
}
// Computed in double precision, which hides that mathematical libraries differ in the last digit.
float Power(float base, float exponent);

// The direction from one place to another, of length 1; nowhere when they are the same.
GridPoint DirectionTo(GridPoint from, GridPoint to);
GridPoint PlaceOf(const Tile& tile);
constexpr float Dot(GridPoint a, GridPoint b) {
    return a.column * b.column + a.row * b.row;
}

struct ScoredTile {
    Tile* tile;
    float score;
};
// Equally good hexes stand in the order of the map.
void SortBestFirst(std::vector<ScoredTile>& tiles);

// The best of all hexes that are offered; of equally good ones the first.
class BestTile {
  public:
    void Offer(Tile& tile, float score) {
        if (best_ && score <= score_) return;
        best_ = &tile;
        score_ = score;
    }
    operator Tile*() const { return best_; }

  private:
    Tile* best_ = nullptr;
    float score_ = 0;
};

// Keeps the best few of all hexes that are offered, to pick one of them by chance. Of equally good ones the
// first stay.
class BestTiles {
  public:
    explicit BestTiles(size_t choices) : choices_(choices) {}  // at most 8
    void Offer(Tile& tile, float score) {
        if (count_ < choices_ || score > best_[count_ - 1].score) Insert({&tile, score});
    }
    Tile* Pick(ScenarioGenerationContext& context) const;  // null, without a draw, when nothing was offered

  private:
    void Insert(ScoredTile tile);

    std::array<ScoredTile, 8> best_;
    size_t choices_;
    size_t count_ = 0;
};
