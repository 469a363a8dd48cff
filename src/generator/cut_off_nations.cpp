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

using Tiles = std::vector<const Tile*>;

// All that hangs together with a hex. Shows each hex beside it.
template <typename Visit>
Tiles FindArea(const Tile& start, bool (*isPart)(const Tile&), TileMarks& seen, Visit beside) {
    Tiles area{&start};
    for (size_t i = 0; i < area.size(); ++i) {
        for (const Tile* next : area[i]->neighbours) {
            if (!isPart(*next)) {
                beside(*next);
            } else if (seen.mark(next->index)) {
                area.push_back(next);
            }
        }
    }
    return area;
}

// Where one can walk between towns
std::vector<Tiles> FindLands(const Map& map, TileMarks& seen) {
    std::vector<Tiles> lands;
    for (const auto& town : map.TilesTable) {
        if (town->IsVictoryPoint && seen.mark(town->index))
            lands.push_back(FindArea(*town, IsWalkable, seen, [](const Tile&) {}));
    }
    return lands;
}

}  // namespace

std::unordered_set<Symbol> FindCutOffNations(const Map& map) {
    std::unordered_set<Symbol> all, linked;
    TileMarks seen;
    seen.begin(map.links.size());
    for (const Tiles& land : FindLands(map, seen)) {
        std::unordered_set<Symbol> owners;
        for (const Tile* tile : land) {
            if (tile->IsVictoryPoint) owners.insert(tile->OwnerName);
        }
        all.insert(owners.begin(), owners.end());
        if (owners.size() > 1) linked.insert(owners.begin(), owners.end());
    }
    std::erase_if(all, [&](Symbol nation) { return linked.contains(nation); });
    return all;
}

Seas FindStraits(const Map& map) {
    const auto isSea = [](const Tile& tile) { return tile.enumType == TileTypes::SEA; };
    TileMarks seen;
    seen.begin(map.links.size());
    std::vector<const Tile*> lands(map.links.size());  // of each hex the first of its land
    for (const Tiles& land : FindLands(map, seen)) {
        for (const Tile* tile : land) lands[size_t(tile->index)] = land.front();
    }
    Seas straits;
    for (const auto& tile : map.TilesTable) {
        if (!isSea(*tile) || !seen.mark(tile->index)) continue;
        std::unordered_set<const Tile*> shores;
        const Tiles sea = FindArea(*tile, isSea, seen, [&](const Tile& shore) {
            if (const Tile* land = lands[size_t(shore.index)]) shores.insert(land);
        });
        if (shores.size() > 1) straits.insert(sea.begin(), sea.end());
    }
    return straits;
}

bool IsBeside(const Tile& tile, const Seas& seas) {
    return std::ranges::any_of(tile.neighbours, [&](const Tile* next) { return seas.contains(next); });
}
