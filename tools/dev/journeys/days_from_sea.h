// How many days troops at sea need to any hex, by ship and then by land, if nobody is in their way.
#pragma once

#include "core/units/unit.h"
#include "core/world/tile.h"

#include <cstdint>
#include <set>
#include <vector>

bool IsSea(const Tile& tile);  // not where it is frozen: troops march over ice

// A plain search over the whole map, by which ./dev journeys judges the ways that the game finds.
class DaysFromSea {
  public:
    DaysFromSea(const Unit& unit, const Tile& from);  // the unit is still ashore
    int32_t To(const Tile& tile) const { return days_[size_t(tile.index)].number; }  // 0 where no way leads

  private:
    struct Day {
        int32_t number = 0;
        int32_t left = 0;  // movement points that the unit still has that day
        bool operator<(const Day& other) const {
            return number != other.number ? number < other.number : left > other.left;
        }
    };
    int32_t GetCost(const Tile& from, const Tile& to) const;  // 0 where the way is closed
    void Reach(int32_t hex, Day day);

    const Unit& unit_;
    std::vector<Day> days_;
    std::set<std::pair<Day, int32_t>> open_;
};
