/*
 * Judges marches as if the unit stood ashore with a full turn before it. The constructor lands a
 * copy and builds the mover on that copy, so the caller's unit stays as it is. Both questions
 * about ports spread ring by ring over hexes that IsOpen lets through, starting from the place and
 * not from the port.
 */
#include "battle/moves/march.h"

#include "core/players/player.h"

static Unit GoAshore(Unit unit) {
    if (unit.IsOnBoat) unit.EmbarkDisembarkBoat();
    if (unit.IsTrain) unit.EmbarkDisembarkTrain();
    return unit;
}

March::March(const Unit& unit, const TileMarks* remembered)
    : unit_(GoAshore(unit)),
      mover_(unit_, Mover::Search::Way, {.hasRested = true, .fightsItsWay = true, .remembered = remembered}) {
}

bool March::IsOpen(const Tile& tile) const {
    const int32_t points = mover_.GetStep(tile, false);
    return points != Mover::kClosed && points <= mover_.MP;  // else no turn is long enough for it
}

bool March::LeadsOn(const Tile& port, const Tile& place) const {
    if (place.enumType == TileTypes::SEA) return false;
    const Territory& territory = GameData::Instance().map->territory;
    const Tile* const town = territory.SeatOf(place);
    const bool takesPort = unit_.TakesWaypoint || mover_.IsEnemy(port.ownerPlayer);
    // The port itself has to pass this test, but the place doesn't, since the spreading starts
    // there. Without a town, no hex counts as land around the place.
    const auto isOpen = [&](const Tile& tile) {
        const bool isAroundPlace = town && territory.SeatOf(tile) == town;
        return (takesPort || isAroundPlace || !mover_.IsEnemy(tile.terrainOwner)) && IsOpen(tile);
    };
    return CountSteps(port, place, isOpen).has_value();
}

static bool HaveSameSea(const Tile& port, const Tile& coast) {
    return std::ranges::any_of(coast.neighbours, [&port](const Tile* sea) {
        const auto isSame = [sea](const Tile* other) {
            return other->enumType == TileTypes::SEA && other->seaAreaIndex == sea->seaAreaIndex;
        };
        return sea->enumType == TileTypes::SEA && std::ranges::any_of(port.neighbours, isSame);
    });
}

bool March::IsShorterBySea(const Tile& port, const Tile& place) const {
    const auto isOpen = [this](const Tile& tile) { return IsOpen(tile); };
    const std::optional<int32_t> march = CountSteps(port, place, isOpen);
    if (!march) return true;
    const HexLinks& links = GameData::Instance().map->links;
    const auto isOnSeaOfPort = [&](int32_t hex) { return HaveSameSea(port, links.tile(hex)); };
    bool isShorter = false;
    int32_t steps = 0;
    SpreadFrom(place, isOpen, [&](const std::vector<int32_t>& ring) {
        // The coast must be nearer to the place than half the march. With a march of 7 steps,
        // rings 0 to 3 are searched, and ring 4 ends it because 8 >= 7.
        if (2 * steps++ >= *march) return true;
        isShorter = std::ranges::any_of(ring, isOnSeaOfPort);
        return isShorter;
    });
    return isShorter;
}
