#include "generator/open_rivers.h"

#include "core/world/ground.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "generator/cut_off_nations.h"
#include "generator/rivers.h"

#include <map>

namespace {

// The hexes of a river, each with the ground that it had before, or would have if the river were laid again.
using River = std::vector<std::pair<Tile*, Ground>>;

void Toggle(River& river) {
    for (auto& [hex, other] : river) {
        const Ground now = Ground::Of(*hex);
        other.GiveTo(*hex);
        other = now;
    }
}

}  // namespace

Steps LayOpenRivers(Map& map, Random& dice, int32_t targetRivers) {
    constexpr int kMostTries = 10, kTriesForAll = 5;  // after these tries for all rivers a single one will do
    const size_t cutOff = FindCutOffNations(map).size(), outOfReach = CountTownsOutOfReach(map);
    for (int i = 0; i < kMostTries; ++i) {
        const double progress = (i + 1.0) / kMostTries;
        std::vector<Tile*> tiles;
        std::map<size_t, River> rivers;  // by the number of tiles when each river began
        const TileCallback keep = [&](Tile& tile) {
            rivers[tiles.size()].emplace_back(&tile, Ground::Of(tile));
        };
        co_yield Steps::Until(
            progress, RiverGenerator::LayRivers(map, dice, i < kTriesForAll ? targetRivers : 1, tiles, keep));
        const bool linksNations = FindCutOffNations(map).size() <= cutOff;
        if (linksNations && !rivers.empty() && CountTownsOutOfReach(map) <= outOfReach) co_return;
        for (auto& [end, river] : rivers) Toggle(river);
        if (!linksNations) continue;
        bool hasRiver = false;
        for (auto& [end, river] : rivers) {
            co_yield progress;
            Toggle(river);
            const bool isOpen = CountTownsOutOfReach(map) <= outOfReach;
            if (!isOpen) Toggle(river);
            hasRiver |= isOpen;
        }
        if (hasRiver) co_return;
    }
}
