/*
 * Works out to which nation land counts, and where the lands of two nations meet. Spread compares
 * the kinds of the hexes with those of the last call, walks outwards from all towns at once if
 * they differ, and then writes owner and occupation to the land of its estates. Frontier and
 * SeatOf only read what Spread left, so it has to run before them.
 */
#include "core/world/territory.h"

#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

constexpr size_t kNoEstate = SIZE_MAX;  // an estate that hasn't reached a hex

enum HexKind : uint8_t { Land, HeldLand, Town, OpenSea };

// The town is tested before the sea, so a held victory point on open sea still spreads its owner.
// A lake passes for land.
uint8_t KindOf(const Tile& tile) {
    if (tile.IsVictoryPoint && tile.ownerPlayer) return Town;
    if (tile.enumType == TileTypes::SEA && !tile.isLakeTile) return OpenSea;
    return tile.ownerPlayer ? HeldLand : Land;
}

bool IsBesideForeignLand(const std::vector<const Player*>& owners, const HexLinks& links, int32_t hex) {
    const Player* const owner = owners[size_t(hex)];
    if (!owner) return false;
    return std::ranges::any_of(
        links.of(hex), [&](int32_t near) { return owners[size_t(near)] && owners[size_t(near)] != owner; });
}

}  // namespace

bool Territory::HasChanged(const Map& map) {
    bool hasChanged = kinds_.size() != map.TilesTable.size();
    kinds_.resize(map.TilesTable.size());
    size_t next = 0;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        const uint8_t kind = KindOf(*tile);
        // The exchange runs even after a difference was found, so every kind is stored. A town
        // that passes from one player to another keeps its kind and causes no new walk.
        hasChanged |= std::exchange(kinds_[next++], kind) != kind;
    }
    return hasChanged;
}

void Territory::FollowSteps(const Map& map) {
    estateOf_.assign(kinds_.size(), kNoEstate);
    std::vector<int32_t> queue;
    estates_.clear();
    const auto found = [&](int32_t hex) {
        estates_.push_back({.seat = &map.links.tile(hex)});
        return estates_.size() - 1;
    };
    for (size_t hex = 0; hex < kinds_.size(); ++hex) {
        if (kinds_[hex] != Town) continue;
        queue.push_back(int32_t(hex));
        estateOf_[hex] = found(int32_t(hex));
    }
    // The queue grows while it is read, hence the index. Hexes leave it in order of distance, and
    // towns entered it in map order, which settles ties.
    for (size_t next = 0; next < queue.size(); ++next) {
        const int32_t hex = queue[next];
        // Held land joins the estate that reached it, but what lies beyond starts a new one: in
        // the row town A, held hex H, empty hex P, H belongs to the land of A and P to that of H.
        const size_t estate = kinds_[size_t(hex)] == HeldLand ? found(hex) : estateOf_[size_t(hex)];
        for (const int32_t to : map.links.of(hex)) {
            if (estateOf_[size_t(to)] != kNoEstate || kinds_[size_t(to)] == OpenSea) continue;
            queue.push_back(to);
            estateOf_[size_t(to)] = estate;
            estates_[estate].land.push_back(to);
        }
    }
}

const std::vector<Territory::Estate>& Territory::Spread(const Map& map) {
    const bool isAsLeft = spreadAt_ == LandChanges::count();
    if (!isAsLeft && HasChanged(map)) FollowSteps(map);
    for (Estate& estate : estates_) {
        // The owner's country may have changed though no hex has.
        Player* const owner = estate.seat->ownerPlayer;
        const bool isOccupied = owner->Country != estate.seat->OriginalCountryOwner;
        if (estate.seat->IsVictoryPoint) estate.seat->isOccupied = isOccupied;
        // With no change counted, only estates whose occupation differs are written again.
        if (isAsLeft && isOccupied == estate.isOccupied) continue;
        estate.owner = owner;
        estate.isOccupied = isOccupied;
        for (const int32_t hex : estate.land) {
            Tile& tile = map.links.tile(hex);
            tile.terrainOwner = owner;
            tile.isOccupied = isOccupied;
        }
    }
    // Taken after the loop, so that its own writes to the hexes don't pass for news at the next
    // call.
    spreadAt_ = LandChanges::count();
    return estates_;
}

const Tile* Territory::SeatOf(const Tile& tile) const {
    // An index of -1 turns into a huge number here and fails the bounds test.
    const auto hex = size_t(tile.index);
    return hex < estateOf_.size() && estateOf_[hex] != kNoEstate ? estates_[estateOf_[hex]].seat : nullptr;
}

const std::vector<Tile*>& Territory::Frontier(const Map& map) {
    if (frontierAt_ == LandChanges::count()) return frontier_;
    frontierAt_ = LandChanges::count();
    frontier_.clear();
    std::vector<const Player*> owners;  // side by side in memory: each is asked for by its six neighbours
    owners.reserve(map.links.size());
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) owners.push_back(tile->terrainOwner);
    for (int32_t hex = 0; hex < int32_t(map.links.size()); ++hex) {
        if (IsBesideForeignLand(owners, map.links, hex)) frontier_.push_back(&map.links.tile(hex));
    }
    return frontier_;
}
