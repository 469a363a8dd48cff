#include "battle/combat/targets.h"

#include "board/board.h"
#include "board/counters.h"
#include "core/persistence/game_data.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/peers.h"
#include "units/combat/attack_rules.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"

namespace {

// Nobody aims at a flying bomb of the second kind.
bool IsEnemyInTheAir(const Unit& unit, const Unit* other) {
    static const Symbol kTooFast = "V2";
    return other && other->Name != kTooFast && AreOwnersAtWar(unit, *other);
}
bool IsEnemyBelow(const Unit& unit, const Unit* other) {
    return other && !other->IsMine && AreOwnersAtWar(unit, *other);
}
bool IsInHarbour(const Unit& landingCraft, const Tile& tile) {
    return landingCraft.IsOnBoat && tile.enumType == TileTypes::HARBOUR;
}

bool CanSupply(const Unit& ship, const Unit* other) {
    if (!other || other == &ship || other->IsSubmerged || !AreOwnersAllied(ship, *other)) return false;
    return (ship.CurrAmmo >= 1 && other->CurrAmmo < other->MaxAmmo) ||
           (ship.CurrAutonomy >= 1 && other->CurrAutonomy < other->MaxAutonomy);
}

bool IsTargetAtSea(const Unit& unit, const Unit& ship) {
    if (!unit.IsSubmarine) return !ship.IsSubmerged || unit.IsDestroyer;
    return DoSubmarinesFightBelow() || (!unit.IsSubmerged && !ship.IsSubmerged);
}

bool IsTargetOnTheGround(const Unit& unit, const Unit& other, const Tile& tile) {
    if (other.Type == UnitTypes::Boat) {
        return unit.CanAttackShips ? IsTargetAtSea(unit, other) : IsInHarbour(other, tile);
    }
    if (unit.IsSubmarine) return other.IsOnBoat;
    return !other.IsOnBoat || IsInHarbour(other, tile) || unit.FilterType == UnitFilters::Artillery ||
           unit.FilterType == UnitFilters::Boat;
}

// A bridge, a town or an airport under the bomber itself.
bool CanBomb(const Unit& bomber, const Tile& tile) {
    if (bomber.FilterType != UnitFilters::Bomber || (bomber.IsRecon && !bomber.HasABomb)) return false;
    const bool hasBridge = tile.Bridge && !tile.IsBridgeDestroyed;
    const bool isWorthIt = (tile.MoneyProductionPerTurn >= 1 && tile.enumType != TileTypes::SEA) ||
                           hasBridge || tile.enumType == TileTypes::AIRPORT;
    if (!isWorthIt || !bomber.OwnerPlayer) return false;
    if (hasBridge && !bomber.OwnerPlayer->IsComputer) return true;
    return bomber.OwnerPlayer->IsAtWarWith(tile.ownerPlayer) && tile.NumberOfTurnsAtLowProd == 0;
}

bool IsTargetOfPlane(const Unit& plane, const Unit& other) {
    if (!other.IsSubmarine) return !other.IsSubmerged;
    return !other.IsSubmerged &&
           (plane.FilterType == UnitFilters::Bomber || plane.FilterType == UnitFilters::CAS ||
            plane.HasBombs || plane.HasRockets || plane.HasABomb);
}

using Targets = std::vector<TileGO*>;

void AddTargetsOfGuns(const Unit& gun, TileGO& hex, Targets& targets) {
    const Unit* below = UnitOf(hex.groundUnitGO);
    if (!Session::now().isBadWeather && IsEnemyInTheAir(gun, UnitOf(hex.airUnitGO))) targets.push_back(&hex);
    if (IsEnemyBelow(gun, below) && (below->Type != UnitTypes::Boat || IsInHarbour(*below, *hex.tile))) {
        targets.push_back(&hex);
    }
}

void AddTargetsOfPlane(const Unit& plane, TileGO& hex, Targets& targets) {
    const bool isOwnHex = plane.unitGO->tileGO == &hex;
    const bool isFighterTarget =
        plane.FilterType == UnitFilters::Fighter && IsEnemyInTheAir(plane, UnitOf(hex.airUnitGO));
    if (isFighterTarget) targets.push_back(&hex);
    const Unit* below = UnitOf(hex.groundUnitGO);
    if ((isOwnHex || plane.Range >= 2) && IsEnemyBelow(plane, below) && IsTargetOfPlane(plane, *below)) {
        targets.push_back(&hex);
    } else if (isOwnHex && !isFighterTarget && CanBomb(plane, *hex.tile)) {
        targets.push_back(&hex);
    }
}

void AddTargets(const Unit& unit, TileGO& hex, Targets& targets) {
    const Unit* below = UnitOf(hex.groundUnitGO);
    if (unit.IsSupplyShip) {
        if (CanSupply(unit, below)) targets.push_back(&hex);
    } else if (unit.FilterType == UnitFilters::AA) {
        AddTargetsOfGuns(unit, hex, targets);
    } else if (unit.Type == UnitTypes::Plane) {
        AddTargetsOfPlane(unit, hex, targets);
    } else if (IsEnemyBelow(unit, below) && IsTargetOnTheGround(unit, *below, *hex.tile)) {
        targets.push_back(&hex);
    }
}

// Of friend and enemy on one hex the gunners look at the enemy.
void ShowEnemyOn(const TileGO& hex, const Unit& gun) {
    UnitGO* const ground = hex.groundUnitGO;
    UnitGO* const air = hex.airUnitGO;
    if (!ground || !air) return;
    if (AreOwnersAtWar(gun, *ground->unit) && AreOwnersAllied(gun, *air->unit)) ShowAbove(*ground);
    if (AreOwnersAtWar(gun, *air->unit) && AreOwnersAllied(gun, *ground->unit)) ShowAbove(*air);
}

bool CanFire(const Unit& unit) {
    if (unit.HasAttacked || unit.ActionPoints == 0 || unit.IsTrain || unit.CurrAmmo == 0 || unit.IsDropable ||
        unit.IsCommander) {
        return false;
    }
    const Player* current = Session::now().currPlayer;
    const bool isOthersTurn = Peers::IsRealtimeMultiplayer() && current && !current->IsComputer;
    return !isOthersTurn || (unit.OwnerPlayer && unit.OwnerPlayer->IsLocalClientPlayer());
}

// Nations outside the factions never attack; their people may still send supplies.
bool StaysNeutral(const Unit& unit) {
    return unit.OwnerPlayer && unit.OwnerPlayer->Faction == Player::DEFAULT_FACTION &&
           (unit.OwnerPlayer->IsComputer || !unit.IsSupplyShip);
}

// Of one that can fire.
void AddAllTargets(const UnitGO& unitGO, Targets& targets) {
    const Unit& unit = *unitGO.unit;
    if (StaysNeutral(unit) || (StaysGrounded(unit) && !GameData::Instance().map->DisableWeather)) return;
    static std::vector<Tile*> inReach;
    Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, unit.IsOnBoat ? 1 : unit.Range, inReach);
    for (const Tile* tile : inReach) {
        const bool isLeftOut = !tile->isVisible() || (unit.IsOnBoat && tile->enumType == TileTypes::SEA);
        if (!isLeftOut) AddTargets(unit, *tile->tileGO, targets);
    }
}

}  // namespace

void FindTargets(UnitGO& unitGO) {
    if (!unitGO.tileGO || unitGO.isMoving || !CanFire(*unitGO.unit)) return;
    Targets& targets = Session::now().listOfTargetedUnit;
    targets.clear();
    AddAllTargets(unitGO, targets);
}

bool HasTarget(const UnitGO& unitGO) {
    if (!unitGO.tileGO || !CanFire(*unitGO.unit)) return false;
    static Targets targets;
    targets.clear();
    AddAllTargets(unitGO, targets);
    return !targets.empty();
}

void ShowPotentialTargets(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!CanFire(unit)) return;
    FindTargets(unitGO);
    const Player* current = Session::now().currPlayer;
    if ((unit.OwnerPlayer && unit.OwnerPlayer->IsComputer) || (current && current->IsComputer)) return;
    const std::vector<TileGO*>& targets = Session::now().listOfTargetedUnit;
    Board::instance->targetMarks = {targets, unit.IsSupplyShip};
    if (unit.FilterType != UnitFilters::AA) return;
    for (const TileGO* hex : targets) ShowEnemyOn(*hex, unit);
}

void ClearTargetedUnits() {
    Session::now().listOfTargetedUnit.clear();
    if (Board::instance) Board::instance->targetMarks = {};
}
