/*
 * Floods the map breadth-first from one hex and keeps the fewest steps in which a unit, taken as
 * if ashore, marches to each hex. The constructor fills the table from the owners, units and wars
 * of that moment, and the queries only read it, so a changed map needs a new object. Steps count
 * hexes, not movement points.
 */
#include "overland.h"

#include "battle/moves/mover.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/world/map.h"

namespace {

// The copy goes ashore, so a unit at sea can be judged as marching while the caller's stays in its
// boat.
Unit GoAshore(Unit unit) {
    if (unit.IsOnBoat) unit.EmbarkDisembarkBoat();
    return unit;
}

// The land that counts as the town's
std::vector<bool> FindLandOf(const Tile& town) {
    Map& map = *GameData::Instance().map;
    std::vector<bool> isIts(map.links.size());
    for (const Territory::Estate& estate : map.territory.Spread(map)) {
        if (estate.seat != &town) continue;
        for (const int32_t hex : estate.land) isIts[size_t(hex)] = true;
    }
    isIts[size_t(town.index)] = true;
    return isIts;
}

bool IsStranger(const Unit& unit, const Player* other) {
    return other && !other->IsAlliedWith(unit.OwnerPlayer) && !other->IsAtWarWith(unit.OwnerPlayer);
}

bool BelongsToStranger(const Unit& unit, const Tile& tile) {
    return IsStranger(unit, tile.terrainOwner) ||
           (tile.GroundUnit && tile.isVisible() && IsStranger(unit, tile.GroundUnit->OwnerPlayer));
}

bool CanStep(const Unit& ashore, const Passage& passage, const Tile& tile) {
    if (BelongsToStranger(ashore, tile)) return false;
    const bool isGap = Passage::IsGap(tile);
    const Unit* const other = tile.GroundUnit.get();
    if (isGap && other && other->IsPontoonBridge && AreOwnersAllied(ashore, *other)) return true;
    return passage.IsOpen(tile) && (isGap || GetTerrainCost(ashore, tile) <= ashore.MaxMP);
}

}  // namespace

Overland::Overland(const Unit& unit, const Tile& from, const Tile* town, Others others)
    : steps_(GameData::Instance().map->links.size(), kNone) {
    // On a stranger's hex even the start keeps kNone instead of 0, which tells a caller that the
    // hex itself is closed.
    if (BelongsToStranger(unit, from)) return;
    const HexLinks& links = GameData::Instance().map->links;
    const Unit ashore = GoAshore(unit);
    const Passage passage(ashore, Passage::For::Way);
    const std::vector<bool> isTowns = town ? FindLandOf(*town) : std::vector<bool>();
    const auto isOpen = [&](const Tile& tile) {
        const Player* const host = tile.terrainOwner;
        const bool isEnemys = host && host->IsAtWarWith(unit.OwnerPlayer);
        // Naming a town closes enemy land outside it; without one, enemy land passes this test.
        const bool isPassed = !town || !isEnemys || isTowns[size_t(tile.index)];
        const bool isBarred = others == Others::Avoided && tile.GroundUnit;
        return isPassed && !isBarred && CanStep(ashore, passage, tile);
    };
    std::vector<int32_t> reached{from.index};
    steps_[size_t(from.index)] = 0;
    // The list grows while it is walked and serves as the queue: the start has 0, its neighbours
    // 1, theirs 2. The first count written to a hex is thus its least.
    for (size_t next = 0; next < reached.size(); ++next) {
        for (const int32_t to : links.of(reached[next])) {
            if (steps_[size_t(to)] != kNone || !isOpen(links.tile(to))) continue;
            steps_[size_t(to)] = steps_[size_t(reached[next])] + 1;
            reached.push_back(to);
        }
    }
}

int32_t Overland::ToSideOf(const Tile& tile) const {
    int32_t least = To(tile);
    for (const Tile* near : tile.neighbours) {
        const int32_t steps = To(*near);
        // kNone is -1 and would win a bare comparison. With kNone for the hex and 7 and 5 beside
        // it, the result is 5.
        if (steps != kNone && (least == kNone || steps < least)) least = steps;
    }
    return least;
}
