#include "generator/open_rivers.h"

#include "core/world/ground.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/cut_off_nations.h"
#include "generator/rivers.h"

Steps LayOpenRivers(Map& map, Random& dice, int32_t targetRivers) {
    constexpr int kMostTries = 10, kTriesForAll = 5;  // then a single river will do
    const size_t cutOff = FindCutOffNations(map).size(), outOfReach = CountTownsOutOfReach(map);
    for (int i = 0; i < kMostTries; ++i) {
        std::vector<Tile*> tiles;
        std::vector<std::pair<Tile*, Ground>> former;
        const TileCallback keep = [&](Tile& tile) { former.emplace_back(&tile, Ground::Of(tile)); };
        co_yield Steps::Until(
            (i + 1.0) / kMostTries,
            RiverGenerator::LayRivers(map, dice, i < kTriesForAll ? targetRivers : 1, tiles, keep));
        if (!former.empty() && FindCutOffNations(map).size() <= cutOff &&
            CountTownsOutOfReach(map) <= outOfReach)
            co_return;
        for (const auto& [hex, ground] : former) ground.GiveTo(*hex);
    }
}
