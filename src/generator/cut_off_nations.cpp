/*
 * Floods the map from its towns to learn who can reach whom. One flood goes by land alone and
 * gathers the owners of each walkable area, from which the cut-off nations follow. The other,
 * Spread, takes its rules of movement from the caller and serves the questions that include the
 * sea. Both follow the hexes' neighbours and mark hexes by index, so these must be up to date
 * beforehand.
 */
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

bool IsSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA;
}

// All towns that pass, and all hexes to which `leadsOn` leads from them.
template <typename IsStart, typename LeadsOn>
TileMarks Spread(const Map& map, IsStart isStart, LeadsOn leadsOn) {
    TileMarks found;
    found.begin(map.links.size());
    std::vector<const Tile*> open;
    for (const auto& town : map.TilesTable) {
        // A hex is queued only when its mark is new, so the flood ends although neighbours lead
        // back to each other.
        if (town->IsVictoryPoint && isStart(*town) && found.mark(town->index)) open.push_back(town.get());
    }
    while (!open.empty()) {
        const Tile& tile = *open.back();
        open.pop_back();
        for (const Tile* next : tile.neighbours) {
            if (leadsOn(tile, *next) && found.mark(next->index)) open.push_back(next);
        }
    }
    return found;
}

// Troops go to sea from harbours, and ashore wherever they like.
TileMarks FindReach(const Map& map, Symbol nation) {
    return Spread(
        map, [&](const Tile& town) { return town.OwnerName == nation; },
        [](const Tile& from, const Tile& to) {
            return IsSea(to) ? IsSea(from) || from.enumType == TileTypes::HARBOUR : IsWalkable(to);
        });
}

}  // namespace

// A nation is linked as soon as one walkable area holds a town of its own and a town of somebody
// else. With areas owned by {A, B}, {A} and {C}, only C is returned: the lonely area of A doesn't
// count against it.
std::unordered_set<Symbol> FindCutOffNations(const Map& map) {
    std::unordered_set<Symbol> all, linked;
    TileMarks seen;
    seen.begin(map.links.size());
    for (const auto& town : map.TilesTable) {
        // A town that is already marked lies in an area whose owners have been gathered.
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

size_t CountTownsOutOfReach(const Map& map) {
    std::vector<const Tile*> towns;
    std::unordered_set<Symbol> nations;
    for (const auto& tile : map.TilesTable) {
        if (!tile->IsVictoryPoint) continue;
        towns.push_back(tile.get());
        nations.insert(tile->OwnerName);
    }
    size_t count = 0;
    for (const Symbol nation : nations) {
        // A nation's own towns are where its flood starts, so they are never counted against it.
        const TileMarks within = FindReach(map, nation);
        count += size_t(
            std::ranges::count_if(towns, [&](const Tile* town) { return !within.isMarked(town->index); }));
    }
    return count;
}

std::unordered_set<const Tile*> FindLackingHarbours(const Map& map, Symbol nation) {
    const TileMarks within = FindReach(map, nation);
    // This flood runs backwards, from the towns out of reach to the waters from which one could
    // land near them. It goes from land to sea but not from sea to land, so it doesn't climb onto
    // other coasts.
    const TileMarks beyond = Spread(
        map, [&](const Tile& town) { return !within.isMarked(town.index); },
        [](const Tile& from, const Tile& to) { return IsSea(to) || (!IsSea(from) && IsWalkable(to)); });
    std::unordered_set<const Tile*> shores;
    for (const auto& tile : map.TilesTable) {
        const auto leadsThere = [&](const Tile* next) {
            return IsSea(*next) && beyond.isMarked(next->index);
        };
        // Wanted are land hexes that the nation reaches already and that touch such water. When no
        // town is out of reach, nothing is marked beyond and the set stays empty.
        if (!IsSea(*tile) && within.isMarked(tile->index) &&
            std::ranges::any_of(tile->neighbours, leadsThere))
            shores.insert(tile.get());
    }
    return shores;
}
