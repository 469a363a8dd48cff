/*
 * Posts units from the reserve along the borders of a computer nation. Each border gets a number
 * of guards needed, from its length and the neighbour's danger, and those already standing there
 * are counted. The remaining places are then filled unit by unit, the most dangerous border first.
 */
#include "ai/borders.h"
#include "ai/deployment/reserve.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/deployment_zone.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <cmath>

namespace {

struct GuardedBorder {
    std::vector<const Tile*> tiles;  // where a guard can stand
    int32_t danger = 0;
    size_t neighboursArmy = 0;
    int32_t needed = 0;
    int32_t present = 0;

    // Once the need is met, a border takes no more guards and counting for it stops.
    bool isOpen() const { return present < needed; }
};

// Seven tiles need 4 guards at danger 3 (7 / 2 rounded up), 3 at danger 1 and 2 at danger 0. Even
// a border without tiles needs one.
int32_t CountNeededGuards(const GuardedBorder& border) {
    const float tilesOfGuard = border.danger >= 3 ? 2.0f : border.danger >= 1 ? 3.0f : 4.0f;
    return std::max(int32_t(std::ceil(float(border.tiles.size()) / tilesOfGuard)), 1);
}

std::vector<GuardedBorder> FindGuardedBorders(Player& player) {
    std::vector<GuardedBorder> borders;
    for (const BorderData& data : GetBorders(player, *GameData::Instance().map, false)) {
        GuardedBorder& border = borders.emplace_back();
        for (const Tile* tile : data.My) {
            if (IsEasyGround(*tile)) border.tiles.push_back(tile);
        }
        // The neighbour goes first, because the danger wanted is the one it poses to this nation.
        border.danger = GetDangerLevel(*data.OtherPlayer, player);
        border.neighboursArmy = data.OtherPlayer->ListOfUnits.size();
        border.needed = CountNeededGuards(border);
    }
    // The later sort weighs more: danger decides, and the size of the neighbour's army breaks
    // ties. This relies on SortHighestFirst keeping equals in order.
    SortHighestFirst(borders, [](const GuardedBorder& border) { return border.neighboursArmy; });
    SortHighestFirst(borders, [](const GuardedBorder& border) { return border.danger; });
    return borders;
}

// A border tile counts as guarded when a mobile unit of the nation stands on it or on a
// neighbouring tile that belongs to no listed border, thus just behind the line. Each look at a
// tile adds one at most.
void CountPresentGuards(const Player& player, std::vector<GuardedBorder>& borders) {
    OrderedMap<const Tile*, size_t> borderOf;  // where two borders meet the last one counts
    for (size_t i = 0; i < borders.size(); ++i) {
        for (const Tile* tile : borders[i].tiles) borderOf[tile] = i;
    }
    const auto isGuarded = [&player](const Tile& tile) {
        return tile.GroundUnit && tile.GroundUnit->OwnerPlayer == &player && tile.GroundUnit->MaxMP != 0;
    };
    for (const GuardedBorder& listed : borders) {
        for (const Tile* tile : listed.tiles) {
            GuardedBorder& border = borders[borderOf.value(tile)];
            if (!border.isOpen()) continue;
            border.present +=
                isGuarded(*tile) ||
                std::any_of(tile->neighbours.begin(), tile->neighbours.end(),
                            [&](const Tile* near) { return !borderOf.contains(near) && isGuarded(*near); });
        }
    }
}

// Damaged units, commanders, armoured trains, planes, boats and units that can't move stay in
// reserve.
bool CanGuard(const Unit& unit) {
    return IsReady(unit) && unit.MaxMP != 0 && !unit.IsCommander && !unit.IsArmouredTrain &&
           unit.CurrHP >= unit.MaxHP && unit.Type != UnitTypes::Plane && unit.Type != UnitTypes::Boat;
}

// Compares each hex of the zone with each tile of the border; among equal distances the first
// found wins. Null when the border has no tiles.
TileGO* FindNearest(const DeploymentZone& zone, const GuardedBorder& border) {
    TileGO* nearest = nullptr;
    int32_t shortest = std::numeric_limits<int32_t>::max();
    for (TileGO* hex : zone.hexes) {
        for (const Tile* tile : border.tiles) {
            const int32_t distance = Utils::GetHeuristicDistance(*hex->tile, *tile);
            if (distance >= shortest) continue;
            shortest = distance;
            nearest = hex;
        }
    }
    return nearest;
}

// Sends the unit to the first open border in the list, so the order from FindGuardedBorders is the
// priority. If no border takes it, the unit stays where it is.
void PostGuard(Situation& situation, const std::shared_ptr<Unit>& unit, std::vector<GuardedBorder>& borders) {
    const DeploymentZone zone = FindDeploymentZone(*unit);
    if (zone.hexes.empty()) return;
    for (GuardedBorder& border : borders) {
        TileGO* const hex = border.isOpen() ? FindNearest(zone, border) : nullptr;
        // A border without easy ground is still open, as it needs one guard, but has no hex to
        // offer; the search goes on to the next.
        if (!hex) continue;
        Spawn(situation, unit, *hex, zone);
        ++border.present;
        return;
    }
}

}  // namespace

void DeployBorderGuards(Situation& situation) {
    Player& player = *situation.player;
    std::vector<GuardedBorder> borders = FindGuardedBorders(player);
    // Also true when there are no borders at all; the army's order is then left untouched.
    if (std::all_of(borders.begin(), borders.end(),
                    [](const GuardedBorder& one) { return one.tiles.empty(); }))
        return;
    CountPresentGuards(player, borders);
    // As with the borders, the second sort leads: infantry comes first, and within each group the
    // dearest. The player's own list keeps this order afterwards.
    SortHighestFirst(player.ListOfUnits, [](const auto& unit) { return unit->Cost; });
    SortHighestFirst(player.ListOfUnits, [](const auto& unit) { return unit->Type == UnitTypes::Infantry; });
    // A copy, so that the loop stays valid even if spawning changes the player's list.
    const auto army = player.ListOfUnits;
    for (const std::shared_ptr<Unit>& unit : army) {
        if (CanGuard(*unit)) PostGuard(situation, unit, borders);
    }
}
