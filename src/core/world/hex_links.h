// The neighbours of every hex in one flat table, for searches that walk over thousands of hexes: over a whole
// map of 300 x 220 they take a third of the time that the way over the records takes. A hex's index is column
// x rows + row.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

struct Tile;

class HexLinks {
  public:
    void clear() {
        rows_.clear();
        tiles_.clear();
    }
    void reserve(size_t hexes) {
        rows_.reserve(hexes);
        tiles_.reserve(hexes);
    }
    void add(Tile& tile);  // hexes come in the order of their index

    size_t size() const { return rows_.size(); }
    std::span<const int32_t> of(int32_t index) const {
        const Row& row = rows_[static_cast<size_t>(index)];
        return {row.neighbours.data(), static_cast<size_t>(row.count)};
    }
    Tile& tile(int32_t index) const { return *tiles_[static_cast<size_t>(index)]; }

  private:
    struct Row {  // half a cache line
        int32_t count = 0;
        std::array<int32_t, 7> neighbours{};
    };
    std::vector<Row> rows_;
    std::vector<Tile*> tiles_;
};
