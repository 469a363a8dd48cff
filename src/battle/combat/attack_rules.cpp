/*
 * Decides whether one unit may fire at another, by order or in answer to a shot. CanAttackUnit
 * puts the pair through a row of vetoes about landing craft, depth, arms and role; a single one
 * forbids the shot, and ammunition is asked last. Answers follow partly different rules, so
 * isRetaliation is handed on to the tests that depend on it. Weather and year come from the state
 * of the game, so the result for the same two units can change with the turn.
 */
#include "battle/combat/attack_rules.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

// A unit whose counter stands on no hex counts as outside a harbour.
bool IsInHarbour(const Unit& unit) {
    const TileGO* place = unit.unitGO ? unit.unitGO->tileGO : nullptr;
    return place && place->tile && place->tile->enumType == TileTypes::HARBOUR;
}

bool IsAtSea(const Unit& unit) {
    return unit.IsOnBoat || unit.Type == UnitTypes::Boat;
}

// Landing craft outside a harbour are out of reach of most land units, and fight badly themselves.
bool DoesLandingCraftForbid(const Unit& a, const Unit& t, bool isRetaliation) {
    const bool isLandArm = a.Type == UnitTypes::Infantry || a.IsEngineers ||
                           a.FilterType == UnitFilters::Antitank || a.FilterType == UnitFilters::Tank ||
                           a.FilterType == UnitFilters::AA;
    if (!isRetaliation && t.IsOnBoat && !IsInHarbour(t) && !a.CanAttackShips && isLandArm) return true;
    if (!a.IsOnBoat) return false;
    // From aboard a landing craft nobody fires at ships or planes, artillery doesn't fire at all,
    // and the others answer only in a harbour.
    return t.Type == UnitTypes::Boat || t.Type == UnitTypes::Plane ||
           a.FilterType == UnitFilters::Artillery || (isRetaliation && !IsInHarbour(a));
}

// Only destroyers hurt a dived submarine; from 1950 on submarines find each other below.
bool CanReachDepthOf(const Unit& attacker, const Unit& target) {
    return !target.IsSubmerged || attacker.IsDestroyer || (attacker.IsSubmarine && DoSubmarinesFightBelow());
}

bool DoesDepthForbid(const Unit& a, const Unit& t, bool isRetaliation) {
    if (!CanReachDepthOf(a, t)) return true;
    if (isRetaliation && a.IsSubmerged) return true;
    // A submarine doesn't fire at targets on land or in the air, except to answer a plane. With
    // the line on submerged units above and the last one in CannotAnswer, planes are all it can
    // answer, and only when surfaced.
    if (a.IsSubmarine && !IsAtSea(t)) return !isRetaliation || t.Type != UnitTypes::Plane;
    const bool isLoaded = a.HasRockets || a.HasBombs || a.HasABomb || a.HasTorpedo;
    return a.FilterType == UnitFilters::Fighter && t.IsSubmarine && !isLoaded;
}

bool DoArmsForbid(const Unit& a, const Unit& t) {
    return a.IsDropable || (t.FilterType == UnitFilters::Boat && !a.CanAttackShips) ||
           (t.Type == UnitTypes::Plane && a.AirDamage < 1);
}

// Here `a` is the unit that would answer and `t` the one that has fired at it. Fire from artillery
// or a coastal battery gets no answer from anyone.
bool CannotAnswer(const Unit& a, const Unit& t) {
    const bool isShip = a.FilterType == UnitFilters::Boat;
    const bool isFieldGun =
        a.FilterType == UnitFilters::Artillery && a.Type != UnitTypes::Tank && !a.CoastalBattery;
    return t.FilterType == UnitFilters::Artillery || t.CoastalBattery || isFieldGun ||
           (t.FilterType == UnitFilters::AA && a.Type == UnitTypes::Plane) ||
           (t.FilterType == UnitFilters::Boat && !isShip && !a.CoastalBattery) ||
           (t.IsSubmarine && !a.IsDestroyer) || (a.IsSubmarine && t.Type != UnitTypes::Plane);
}

}  // namespace

bool IsBomber(const Unit& unit) {
    return unit.FilterType == UnitFilters::CAS || unit.FilterType == UnitFilters::Bomber;
}

bool DoSubmarinesFightBelow() {
    const Map* map = GameData::Instance().map.get();
    return map && map->Date.year() >= 1950;
}

bool StaysGrounded(const Unit& unit) {
    return Turn::now().isBadWeather && unit.Type == UnitTypes::Plane && !unit.IsMissile &&
           !OwnerHas(unit, Policies::Type::All_weather);
}

bool CanAttackUnit(const Unit& attacker, const UnitGO* targetUnitGO, bool isRetaliation) {
    if (!targetUnitGO || !targetUnitGO->unit || !attacker.unitGO) return false;
    const Unit& target = *targetUnitGO->unit;
    // Weather holds back a plane's own attacks, not its answers.
    if ((!isRetaliation && StaysGrounded(attacker)) ||
        DoesLandingCraftForbid(attacker, target, isRetaliation) ||
        DoesDepthForbid(attacker, target, isRetaliation) || DoArmsForbid(attacker, target)) {
        return false;
    }
    // Bombers may not attack planes, but this rule doesn't stop them from answering one.
    if (isRetaliation ? CannotAnswer(attacker, target)
                      : IsBomber(attacker) && target.Type == UnitTypes::Plane) {
        return false;
    }
    if (attacker.IsTrain && !attacker.IsArmouredTrain) return false;
    // A bomber can answer even with no ammunition left.
    return attacker.CurrAmmo != 0 || (isRetaliation && IsBomber(attacker));
}
