/*
 * Answers questions about hexes and units from the side of the nation whose turn it is. Friend and
 * enemy come from flags that each player carries towards the current player, so the same unit can
 * get another answer once the turn passes on. The small tests on units and land are the base for
 * the scans around a hex and for the list of warships. Radii and unit ranges count hexes, while
 * GetDistance and GetSquaredDistance measure between centres on the map; the two must not be
 * mixed.
 */
#include "ai/surroundings.h"

#include "base/numbers.h"
#include "battle/combat/damage_breakdown.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"

#include <cmath>

namespace {

bool CanHurt(const UnitGO& unitGO, const UnitGO& target) {
    // Artillery passes without a damage forecast; any other unit needs one above 0.
    return unitGO.unit->FilterType == UnitFilters::Artillery ||
           GetPotentialDamage(*unitGO.unit, &target).FinalDamage > 0;
}

// The checks for the board object and its hex have to come before the tile is read, since a unit
// may have neither.
bool IsWarshipInSight(const Unit& unit) {
    return unit.Type == UnitTypes::Boat && unit.CanAttackShips && unit.CurrAmmo > 0 && !unit.IsCarrier &&
           !unit.IsCommander && unit.unitGO && unit.unitGO->tileGO && unit.unitGO->tileGO->tile->isVisible();
}

}  // namespace

// Spares the root where only the order matters. Offsets of 3 and 4 give 25 here and 5 from
// GetDistance, so a threshold has to be squared before it is compared with this.
float GetSquaredDistance(const TileGO& a, const TileGO& b) {
    const QPointF from = HexLayout::Centre(a.tile->PosX, a.tile->PosY);
    const QPointF to = HexLayout::Centre(b.tile->PosX, b.tile->PosY);
    const float x = float(to.x()) - float(from.x());
    const float y = float(to.y()) - float(from.y());
    return x * x + y * y;
}

float GetDistance(const TileGO& a, const TileGO& b) {
    return std::sqrt(GetSquaredDistance(a, b));
}

// A unit without an owner is neither enemy nor friend.
bool IsEnemy(const Unit* unit) {
    return unit && unit->OwnerPlayer && unit->OwnerPlayer->isAtWarWithCurrentPlayer;
}

bool IsArmedEnemy(const Unit* unit) {
    return IsEnemy(unit) && unit->CurrAmmo > 0;
}

bool IsFriend(const Unit* unit) {
    return unit && unit->OwnerPlayer && unit->OwnerPlayer->isAlliedWithCurrentPlayer;
}

bool IsNeutralLand(const Tile& tile) {
    return tile.terrainOwner && tile.terrainOwner->noRelationWithCurrentPlayer;
}

bool IsOwnLand(const Tile& tile) {
    return tile.terrainOwner && tile.terrainOwner->isAlliedWithCurrentPlayer;
}

// Asks who holds the town, not who owns the terrain as IsOwnLand does.
bool IsOwnPort(const Tile& tile) {
    return tile.enumType == TileTypes::HARBOUR && tile.IsVictoryPoint && tile.ownerPlayer &&
           tile.ownerPlayer->isAlliedWithCurrentPlayer;
}

bool AreThereEnemiesAround(const TileGO& hex, int32_t radius, bool includeAir, bool useFogOfWar) {
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*hex.tile, radius)) {
        // With fog in use, false means only that no enemy is seen.
        if (useFogOfWar && !tile->isVisible()) continue;
        const Unit* const ground = tile->GroundUnit.get();
        // A mine that can't move is no threat here; one with movement points counts like any other
        // unit.
        if (IsEnemy(ground) && (!ground->IsMine || ground->MaxMP > 0)) return true;
        if (includeAir && IsEnemy(tile->AirUnit.get())) return true;
    }
    return false;
}

bool IsEnemyOnTile(const Tile& tile) {
    return IsEnemy(tile.GroundUnit.get()) || IsEnemy(tile.AirUnit.get());
}

bool IsTileFreeFor(const UnitGO& unitGO, const TileGO& hex) {
    return unitGO.unit->Type == UnitTypes::Plane ? !hex.airUnitGO : !hex.groundUnitGO;
}

