#include "battle/combat/targets.h"

#include "battle/combat/attack_rules.h"
#include "battle/moves/reach.h"
#include "board/board.h"
#include "board/counters.h"
#include "board/selection.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "ports/peers.h"

namespace {

constexpr Refusal kNoFight{""};  // nothing that a player would want to be told of

bool IsInHarbour(const UnitGO& landingCraft) {
    return landingCraft.unit->IsOnBoat && landingCraft.tileGO->tile->enumType == TileTypes::HARBOUR;
}

// Nations outside the factions never attack; a person's supply ships still help.
bool StaysNeutral(const Unit& unit) {
    return unit.OwnerPlayer && unit.OwnerPlayer->Faction == Player::DEFAULT_FACTION &&
           (unit.OwnerPlayer->IsComputer || !unit.IsSupplyShip);
}

bool IsOthersTurn(const Unit& unit) {
    const Player* current = Turn::now().currPlayer;
    return Peers::IsRealtimeMultiplayer() && current && !current->IsComputer &&
           !(unit.OwnerPlayer && unit.OwnerPlayer->IsLocalClientPlayer());
}

// Why the unit can't fire, whatever it aims at.
Refusal AskFire(const Unit& unit) {
    if (IsOthersTurn(unit)) return kNoFight;
    if (unit.ActionPoints == 0) return {"refusal.no actions"};  // such as a scout that has moved twice
    if (unit.HasAttacked) {
        const bool isGunOnItsWay = unit.MoveOrAttack && unit.NumberOfTimesTheUnitMoved > 0;
        return {isGunOnItsWay ? "tooltip-move or attack" : "refusal.has acted"};
    }
    if (unit.IsDropable) return {"txt-battle in plane"};
    if (unit.IsTrain) return {"txt-battle on train"};
    if (unit.IsCommander) return {"txt-battle commander"};
    if (unit.CurrAmmo == 0) return {"txt-battle no ammunition"};
    return {};
}
bool CanFire(const Unit& unit) {
    return !AskFire(unit).isGiven();
}

bool AreOpponents(const Unit& a, const UnitGO& target) {
    return AreOwnersAtWar(a, *target.unit) && !a.IsSupplyShip && !target.unit->IsMine &&
           target.tileGO->tile->isVisible();
}

bool HuntsPlanes(const Unit& a) {
    return a.FilterType == UnitFilters::AA || a.FilterType == UnitFilters::Fighter;
}

// Flak and fighters aim at planes, but not at a V2.
bool AimsAtPlane(const Unit& a, const Unit& plane) {
    static const Symbol kTooFast = "V2";
    return HuntsPlanes(a) && plane.Name != kTooFast;
}

// Whether the unit aims at ships, and at landing craft outside harbours.
bool AimsOutToSea(const Unit& a) {
    return a.Type == UnitTypes::Plane || (a.CanAttackShips && a.FilterType != UnitFilters::AA);
}

bool AimsAt(const Unit& a, const UnitGO& target) {
    const Unit& t = *target.unit;
    if (t.Type == UnitTypes::Plane) return AimsAtPlane(a, t);
    return t.Type != UnitTypes::Boat || IsInHarbour(target) || AimsOutToSea(a);
}

// The air attack on the card of a ship or bomber is for its defence.
Refusal RefuseKind(const Unit& a, const UnitGO& target) {
    const bool onlyAnswers =
        target.unit->Type == UnitTypes::Plane && !HuntsPlanes(a) && CanAttackUnit(a, &target, true);
    return {onlyAnswers ? "txt-battle defence" : "txt-battle kind"};
}

bool DoesWeatherForbid(const Unit& a, const Unit& t) {
    return StaysGrounded(a) ||
           (Turn::now().isBadWeather && a.FilterType == UnitFilters::AA && t.Type == UnitTypes::Plane);
}

bool CanSupply(const Unit& ship, const Unit* other) {
    if (!other || other == &ship || other->IsSubmerged || !AreOwnersAllied(ship, *other)) return false;
    return (ship.CurrAmmo >= 1 && other->CurrAmmo < other->MaxAmmo) ||
           (ship.CurrAutonomy >= 1 && other->CurrAutonomy < other->MaxAutonomy);
}

// Whether the bomber, above this hex, can bomb its bridge, town or airport.
bool CanBomb(const Unit& bomber, const Tile& tile) {
    if (!BombsPlaces(bomber)) return false;
    const bool hasBridge = tile.Bridge && !tile.IsBridgeDestroyed;
    const bool isWorthIt = (tile.MoneyProductionPerTurn >= 1 && tile.enumType != TileTypes::SEA) ||
                           hasBridge || tile.enumType == TileTypes::AIRPORT;
    if (!isWorthIt || !bomber.OwnerPlayer) return false;
    if (hasBridge && !bomber.OwnerPlayer->IsComputer) return true;
    return bomber.OwnerPlayer->IsAtWarWith(tile.ownerPlayer) && tile.NumberOfTurnsAtLowProd == 0;
}

// A plane attacks from above its target: tells what keeps the plane from flying there, or that it has to.
Refusal AskFlight(const UnitGO& plane, const TileGO& hex) {
    if (const Refusal refusal = AskMove(*plane.unit); refusal.isGiven()) return refusal;
    if (hex.airUnitGO) return {"error-invalid spawn tile busy"};
    return {IsInReach(plane, &hex) ? "txt-battle fly there" : "info-obstructed path"};
}

bool CanComeBeside(const UnitGO& unitGO, const TileGO& hex) {
    return std::ranges::any_of(hex.tile->neighbours,
                               [&](const Tile* next) { return IsInReach(unitGO, next->tileGO); });
}

using Targets = std::vector<TileGO*>;

// Adds the hex if the unit can attack, supply or bomb something there; twice for enemies in the air and
// below.
void AddTargets(const UnitGO& unitGO, TileGO& hex, Targets& targets) {
    const Unit& unit = *unitGO.unit;
    if (unit.IsSupplyShip) {
        if (CanSupply(unit, UnitOf(hex.groundUnitGO))) targets.push_back(&hex);
        return;
    }
    bool hasEnemy = false;
    for (const UnitGO* other : {hex.airUnitGO, hex.groundUnitGO}) {
        if (!other || AskAttack(unitGO, *other).isGiven()) continue;
        targets.push_back(&hex);
        hasEnemy = true;
    }
    if (!hasEnemy && unitGO.tileGO == &hex && CanBomb(unit, *hex.tile)) targets.push_back(&hex);
}

// Of a friend and an enemy on one hex the enemy is shown on top.
void ShowEnemyOn(const TileGO& hex, const Unit& gun) {
    UnitGO* const ground = hex.groundUnitGO;
    UnitGO* const air = hex.airUnitGO;
    if (!ground || !air) return;
    if (AreOwnersAtWar(gun, *ground->unit) && AreOwnersAllied(gun, *air->unit)) ShowAbove(*ground);
    if (AreOwnersAtWar(gun, *air->unit) && AreOwnersAllied(gun, *ground->unit)) ShowAbove(*air);
}

// The caller has made sure that the unit can fire.
void AddAllTargets(const UnitGO& unitGO, Targets& targets) {
    const Unit& unit = *unitGO.unit;
    if (StaysNeutral(unit) || StaysGrounded(unit)) return;
    const int reach = unit.IsOnBoat ? 1 : unit.Range;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, reach)) {
        if (tile->isVisible()) AddTargets(unitGO, *tile->tileGO, targets);
    }
}

}  // namespace

