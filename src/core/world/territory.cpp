#include "core/world/territory.h"

#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

enum HexKind : uint8_t { Land, Town, OpenSea };

uint8_t KindOf(const Tile& tile) {
    if (tile.IsVictoryPoint && tile.ownerPlayer) return Town;
    return tile.enumType == TileTypes::SEA && !tile.isLakeTile ? OpenSea : Land;
}

struct Claim {
    Player* owner;
    bool isOccupied;
};

}  // namespace

bool Territory::HasChanged(const Map& map) {
    bool hasChanged = kinds_.size() != map.TilesTable.size();
    kinds_.resize(map.TilesTable.size());
    size_t next = 0;
    for (const std::shared_ptr<Tile>& tile : map.TilesTable) {
        const uint8_t kind = KindOf(*tile);
        hasChanged |= std::exchange(kinds_[next++], kind) != kind;
    }
    return hasChanged;
}

void Territory::FollowSteps(const Map& map) {
    hexes_.clear();
    from_.clear();
    std::vector<bool> isReached(kinds_.size());
    const auto reach = [&](size_t index, size_t from) {
        isReached[index] = true;
        hexes_.push_back(&map.links.tile(int32_t(index)));
        from_.push_back(uint32_t(from));
    };
    for (size_t index = 0; index < kinds_.size(); ++index) {
        if (kinds_[index] == Town) reach(index, hexes_.size());
    }
    for (size_t next = 0; next < hexes_.size(); ++next) {
        for (const int32_t to : map.links.of(hexes_[next]->index)) {
            if (!isReached[size_t(to)] && kinds_[size_t(to)] != OpenSea) reach(size_t(to), next);
        }
    }
}

const std::vector<Tile*>& Territory::Spread(const Map& map) {
    if (HasChanged(map)) FollowSteps(map);
    std::vector<Claim> claims;
    claims.reserve(hexes_.size());
    for (size_t next = 0; next < hexes_.size(); ++next) {
        Tile& tile = *hexes_[next];
        if (from_[next] != next) {
            tile.terrainOwner = claims[from_[next]].owner;
            tile.isOccupied = claims[from_[next]].isOccupied;
        }
        Player* const owner = tile.ownerPlayer;
        const bool isOccupied = owner ? owner->Country != tile.OriginalCountryOwner : tile.isOccupied;
        if (tile.IsVictoryPoint) tile.isOccupied = isOccupied;
        claims.push_back({owner ? owner : tile.terrainOwner, isOccupied});
    }
    return hexes_;
}