// Scores each free hex by its nearest enemy and takes the highest score: squared distances of 100
// and 30 score 30 and lose to 50 and 40, which score 40. The candidates are the unit's
// listOfpotentialTiles as they stand, so these must be up to date. Null also comes back when none
// of them is free.
TileGO* GetFurthestWalkableTileFromEnemy(const UnitGO& unitGO, int32_t checkRadius) {
    std::vector<const TileGO*> enemies;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, checkRadius)) {
        if (IsEnemyOnTile(*tile)) enemies.push_back(tile->tileGO);
    }
    if (enemies.empty()) return nullptr;
    // Hexes next to an enemy ground unit are tried only when the first pass finds no other.
    for (const bool mayTouchEnemies : {false, true}) {
        TileGO* best = nullptr;
        float furthest = -1;
        for (TileGO* hex : unitGO.listOfpotentialTiles) {
            if (!IsTileFreeFor(unitGO, *hex)) continue;
            if (!mayTouchEnemies && AreThereEnemiesAround(*hex, 1, false, false)) continue;
            float nearest = std::numeric_limits<float>::max();
            for (const TileGO* enemy : enemies) nearest = std::min(nearest, GetSquaredDistance(*hex, *enemy));
            // On a tie the earlier hex stays. The start value of -1 lies below any squared
            // distance, so the first free hex is always taken.
            if (nearest <= furthest) continue;
            furthest = nearest;
            best = hex;
        }
        if (best) return best;
    }
    return nullptr;
}

bool IsLandingOnDifferentLandmass(const Tile& landing, const Tile* objective) {
    if (!objective || landing.enumType == TileTypes::SEA || landing.enumType == TileTypes::HARBOUR)
        return false;
    const Map& map = *GameData::Instance().map;
    if (map.IsWinter && map.AllowSnowInWinter) return false;
    // Both hexes need a land area; without one the answer is false.
    return landing.landAreaIndex && objective->landAreaIndex &&
           landing.landAreaIndex != objective->landAreaIndex;
}

// Takes a snapshot: ships that move, sink or come into sight later don't change it, so it has to
// be built anew after such changes.
WarshipsInSight::WarshipsInSight() {
    for (const auto& player : GameData::Instance().listOfPlayers) {
        if (!player->isAtWarWithCurrentPlayer) continue;
        for (const auto& unit : player->ListOfUnits) {
            if (IsWarshipInSight(*unit))
                ships_.push_back({unit->unitGO->tileGO->tile, unit->Range, unit->MaxMP});
        }
    }
}

size_t WarshipsInSight::CountInReachOf(const Tile& tile, float turns) const {
    return size_t(std::count_if(ships_.begin(), ships_.end(), [&tile, turns](const Ship& ship) {
        // Sailing counts with the full MaxMP and the fraction is cut off: range 3 and speed 7 over
        // half a turn reach 3 + 3 = 6.
        return Utils::GetHeuristicDistance(*ship.place, tile) <=
               ship.range + int32_t(turns * float(ship.speed));
    }));
}

// The unit must stand on a hex. Only targets in the ground slot are looked at, never planes.
bool CanDealDamage(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const bool isInPlane = unit.IsParatrooper && unit.IsDropable;
    if (unit.IsCommander || unit.IsMine || unit.IsSupplyDepot || isInPlane) return false;
    // Aboard a boat a unit reaches only the neighbouring hexes, whatever its Range.
    for (const Tile* tile :
         Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, unit.IsOnBoat ? 1 : unit.Range)) {
        const UnitGO* const target = tile->isVisible() ? tile->tileGO->groundUnitGO : nullptr;
        if (!target || target->unit->IsMine || !IsEnemy(target->unit.get())) continue;
        if (CanHurt(unitGO, *target)) return true;
    }
    return false;
}

bool IsEasyGround(const Tile& tile) {
    return tile.enumType != TileTypes::SEA && tile.enumType != TileTypes::RIVER &&
           tile.enumType != TileTypes::MOUNTAIN;
}

bool IsAnyOf(Symbol country, std::initializer_list<const char*> names) {
    return std::any_of(names.begin(), names.end(), [country](const char* name) { return country == name; });
}

// A missing list of wars counts as no war.
size_t CountWars(const Player& player) {
    return player.PlayersAtWar ? player.PlayersAtWar->size() : 0;
}