// Planes without guns that reach far must be above the unit that they bomb.
int ReachOf(const Unit& attacker, const Unit& target) {
    const bool mustFlyThere =
        attacker.Type == UnitTypes::Plane && target.Type != UnitTypes::Plane && attacker.Range < 2;
    return mustFlyThere ? 0 : attacker.IsOnBoat ? 1 : attacker.Range;
}

bool BombsPlaces(const Unit& unit) {
    return unit.FilterType == UnitFilters::Bomber && (!unit.IsRecon || unit.HasABomb);
}

bool CanFight(const Unit& a, const UnitGO& target) {
    return IsArmedAgainst(a, *target.unit) && CanAttackUnit(a, &target, false);
}

Refusal AskAttack(const UnitGO& attacker, const UnitGO& target) {
    if (!attacker.tileGO || !target.tileGO) return kNoFight;
    const Unit& a = *attacker.unit;
    const Unit& t = *target.unit;
    if (!AreOpponents(a, target)) return kNoFight;
    if (StaysNeutral(a)) return {"txt-battle neutral"};
    if (const Refusal refusal = AskFire(a); refusal.isGiven()) return refusal;
    if (DoesWeatherForbid(a, t)) return {"txt-battle weather"};
    if (!AimsAt(a, target) || !CanFight(a, target)) return RefuseKind(a, target);
    const int distance = Utils::GetHeuristicDistance(*attacker.tileGO->tile, *target.tileGO->tile);
    if (const int reach = ReachOf(a, t); distance > reach) {
        const TileGO& hex = *target.tileGO;
        const bool isOneAbove = reach == 0 && hex.airUnitGO;
        return distance == 1 || (isOneAbove && CanComeBeside(attacker, hex))
                   ? AskFlight(attacker, hex)
                   : Refusal{"txt-battle out of range"};
    }
    if (a.IsSubmerged && !DoSubmarinesFightBelow()) return {"txt-battle dived"};
    return {};
}

void FindTargets(UnitGO& unitGO) {
    if (!unitGO.tileGO || unitGO.isMoving || !CanFire(*unitGO.unit)) return;
    Targets& targets = Selection::now().listOfTargetedUnit;
    targets.clear();
    AddAllTargets(unitGO, targets);
}

bool HasTarget(const UnitGO& unitGO) {
    if (!unitGO.tileGO || !CanFire(*unitGO.unit)) return false;
    Targets targets;
    AddAllTargets(unitGO, targets);
    return !targets.empty();
}

void ShowPotentialTargets(UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    if (!CanFire(unit)) return;
    FindTargets(unitGO);
    const Player* current = Turn::now().currPlayer;
    if ((unit.OwnerPlayer && unit.OwnerPlayer->IsComputer) || (current && current->IsComputer)) return;
    const std::vector<TileGO*>& targets = Selection::now().listOfTargetedUnit;
    Board::instance->targetMarks = {targets, unit.IsSupplyShip};
    if (unit.FilterType != UnitFilters::AA) return;
    for (const TileGO* hex : targets) ShowEnemyOn(*hex, unit);
}

void ClearTargetedUnits() {
    Selection::now().listOfTargetedUnit.clear();
    if (Board::instance) Board::instance->targetMarks = {};
}
