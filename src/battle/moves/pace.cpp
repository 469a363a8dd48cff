/*
 * Turns movement points into parts of a day and adds them up along a journey. Until PlanToLand is
 * called, one point is one part and days aren't rounded.
 */
#include "battle/moves/pace.h"

void Pace::PlanToLand(const TileMarks& remembered) {
    landed_.emplace(mover_.unit, &remembered);
    // Each scale is the other side's points. With 6 points aboard and 4 ashore a day has 24 parts:
    // 4 per point at sea, 6 on land.
    perPointNow_ = std::max(landed_->mover().MP, 1);
    perPointAshore_ = std::max(mover_.MP, 1);
    day_ = perPointNow_ * perPointAshore_;
    perHex_ = std::min(perPointNow_, perPointAshore_);
}

Pace::Step Pace::GetStep(const Tile& tile, bool isTarget) const {
    const bool isAshore = landed_ && !IsSea(tile);
    const Mover& mover = isAshore ? landed_->mover() : mover_;
    const int32_t points = mover.GetStep(tile, isTarget);
    if (points == Mover::kClosed || points > mover.MP) return {};  // no turn is long enough for it
    return {points * (isAshore ? perPointAshore_ : perPointNow_), mover.IsHindered(tile, points)};
}

int32_t Pace::GetLandingStep(const Tile& tile) const {
    const int32_t points = mover_.GetStep(tile, true);
    return points == Mover::kClosed ? points : points * perPointNow_;
}

int32_t Pace::GetEnd(int32_t start, Step step, bool isDayOver) const {
    // This return also keeps a day of 0 parts away from the divisions below.
    if (!landed_) return start + (step.isHindered ? day_ : step.cost);
    const auto nextDay = [this](int32_t time) { return (time + day_ - 1) / day_ * day_; };
    // A unit begins no step for which the rest of its day is too short.
    const int32_t end = (start % day_ + step.cost > day_ ? nextDay(start) : start) + step.cost;
    return step.isHindered || isDayOver ? nextDay(end) : end;
}
