/*
 * Judges sea voyages by the marches that follow them: Overland tells how many steps the unit needs
 * from a hex to the place, and both functions compare these counts. LeadsShip scans the whole map
 * for a coast on the port's sea, while FindLanding floods outwards from the ship and keeps the
 * best free coast hex that it meets.
 */
#include "coasts.h"

#include "battle/moves/passage.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "days_from_sea.h"
#include "overland.h"

bool LeadsShip(const Unit& unit, const Tile& port, const Tile& place) {
    const Overland march(unit, place);
    const int32_t steps = march.To(port);
    const auto isOnSeaOfPort = [&port](const Tile* sea) {
        return IsSea(*sea) && std::ranges::any_of(port.neighbours, [sea](const Tile* other) {
                   return IsSea(*other) && other->seaAreaIndex == sea->seaAreaIndex;
               });
    };
    return std::ranges::any_of(GameData::Instance().map->TilesTable, [&](const auto& tile) {
        const int32_t left = march.To(*tile);
        // The coast must save more than half: with 20 steps from the port, 9 from the coast count
        // and 10 don't. If no march leads from the port, any march from the coast will do.
        const bool isNearer = left != Overland::kNone && (steps == Overland::kNone || 2 * left < steps);
        return isNearer && std::ranges::any_of(tile->neighbours, isOnSeaOfPort);
    });
}

namespace {

// Neutral straits are closed, and those where an enemy lies.
bool CanPass(const Unit& unit, const Tile& tile) {
    const Player* const host = tile.terrainOwner;
    const bool isOpen = !host || host->IsAlliedWith(unit.OwnerPlayer) || host->IsAtWarWith(unit.OwnerPlayer);
    return isOpen && !(tile.GroundUnit && AreOwnersAtWar(unit, *tile.GroundUnit));
}

// Beside enemies troops land only to fight them.
bool HasRoomAt(const Unit& unit, const Tile& tile, const Tile& place) {
    const auto isEnemys = [&unit](const Tile* near) {
        return near->GroundUnit && AreOwnersAtWar(unit, *near->GroundUnit);
    };
    const bool isSafe =
        unit.OwnerPlayer->IsAtWarWith(place.ownerPlayer) || std::ranges::none_of(tile.neighbours, isEnemys);
    return isSafe && !tile.GroundUnit && !tile.isFrozen && Passage(unit, Passage::For::Stand).IsOpen(tile);
}

}  // namespace

const Tile* FindLanding(const Unit& unit, const Tile& ship, const Tile& place, const Tile* port) {
    const HexLinks& links = GameData::Instance().map->links;
    const Overland march(unit, place);
    // The port is the mark to beat: only a strictly shorter march replaces it, and if nothing
    // does, the result is null.
    const Tile* nearest = port && march.To(*port) != Overland::kNone ? port : nullptr;
    // Bounds the flood, and the voyage together with its march: 10 hexes from ship to place allow
    // 23 steps.
    const int32_t furthest = 2 * Utils::GetHeuristicDistance(ship, place) + 3;
    std::vector<int32_t> steps(links.size());
    std::vector<int32_t> sea{ship.index};
    for (size_t next = 0; next < sea.size() && steps[size_t(sea[next])] < furthest; ++next) {
        for (const int32_t to : links.of(sea[next])) {
            const Tile& tile = links.tile(to);
            // Steps above 0 mark a hex that has been reached, and the breadth-first order gives it
            // its lowest count.
            if (steps[size_t(to)] > 0 || !CanPass(unit, tile)) continue;
            steps[size_t(to)] = steps[size_t(sea[next])] + 1;
            const bool isNearer =
                march.To(tile) != Overland::kNone && (!nearest || march.To(tile) < march.To(*nearest));
            if (IsSea(tile)) {
                sea.push_back(to);
            } else if (isNearer && steps[size_t(to)] + march.To(tile) <= furthest &&
                       HasRoomAt(unit, tile, place)) {
                nearest = &tile;
            }
        }
    }
    return nearest == port ? nullptr : nearest;
}
