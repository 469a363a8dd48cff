// How a unit comes forward on its journey, day by day. What steps cost are parts of its day.
#pragma once

#include "battle/moves/march.h"

#include <optional>

class Pace {
  public:
    struct Step {
        int32_t cost = Mover::kClosed;
        bool isHindered = false;  // by an enemy beside the hex
    };

    explicit Pace(const Mover& mover) : mover_(mover), day_(mover.MP) {}

    // For troops at sea who go on by land. They have other movement points aboard than ashore, and the two
    // have to be compared: so a day gets as many parts as both can be told in.
    void PlanToLand(const TileMarks& remembered);
    bool isLanding() const { return landed_.has_value(); }
    const March& march() const { return *landed_; }  // how the troops march once they have landed

    Step GetStep(const Tile& tile, bool isTarget) const;
    int32_t GetLandingStep(const Tile& tile) const;  // from a ship
    // The time at which a step ends that begins at `start`. `isDayOver`: the step takes the rest of that day,
    // too, as when troops land.
    int32_t GetEnd(int32_t start, Step step, bool isDayOver) const;

    int32_t day() const { return day_; }
    int32_t perHex() const { return perHex_; }  // what a step costs at least

    // Frozen sea counts as land: troops march over the ice.
    static bool IsSea(const Tile& tile) { return tile.enumType == TileTypes::SEA && !tile.isFrozen; }

  private:
    const Mover& mover_;
    std::optional<March> landed_;
    int32_t day_;
    int32_t perPointNow_ = 1, perPointAshore_ = 1;  // parts of a day for one movement point
    int32_t perHex_ = 1;
};
