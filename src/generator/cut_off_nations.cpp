#include "generator/cut_off_nations.h"

#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "generator/ways.h"

namespace {

bool IsWalkable(const Tile& tile) {
    return tile.enumType != TileTypes::SEA && tile.enumType != TileTypes::MOUNTAIN &&
           !(Ways::IsRiver(tile) && !tile.Bridge);
}

}  // namespace

std::unordered_set<Symbol> FindCutOffNations(const Map& map) {
    std::unordered_set<Symbol> all, linked;
    TileMarks seen;
    seen.begin(map.links.size());
    for (const auto& town : map.TilesTable) {
        if (!town->IsVictoryPoint || !seen.mark(town->index)) continue;
        std::unordered_set<Symbol> owners;
        std::vector<const Tile*> open{town.get()};
        while (!open.empty()) {
            const Tile& tile = *open.back();
            open.pop_back();
            if (tile.IsVictoryPoint) owners.insert(tile.OwnerName);
            for (const Tile* next : tile.neighbours) {
                if (IsWalkable(*next) && seen.mark(next->index)) open.push_back(next);
            }
        }
        all.insert(owners.begin(), owners.end());
        if (owners.size() > 1) linked.insert(owners.begin(), owners.end());
    }
    std::erase_if(all, [&](Symbol nation) { return linked.contains(nation); });
    return all;
}
