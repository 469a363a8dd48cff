// Who may fire at whom, and what a hit costs the target besides its health.
#include "battle/combat/attack_rules.h"

#include "base/numbers.h"
#include "base/random.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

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
    return t.Type == UnitTypes::Boat || t.Type == UnitTypes::Plane ||
           a.FilterType == UnitFilters::Artillery || (isRetaliation && !IsInHarbour(a));
}

// Only destroyers hurt what has dived; from 1950 on submarines find each other below.
bool CanReachDepthOf(const Unit& attacker, const Unit& target) {
    return !target.IsSubmerged || attacker.IsDestroyer || (attacker.IsSubmarine && DoSubmarinesFightBelow());
}

bool DoesDepthForbid(const Unit& a, const Unit& t, bool isRetaliation) {
    if (!CanReachDepthOf(a, t)) return true;
    if (isRetaliation && a.IsSubmerged) return true;
    if (a.IsSubmarine && !IsAtSea(t)) return !isRetaliation || t.Type != UnitTypes::Plane;
    const bool isLoaded = a.HasRockets || a.HasBombs || a.HasABomb || a.HasTorpedo;
    return a.FilterType == UnitFilters::Fighter && t.IsSubmarine && !isLoaded;
}

bool DoArmsForbid(const Unit& a, const Unit& t) {
    return a.IsDropable || (t.FilterType == UnitFilters::Boat && !a.CanAttackShips) ||
           (t.Type == UnitTypes::Plane && a.AirDamage < 1);
}

bool CannotAnswer(const Unit& a, const Unit& t) {
    const bool isShip = a.FilterType == UnitFilters::Boat;
    const bool isFieldGun =
        a.FilterType == UnitFilters::Artillery && a.Type != UnitTypes::Tank && !a.CoastalBattery;
    return t.FilterType == UnitFilters::Artillery || t.CoastalBattery || isFieldGun ||
           (t.FilterType == UnitFilters::AA && a.Type == UnitTypes::Plane) ||
           (t.FilterType == UnitFilters::Boat && !isShip && !a.CoastalBattery) ||
           (t.IsSubmarine && !a.IsDestroyer) || (a.IsSubmarine && t.Type != UnitTypes::Plane);
}

struct Losses {
    int16_t above;  // the attack value that it begins behind
    float from;
    float to;
};
constexpr Losses kAmmoLosses[] = {{30, 0.2f, 0.25f}, {20, 0.15f, 0.2f}, {10, 0.1f, 0.15f}, {0, 0.05f, 0.1f}};
constexpr Losses kFuelLosses[] = {
    {30, 0.08f, 0.12f}, {20, 0.06f, 0.1f}, {10, 0.05f, 0.08f}, {0, 0.03f, 0.06f}};

// A hit never takes the last fifth.
int16_t Attrition(const Unit& attacker, const Unit& target, const Losses (&losses)[4], int16_t current,
                  int16_t most) {
    const int attack = std::max(attacker.SoftDamage, attacker.HardDamage);
    const Losses& range =
        *std::find_if(losses, losses + 3, [attack](const Losses& row) { return attack > row.above; });
    const float cover = 0.03f * float(target.EntrenchmentLevel);
    const float share =
        Random::rules().range(std::max(range.from - cover, 0.0f), std::max(range.to - cover, 0.01f));
    int lost = RoundHalfEven<int>(share * float(most));
    if (attacker.FilterType == UnitFilters::Artillery &&
        OwnerHas(attacker, Policies::Type::Artillery_barrage)) {
        lost += RoundHalfEven<int>(float(lost) * 0.2f);
    }
    const int rest = std::max(1, most / 5);
    return Saturate<int16_t>(current - lost < rest ? std::max(0, current - rest) : lost);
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
    if ((!isRetaliation && StaysGrounded(attacker)) ||
        DoesLandingCraftForbid(attacker, target, isRetaliation) ||
        DoesDepthForbid(attacker, target, isRetaliation) || DoArmsForbid(attacker, target)) {
        return false;
    }
    if (isRetaliation ? CannotAnswer(attacker, target)
                      : IsBomber(attacker) && target.Type == UnitTypes::Plane) {
        return false;
    }
    if (attacker.IsTrain && !attacker.IsArmouredTrain) return false;
    return attacker.CurrAmmo != 0 || (isRetaliation && IsBomber(attacker));
}

int16_t GetAmmoAttrition(const Unit& attacker, const Unit& target) {
    return Attrition(attacker, target, kAmmoLosses, target.CurrAmmo, target.MaxAmmo);
}

int16_t GetFuelAttrition(const Unit& attacker, const Unit& target) {
    return Attrition(attacker, target, kFuelLosses, target.CurrAutonomy, target.MaxAutonomy);
}
