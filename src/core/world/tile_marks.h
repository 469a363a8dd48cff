// Marks for searches over the map. Beginning anew costs nothing: a mark counts only with the current stamp.
#pragma once

#include "core/world/tile.h"

#include <algorithm>
#include <cstdint>
#include <vector>

class TileMarks {
  public:
    void begin(size_t tiles) {
        if (stamps_.size() != tiles || ++stamp_ == 0) {
            stamps_.assign(tiles, 0);
            stamp_ = 1;
        }
    }
    // True the first time since begin().
    bool mark(const Tile& tile) {
        uint32_t& stamp = stamps_[static_cast<size_t>(tile.index)];
        if (stamp == stamp_) return false;
        stamp = stamp_;
        return true;
    }
    bool isMarked(const Tile& tile) const { return stamps_[static_cast<size_t>(tile.index)] == stamp_; }

  private:
    std::vector<uint32_t> stamps_;
    uint32_t stamp_ = 0;
};
