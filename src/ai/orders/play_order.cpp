/*
 * Sorts a nation's list of units into the order in which they play. Each unit gets a place from
 * its kind, then a key from where it stands, and last its health; the lower value goes first in
 * each. The keys are worked out in a first rough order, because asking whether a unit should make
 * room marks a friend and so affects the answers for the units asked later.
 */
#include "ai/orders/play_order.h"

#include "ai/orders/hand_over.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

// The order of the names is the order of play, since their numbers are the sort key; a new entry
// must stand where its units should play.
enum class TurnInOrder {
    Recon,
    StratBombersCanAttack,
    StratBombers,
    TacticalBombersCanAttack,
    TacticalBombers,
    AirTransports,
    FightersCanAttack,
    Fighters,
    Submarines,
    Carriers,
    Ships,
    Artillery,
    NavalTransports,
    Engineers,
    Others,
    AntiAir,
    Generals
};

bool HasEnemyBeneath(const Unit& unit) {
    const UnitGO* const below = unit.unitGO->tileGO->groundUnitGO;
    return below && IsEnemy(below->unit.get());
}

// By the first rule that holds.
TurnInOrder TurnOf(const Unit& unit) {
    const Symbol family = unit.FilterType;
    if (unit.IsReserve || unit.CurrHP == 0 || !unit.unitGO) return TurnInOrder::Others;
    if (unit.IsOnBoat) return TurnInOrder::NavalTransports;
    if (unit.IsParatrooper && unit.Type == UnitTypes::Plane) return TurnInOrder::AirTransports;
    if (unit.IsRecon && !unit.IsSubmarine) return TurnInOrder::Recon;
    if (unit.IsCommander || unit.IsSupplyDepot) return TurnInOrder::Generals;
    if (family == UnitFilters::Bomber)
        return HasEnemyBeneath(unit) ? TurnInOrder::StratBombersCanAttack : TurnInOrder::StratBombers;
    if (family == UnitFilters::CAS)
        return HasEnemyBeneath(unit) ? TurnInOrder::TacticalBombersCanAttack : TurnInOrder::TacticalBombers;
    if (family == UnitFilters::Fighter) {
        const bool canBomb = unit.HasBombs || unit.HasRockets;
        return canBomb && HasEnemyBeneath(unit) ? TurnInOrder::FightersCanAttack : TurnInOrder::Fighters;
    }
    if (unit.IsCarrier) return TurnInOrder::Carriers;
    if (unit.IsSubmarine) return TurnInOrder::Submarines;
    if (family == UnitFilters::Boat) return TurnInOrder::Ships;
    if (family == UnitFilters::Artillery) return TurnInOrder::Artillery;
    if (unit.IsEngineers) return TurnInOrder::Engineers;
    return family == UnitFilters::AA ? TurnInOrder::AntiAir : TurnInOrder::Others;
}

// Without a town that counts the result is the largest float, which puts the unit last among its
// kind. The search stops at the first town close enough, so the result needn't be the exact
// minimum.
float GetDistanceToFront(const Situation& situation, const Unit& unit) {
    float nearest = std::numeric_limits<float>::max();
    for (const TileGO* town : situation.enemyVPsGO) {
        if (town->tile->enumType == TileTypes::SEA && unit.FilterType != UnitFilters::Boat) continue;
        nearest = std::min(nearest, GetDistance(*unit.unitGO->tileGO, *town));
        if (nearest < kBeyondNeighbours) break;
    }
    return nearest;
}

// A unit that blocks a port or stands in a stronger friend's way goes first.
float GetKey(const Situation& situation, const Unit& unit) {
    if (unit.IsReserve || !unit.unitGO) return std::numeric_limits<float>::max();
    // Ports are tested before the question about making room, so a unit in a port marks no friend.
    if (unit.unitGO->tileGO->tile->enumType == TileTypes::HARBOUR) return 0;
    if (ShouldLeaveTileForSomeoneElse(*unit.unitGO, RunTimes::FIRST)) return 5;
    return GetDistanceToFront(situation, unit);
}

}  // namespace

void SortUnitsForPlay(const Situation& situation) {
    struct Entry {
        std::shared_ptr<Unit> unit;
        TurnInOrder place;
        float key = 0;
        float health = 0;
    };
    std::vector<Entry> order;
    for (const std::shared_ptr<Unit>& unit : situation.player->ListOfUnits)
        order.push_back({unit, TurnOf(*unit)});
    SortLowestFirst(order, [](const Entry& entry) { return int(entry.place); });
    for (Entry& entry : order) {
        entry.key = GetKey(situation, *entry.unit);
        entry.health = entry.unit->GetHPPercent(false);
    }
    // The least important value is sorted first and the most important last; this needs sorts that
    // keep equal entries in their order. Of two guns with key 0, the one at 40% health thus plays
    // before the one at 90%.
    SortLowestFirst(order, [](const Entry& entry) { return entry.health; });
    SortLowestFirst(order, [](const Entry& entry) { return entry.key; });
    SortLowestFirst(order, [](const Entry& entry) { return int(entry.place); });
    std::vector<std::shared_ptr<Unit>>& units = situation.player->ListOfUnits;
    // The list is overwritten in place, while the entries' own shared pointers keep every unit
    // alive until all are written back.
    std::transform(order.begin(), order.end(), units.begin(), [](const Entry& entry) { return entry.unit; });
}
