#include "generator/open_rivers.h"

#include "core/world/ground.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "generator/rivers.h"
#include "generator/ways.h"

#include <set>

namespace {

bool IsWalkable(const Tile& tile) {
    return tile.enumType != TileTypes::SEA && tile.enumType != TileTypes::MOUNTAIN &&
           !(Ways::IsRiver(tile) && !tile.Bridge);
}

// Nations from none of whose towns one can walk to another nation's.
size_t CountCutOffNations(const Map& map) {
    std::set<const void*> all, linked;
    TileMarks seen;
    seen.begin(map.links.size());
    for (const auto& town : map.TilesTable) {
        if (!town->IsVictoryPoint || !seen.mark(town->index)) continue;
        std::set<const void*> owners;
        std::vector<const Tile*> open{town.get()};
        while (!open.empty()) {
            const Tile& tile = *open.back();
            open.pop_back();
            if (tile.IsVictoryPoint) owners.insert(tile.OwnerName.word());
            for (const Tile* next : tile.neighbours) {
                if (IsWalkable(*next) && seen.mark(next->index)) open.push_back(next);
            }
        }
        all.insert(owners.begin(), owners.end());
        if (owners.size() > 1) linked.insert(owners.begin(), owners.end());
    }
    return all.size() - linked.size();
}

}  // namespace

Steps LayOpenRivers(Map& map, Random& dice, int32_t targetRivers) {
    constexpr int kMostTries = 5;
    const size_t cutOff = CountCutOffNations(map);
    for (int i = 0; i < kMostTries; ++i) {
        std::vector<Tile*> tiles;
        std::vector<std::pair<Tile*, Ground>> former;
        const TileCallback keep = [&](Tile& tile) { former.emplace_back(&tile, Ground::Of(tile)); };
        co_yield Steps::Until((i + 1.0) / kMostTries,
                              RiverGenerator::LayRivers(map, dice, targetRivers, tiles, keep));
        if (!former.empty() && CountCutOffNations(map) <= cutOff) co_return;
        for (const auto& [hex, ground] : former) ground.GiveTo(*hex);
    }
}
