/*
 * Spreads the units left after the threatened towns were served, then disbands those nobody needs.
 * PlaceRemainingReserve orders the towns by distance to the front and goes round them in sweeps,
 * and PlaceOneAt gives each town at most one unit per sweep. The sweep number loosens the rules
 * step by step, first on crowding, then on health and staffs. Reserve keeps track of who still
 * waits and which hexes are open.
 */
#include "ai/deployment/reserve.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/on_the_map.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

constexpr int kSweeps = 6;
constexpr int32_t kRangeOfStaffs = 15;

int64_t GetDistanceToFront(const Situation& situation, const Tile& town) {
    int64_t nearest = std::numeric_limits<int32_t>::max();
    for (const TileGO* enemy : situation.enemyVPsGO) {
        const int64_t distance = Utils::GetHeuristicDistance(town, *enemy->tile);
        // An enemy town at sea counts as ten times as far: one at 3 hexes gives 30, so a land town
        // at 20 is nearer. With no enemy towns the result stays at the largest int32_t.
        nearest = std::min(nearest, enemy->tile->enumType == TileTypes::SEA ? 10 * distance : distance);
    }
    return nearest;
}

bool HasStaffNearby(const Tile& town) {
    const auto& staffs = OnTheMap::now().generals;
    return std::any_of(staffs.begin(), staffs.end(), [&town](const Handle<UnitGO>& staff) {
        return staff && staff->tileGO && IsFriend(staff->unit.get()) &&
               Utils::GetHeuristicDistance(town, *staff->tileGO->tile) <= kRangeOfStaffs;
    });
}

// Each sweep admits more: healthy units first, then staffs and the damaged ones.
bool IsTurnOf(const Unit& unit, const VPDangerData& danger, int sweep) {
    // Sweeps 0 to 3 take only healthy units that are not staffs. Sweep 4 drops the health rule for
    // towns without danger, and sweep 5 for the others too.
    const bool isLate = sweep == 5 || (sweep == 4 && danger.dangerValue == 0);
    if (unit.IsCommander && (!isLate || HasStaffNearby(*danger.town->tile))) return false;
    return isLate || unit.CurrHP >= unit.MaxHP;
}

bool IsCrowded(const Unit& unit, Tile& town, int sweep) {
    const bool isMobile = unit.MaxMP > 0;
    // Units that move stop minding their own kind from sweep 2 on. Immobile ones keep their
    // spacing of two hexes in every sweep, whoever owns the other one.
    if (isMobile && sweep >= 2) return false;
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(town, isMobile ? 1 : 2);
    return std::any_of(around.begin(), around.end(), [&](const Tile* tile) {
        const Unit* const other = tile->GroundUnit.get();
        if (!isMobile) return other && other->MaxMP == 0;
        return !tile->IsVictoryPoint && IsFriend(other) && other->FilterType == unit.FilterType;
    });
}

bool FitsThere(const Unit& unit, const Tile& tile) {
    if (unit.MaxMP > 0) {
        return unit.FilterType != UnitFilters::Artillery || tile.IsVictoryPoint ||
               !AreThereEnemiesAround(*tile.tileGO, 1, false, true);
    }
    if (unit.Type == UnitTypes::Plane && unit.GetNameToLower().contains("balloon"))
        return tile.Capturable && tile.MoneyProductionPerTurn >= 6 && tile.NumberOfTurnsAtLowProd == 0;
    const bool isOnWay = tile.enumType == TileTypes::ROAD || tile.Bridge;
    // Fixed defences leave the town hex to other units, and an armour obstacle must lie on a road
    // or bridge.
    return !tile.IsVictoryPoint && (!unit.IsArmourObstacle || isOnWay);
}

void PlaceOneAt(Reserve& reserve, const VPDangerData& danger, int sweep) {
    Tile& town = *danger.town->tile;
    for (const std::shared_ptr<Unit>& unit : reserve.units()) {
        if (!IsReady(*unit) || unit->BuiltByEngineers) continue;
        // Asked before the disbanding, so that a staff whose turn has not come is not given up
        // early. Other units can be disbanded in any sweep, even while they are too damaged to be
        // placed.
        if (unit->IsCommander && !IsTurnOf(*unit, danger, sweep)) continue;
        if (ShouldDisbandUnit(reserve.situation, *unit)) {
            DisbandUnit(unit);
            continue;
        }
        if (!IsTurnOf(*unit, danger, sweep) || !reserve.HasZone(*unit) || IsCrowded(*unit, town, sweep))
            continue;
        for (const Tile* tile : Utils::GetAllTilesInRadiusAround(town, 1)) {
            if (reserve.CanEnter(*unit, *tile->tileGO) && FitsThere(*unit, *tile))
                return reserve.Place(unit, *tile->tileGO);
        }
    }
}

}  // namespace

void PlaceRemainingReserve(Reserve& reserve) {
    std::vector<std::pair<VPDangerData, int64_t>> towns;
    for (const VPDangerData& danger : reserve.towns())
        towns.emplace_back(danger, GetDistanceToFront(reserve.situation, *danger.town->tile));
    // Sorted by index first, so that towns at equal distance follow in the order of their index.
    SortLowestFirst(towns, [](const auto& town) { return town.first.town->tile->index; });
    SortLowestFirst(towns, [](const auto& town) { return town.second; });
    for (int sweep = 0; sweep < kSweeps && !reserve.isEmpty(); ++sweep) {
        for (const auto& [danger, distance] : towns) PlaceOneAt(reserve, danger, sweep);
    }
    // No town needs the rest.
    for (const std::shared_ptr<Unit>& unit : reserve.units()) {
        // Money and upkeep play no part here, unlike in ShouldDisbandUnit. Engineers' buildings
        // that found no hex end here as well, since PlaceOneAt passes them over.
        if (IsReady(*unit) && MayDisbandUnit(*unit)) DisbandUnit(unit);
    }
}
