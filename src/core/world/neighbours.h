// The hexes that touch one hex. They lie inside its record, so that a search reads them without a detour.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

struct Tile;

class Neighbours {
  public:
    Tile* const* begin() const { return tiles_.data(); }
    Tile* const* end() const { return tiles_.data() + count_; }
    uint8_t size() const { return count_; }
    bool empty() const { return count_ == 0; }
    Tile* operator[](size_t at) const { return tiles_[at]; }
    void push_back(Tile* tile) { tiles_[count_++] = tile; }  // at most six
    void clear() { count_ = 0; }

  private:
    std::array<Tile*, 6> tiles_{};
    uint8_t count_ = 0;
};
