// How the policies of both owners change a shot.
#include "core/session.h"
#include "core/world/tile.h"
#include "units/combat/shot.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"

namespace {

using enum Policies::Type;

// Works out what the policies of the attacker's and the target's owners add to a shot's damage or
// take from it. ApplyPoliciesDamageModifier walks kRules, where a row names a policy, the side
// whose owner must hold it, a share of the base damage and a test on the shot. The small functions
// before the table are tests that several rows have in common. Amounts go through Shot::add and
// are booked on policyBreakdown. Improved_AP_shells stands outside the table because it counts
// from the attacker's baseDamageBreakdown, which must be filled before the call.
bool IsLandFight(const Shot& shot) {
    const auto isOnLand = [](const Unit& unit) {
        return unit.Type != UnitTypes::Boat && unit.Type != UnitTypes::Plane;
    };
    // The tile comes first because other tests dereference fightTile() once this has returned
    // true.
    return shot.fightTile() && isOnLand(shot.attacker) && isOnLand(shot.target);
}
bool IsLandFightIn(const Shot& shot, std::initializer_list<TileTypes> terrain) {
    return IsLandFight(shot) &&
           std::find(terrain.begin(), terrain.end(), shot.fightTile()->enumType) != terrain.end();
}
// Infantry that has no movement points does not count. The test serves both sides: on a base of
// 50, Magnetic_grenades adds 15 before the health scale and Armoured_skirts takes off 10, and both
// can apply to one shot.
bool IsFootAgainstTank(const Shot& shot) {
    return shot.attacker.FilterType == UnitFilters::Infantry && shot.attacker.MaxMP > 0 &&
           shot.target.Type == UnitTypes::Tank;
}
bool IsGreen(const Shot& shot) {
    return shot.attacker.Lvl < 2;
}

enum Holder { Attacker, Target };
enum Scale { Plain, WithHealth };  // whether a weakened unit gains less

struct PolicyRule {
    Policies::Type policy;
    Holder holder;
    // Negative where the policy lowers the damage, as in the rows held by the target.
    float share;  // of the base damage
    Scale scale;
    // A plain function pointer, so a lambda given here cannot capture anything.
    bool (*applies)(const Shot& shot);
};

const PolicyRule kRules[] = {
    {Blitzkrieg, Attacker, 0.2f, WithHealth,
     [](const Shot& s) {
         return !s.isRetaliation && !s.isSupportiveFire && s.attacker.IsBlitzkriegDoctrineApplicable();
     }},
    {Shore_bombardment, Attacker, 0.2f, WithHealth,
     [](const Shot& s) {
         // IsOnBoat is tested besides Type so that a land unit carried by ship is not taken for a
         // target on shore.
         return s.attacker.Type == UnitTypes::Boat && !s.target.IsOnBoat &&
                s.target.Type != UnitTypes::Plane && s.target.Type != UnitTypes::Boat;
     }},
    {Wolfpack, Attacker, 0.3f, WithHealth,
     [](const Shot& s) { return s.attacker.IsSubmarine && s.target.Type != UnitTypes::Plane; }},
    {Air_supremacy, Attacker, 0.2f, WithHealth,
     [](const Shot& s) { return s.attacker.Type == UnitTypes::Plane; }},
    {Artillery_barrage, Attacker, 0.2f, WithHealth,
     [](const Shot& s) { return s.attacker.FilterType == UnitFilters::Artillery; }},
    {Organized_defenses, Target, -0.2f, Plain, [](const Shot& s) { return !s.isRetaliation; }},
    {Superior_bombing_protection, Attacker, 0.3f, Plain,
     [](const Shot& s) {
         return s.attacker.FilterType == UnitFilters::AA && s.target.Type == UnitTypes::Plane;
     }},
    {Urban_tactics, Attacker, 0.3f, WithHealth,
     [](const Shot& s) {
         return IsLandFightIn(s,
                              {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::FACTORY, TileTypes::REFINERY});
     }},
    {Forest_tactics, Attacker, 0.3f, WithHealth,
     [](const Shot& s) {
         // A tile with "Bocage" in its name counts whatever its type. IsLandFight is asked again
         // because this side also runs when the first one failed for want of a tile.
         return IsLandFightIn(s, {TileTypes::FOREST, TileTypes::MARSH}) ||
                (IsLandFight(s) && s.fightTile()->Name.text().contains("Bocage"));
     }},
    {Winter_soldiers, Attacker, 0.3f, WithHealth,
     [](const Shot& s) { return IsLandFight(s) && s.fightTile()->enumSeason == TileSeason::WINTER; }},
    {Desert_rats, Attacker, 0.3f, WithHealth,
     [](const Shot& s) { return IsLandFight(s) && s.fightTile()->Season == "Desert"; }},
    {Human_wave, Attacker, 0.3f, WithHealth,
     [](const Shot& s) {
         return s.attacker.FilterType == UnitFilters::Infantry && s.attacker.MaxMP > 0 && s.health > 0.5f &&
                s.attacker.Lvl <= 2;
     }},
    {Camouflage, Target, -0.1f, Plain, [](const Shot& s) { return !s.isRetaliation; }},
    {Magnetic_grenades, Attacker, 0.3f, WithHealth, IsFootAgainstTank},
    {Armoured_skirts, Target, -0.2f, Plain, IsFootAgainstTank},
    {Landing_expert, Attacker, 0.3f, WithHealth, [](const Shot& s) { return s.attacker.IsOnBoat; }},
    {Highlands_experts, Attacker, 0.3f, WithHealth,
     [](const Shot& s) {
         return IsLandFightIn(s, {TileTypes::MOUNTAIN, TileTypes::HILL});
     }},
    {Conscription1, Attacker, -0.05f, Plain, IsGreen},
    {Conscription2, Attacker, -0.1f, Plain, IsGreen},
    {Conscription3, Attacker, -0.2f, Plain, IsGreen},
    {Fleet_in_being, Attacker, 0.25f, WithHealth,
     [](const Shot& s) { return s.attacker.FilterType == UnitFilters::Boat; }},
    {All_weather, Attacker, -0.5f, Plain,
     [](const Shot& s) {
         return Session::now().isBadWeather && !s.isRetaliation && !s.attacker.IsMissile &&
                s.attacker.Type == UnitTypes::Plane;
     }},
};

}  // namespace

void ApplyPoliciesDamageModifier(Shot& shot) {
    for (const PolicyRule& rule : kRules) {
        const Unit& holder = rule.holder == Attacker ? shot.attacker : shot.target;
        // A side without an owner is passed over. Nothing stops at the first match, so a shot in a
        // snowy forest can gain from both Forest_tactics and Winter_soldiers.
        if (!holder.OwnerPlayer || !rule.applies(shot) || !OwnerHas(holder, rule.policy)) continue;
        const float amount = shot.base() * rule.share;
        shot.add(rule.scale == WithHealth ? amount * shot.healthUpToFull() : amount, &Unit::policyBreakdown);
    }
    // Counts from what the hero left on the line of the base damage.
    if (shot.attacker.FilterType == UnitFilters::Antitank && shot.target.Type == UnitTypes::Tank &&
        OwnerHas(shot.attacker, Improved_AP_shells)) {
        // With 40 on that line this adds 12, and health does not reduce it.
        shot.add(float(shot.attacker.baseDamageBreakdown) * 0.3f, &Unit::policyBreakdown);
    }
}
