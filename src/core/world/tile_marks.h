// Marks for searches over the map. Beginning anew costs nothing: a mark counts only with the current stamp.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

class TileMarks {
  public:
    void begin(size_t hexes) {
        if (stamps_.size() != hexes || ++stamp_ == 0) {
            stamps_.assign(hexes, 0);
            stamp_ = 1;
        }
    }
    // True the first time since begin().
    bool mark(int32_t index) {
        uint32_t& stamp = stamps_[static_cast<size_t>(index)];
        if (stamp == stamp_) return false;
        stamp = stamp_;
        return true;
    }
    bool isMarked(int32_t index) const { return stamps_[static_cast<size_t>(index)] == stamp_; }

  private:
    std::vector<uint32_t> stamps_;
    uint32_t stamp_ = 0;
};
