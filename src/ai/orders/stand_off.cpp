/*
 * Decides where a unit stops short of a goal that it should not walk onto. KeepDistance takes the
 * unit's kinds in a fixed order and answers with the goal, with a firing hex chosen by
 * FindStandOffHex, or with null for staying put. StopOutOfRange comes later in the chain: it needs
 * a way already stored in AIpathToVP and cuts its far end. Both judge carriers by the same reach
 * and by the same harbour test, so they have to be changed together.
 */
#include "ai/orders/stand_off.h"

#include "ai/goals/goal.h"
#include "ai/surroundings.h"
#include "battle/places_around.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// Compared with GetDistance. Unit ranges are compared with GetHeuristicDistance instead, so the
// two kinds of number can't be exchanged.
constexpr float kReachOfCarrier = 36;

bool IsTownInRange(const GoalSearch& search) {
    const bool isShip = search.unit.FilterType == UnitFilters::Boat;
    const auto& towns = search.situation.enemyVPsGO;
    return std::any_of(towns.begin(), towns.end(), [&](const TileGO* town) {
        return (isShip || town->tile->enumType != TileTypes::SEA) &&
               Utils::GetHeuristicDistance(*town->tile, search.tile) <= search.unit.Range;
    });
}

bool IsGunOrShip(const Unit& unit) {
    return unit.Range > 1 &&
           (unit.FilterType == UnitFilters::Artillery || unit.FilterType == UnitFilters::Boat);
}

// A gun keeps off whether or not it sees the goal, a scout only while the goal is hidden, an armed
// ship only once it is visible. A scouting ship with a range above 1 therefore keeps off in both
// cases.
bool FiresFromAfar(const Unit& unit, const Tile& goal) {
    if (unit.FilterType == UnitFilters::Artillery && unit.Range > 1) return true;
    if (unit.IsRecon && !goal.isVisible()) return true;
    return unit.FilterType == UnitFilters::Boat && unit.Range > 1 && goal.isVisible();
}

// A free victory point at sea isn't fired at: the ship takes it.
bool CanTakeAtSea(const GoalSearch& search, const TileGO& goal) {
    const Tile& tile = *goal.tile;
    return search.unit.FilterType == UnitFilters::Boat && tile.enumType == TileTypes::SEA &&
           tile.IsVictoryPoint && tile.Capturable && !goal.groundUnitGO && search.CanReach(goal);
}

// Takes the open hex whose distances to the goal and to the unit add up to the least: 30 + 50 = 80
// beats 40 + 45 = 85. When no hex passes the tests the goal itself comes back, and the unit heads
// straight for it.
TileGO& FindStandOffHex(const GoalSearch& search, TileGO& goal) {
    const bool isArtillery = search.unit.FilterType == UnitFilters::Artillery;
    const int32_t radius = search.unit.IsRecon ? search.unit.Visibility : search.unit.Range;
    TileGO* best = &goal;
    float shortest = std::numeric_limits<float>::max();
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*goal.tile, radius)) {
        TileGO& hex = *tile->tileGO;
        // The unit's own hex is occupied by the unit itself, so it has to be let in by name;
        // otherwise staying could never win.
        const bool isOpen = &hex == &search.hex || (!hex.groundUnitGO && search.CanReach(hex));
        if (!isOpen || GetDistance(hex, goal) <= kBeyondNeighbours) continue;
        if (isArtillery && AreThereEnemiesAround(hex, 1, false, false)) continue;
        const float way = GetDistance(hex, goal) + GetDistance(hex, search.hex);
        if (way >= shortest) continue;
        shortest = way;
        best = &hex;
    }
    return *best;
}

}  // namespace

TileGO* KeepDistance(const GoalSearch& search, TileGO& goal) {
    const Unit& unit = search.unit;
    if (unit.IsSubmarine || unit.IsArmouredTrain || unit.IsOnBoat || unit.Type == UnitTypes::Plane)
        return &goal;
    // This test comes before those for carriers, commanders and guns, so a visible town draws all
    // of them in; only ships go on to the later rules.
    const bool isTownInSight = goal.tile->IsVictoryPoint && goal.tile->isVisible();
    if (isTownInSight && unit.FilterType != UnitFilters::Boat) return &goal;
    if (unit.IsCarrier) {
        const bool isNear = GetDistance(search.hex, goal) <= kReachOfCarrier;
        // A carrier that is near still moves on when a warship reaches its hex or the goal has a
        // harbour around it. It is then given the goal, and StopOutOfRange may shorten the way.
        const bool staysHere = isNear && WarshipsInSight().CountInReachOf(search.tile) == 0 &&
                               !IsThereACertainTileAround(*goal.tile, Places::Harbour);
        return staysHere ? nullptr : &goal;
    }
    if (unit.IsCommander || unit.IsSupplyDepot) return IsTownInRange(search) ? nullptr : &goal;
    if (search.goingForRepair || CanTakeAtSea(search, goal) || !(IsGunOrShip(unit) || unit.IsRecon) ||
        !FiresFromAfar(unit, *goal.tile))
        return &goal;
    if (unit.FilterType == UnitFilters::Artillery && CanDealDamage(search.unitGO)) return nullptr;
    TileGO& hex = FindStandOffHex(search, goal);
    return &hex == &search.hex ? nullptr : &hex;
}

void StopOutOfRange(UnitGO& unitGO, const TileGO& goal) {
    if (!unitGO.unit->IsCarrier || IsThereACertainTileAround(*goal.tile, Places::Harbour)) return;
    auto& way = unitGO.AIpathToVP;
    const auto isNear = [&goal](const TileGO* hex) { return GetDistance(*hex, goal) <= kReachOfCarrier; };
    // The first near hex stays as the new end. With distances of 60, 48, 36 and 24 the last hex is
    // dropped, since 36 is still within reach. A way that is empty or never comes near is left as
    // it is.
    const auto ring = std::find_if(way.begin(), way.end(), isNear);
    if (ring != way.end()) way.erase(ring + 1, way.end());
}
