// How far troops march from hex to hex: a plain flood, to judge their journeys by.
#pragma once

#include "core/world/tile.h"

#include <cstddef>
#include <cstdint>
#include <vector>

struct Unit;

class Overland {
  public:
    enum class Others { Ignored, Avoided };  // whoever stands on the way

    // The troops march through all countries but neutral ones. If a town is given, they enter no enemy's
    // country either, but for the land that counts as that town's.
    Overland(const Unit& unit, const Tile& from, const Tile* town = nullptr, Others others = Others::Ignored);
    // The steps to the hex, or to its nearest neighbour if that is nearer. kNone where no way leads.
    int32_t To(const Tile& tile) const { return steps_[size_t(tile.index)]; }
    int32_t ToSideOf(const Tile& tile) const;

    static constexpr int32_t kNone = -1;

  private:
    std::vector<int32_t> steps_;
};
