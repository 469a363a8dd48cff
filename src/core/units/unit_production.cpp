// How long it takes to make a unit, to upgrade it and to bring it back to the map.
#include "base/numbers.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"

namespace {

using enum Policies::Type;

// The time before options, policies and the like change it.
int TurnsToBuildShip(const Unit& unit) {
    const QString& name = unit.Name.text();
    // Flags go before names, and the dearer words before the cheaper ones: a name with both
    // "heavy" and "battle" takes 10 turns, not 7.
    if (unit.IsDestroyer || unit.IsSubmarine) return 4;
    if (unit.IsCarrier) return 15;
    if (name.contains("battle") || name.contains("coastal")) return 10;
    if (name.contains("heavy")) return 7;
    if (name.contains("light")) return 5;
    return unit.IsPatrolBoat ? 3 : 4;
}

int TurnsToBuildVehicle(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Artillery) return unit.SoftDamage > 24 ? 3 : 2;
    if (unit.HardDamage >= 90) return 3;
    // Hard damage of 90 or more has already returned. Hard damage 70 takes 2 turns with armour 20
    // and 3 with armour 95.
    if (unit.HardDamage >= 60 || unit.Armour >= 30) return unit.Armour >= 90 ? 3 : 2;
    return 1;
}

int TurnsToBuildClass(const Unit& unit) {
    if (unit.FilterType == UnitFilters::Building) {
        return unit.IsPontoonBridge || unit.IsArmourObstacle || unit.MaxMP > 0 ? 1 : 4;
    }
    if (unit.FilterType == UnitFilters::Boat) return TurnsToBuildShip(unit);
    // Has to come before the test for planes, or a balloon of that type would take 2 turns.
    if (unit.Name.text().contains("balloon")) return 1;
    if (unit.Type == UnitTypes::Plane && !unit.IsParatrooper) return 2;
    if (unit.Type == UnitTypes::Tank) return TurnsToBuildVehicle(unit);
    if (unit.FilterType == UnitFilters::Antitank) return unit.HardDamage < 81 ? 1 : 2;
    const bool isHeavyGun = (unit.Type == UnitTypes::Artillery && unit.SoftDamage > 17) ||
                            (unit.Type == UnitTypes::AA && (unit.HardDamage > 79 || unit.SoftDamage > 19));
    return isHeavyGun ? 2 : 1;
}

int WithPolicies(const Unit& unit, int turns) {
    // The extra turn is added before the doubling, so a commander who is also a mountaineer has it
    // doubled as well.
    if (unit.IsMountaineer && OwnerHas(unit, Highlands_experts)) ++turns;
    if (unit.IsCommander && OwnerHas(unit, Commanders_development_program)) turns *= 2;
    const bool isGun = unit.Type == UnitTypes::Artillery || unit.Type == UnitTypes::AA;
    const std::pair<Policies::Type, bool> boosts[] = {
        {Construction_engineering, unit.FilterType == UnitFilters::Building},
        {Recruitment_boost_infantry, unit.FilterType == UnitFilters::Infantry},
        {Recruitment_boost_armoured, unit.Type == UnitTypes::Tank},
        {Recruitment_boost_air, unit.Type == UnitTypes::Plane},
        {Recruitment_boost_naval, unit.Type == UnitTypes::Boat},
        {Recruitment_boost_guns, isGun}};
    for (const auto& [policy, applies] : boosts) {
        // Whole turns only: 3 become 1, and 1 becomes 0, which GetProductionTime lifts back to 1.
        if (applies && OwnerHas(unit, policy)) turns /= 2;
    }
    return turns;
}

// Such a unit is the one case that may take no turns, so both methods below ask this before they
// apply their minimum of one. A custom time or any movement rules it out.
bool IsLaidAtOnce(const Unit& unit) {
    return unit.CustomTurnProduction == 0 && unit.IsMine && unit.MaxMP == 0;
}

// The doublings come before the single turns. An elite prototype of a class that takes 2 turns
// needs 8, and 9 if it is a mountaineer too.
int TurnsToBuild(const Unit& unit) {
    int turns = unit.CustomTurnProduction != 0 ? unit.CustomTurnProduction : TurnsToBuildClass(unit);
    if (unit.IsPrototype) turns *= 2;
    if (unit.IsEliteUnit) turns *= 2;
    if (unit.IsMountaineer) ++turns;
    if (unit.IsPoliticalUnit) ++turns;
    if (unit.IsMotorized || unit.IsMechanized) ++turns;
    // A unit that isn't owned yet is judged as if the player whose turn it is were to make it, so
    // the answer can differ from player to player.
    const Player* player = unit.OwnerPlayer ? unit.OwnerPlayer : Turn::now().currPlayer;
    if (player && player->Country != unit.Country) turns += unit.Type == UnitTypes::Boat ? 3 : 1;
    return turns;
}

}  // namespace

uint8_t Unit::GetProductionTime() const {
    if (IsLaidAtOnce(*this)) return 0;
    return Saturate<uint8_t>(std::max(WithPolicies(*this, TurnsToBuild(*this)), 1));
}

// The same time without the owner's policies, for comparison with GetProductionTime.
uint8_t Unit::GetUsualProductionTime() const {
    return IsLaidAtOnce(*this) ? 0 : Saturate<uint8_t>(std::max(TurnsToBuild(*this), 1));
}

void Unit::SetDefaultProductionTime() {
    TurnToProduce = GetProductionTime();
}

// Called on the unit as it will be, with the old one passed in to compare costs. The answer is
// never below currentProductionTime, whichever case applies.
uint8_t Unit::GetUpgradeProductionTime(const Unit& fromUnit, uint8_t currentProductionTime) const {
    const bool isUntried =
        TotalDistance == 0 && TotalKill == 0 && (!StuffThatHappened || StuffThatHappened->empty());
    const QString& name = GetNameToLower();
    int turns = 1;
    // A unit that has neither moved, killed nor lived through anything gains nothing by being
    // upgraded: it takes as long as a new one.
    if (isUntried) {
        turns = GetProductionTime();
    } else if (FilterType == UnitFilters::Boat) {
        turns = IsCarrier                        ? 13
                : name.contains("battleship")    ? 10
                : name.contains("heavy cruiser") ? 5
                : name.contains("light cruiser") ? 4
                                                 : 3;
        // Halving drops the rest, so a carrier's 13 turns become 6.
        if (OwnerHas(*this, Recruitment_boost_naval)) turns /= 2;
    } else if (UnitWords::HasGarrison(Name)) {
        turns = currentProductionTime;
    } else {
        // The wider type keeps the tripled cost from overflowing. From a cost of 100, an upgrade
        // to 300 takes 3 turns, to 250 takes 2 and to 150 takes 1.
        const int64_t before = fromUnit.Cost;
        turns = Cost >= 3 * before ? 3 : Cost >= 2 * before ? 2 : 1;
    }
    return Saturate<uint8_t>(std::max<int>(turns, currentProductionTime));
}

uint8_t Unit::GetRedeploymentTime() const {
    if (FilterType == UnitFilters::Fighter) return 1;
    if (FilterType == UnitFilters::CAS || FilterType == UnitFilters::Bomber) return 2;
    return FilterType == UnitFilters::Boat ? 4 : 3;
}
