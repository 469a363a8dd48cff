// How the policies of both owners change a shot.
#include "battle/combat/battle_context.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

using enum Policies::Type;

// Without a fight tile the answer is false, so callers may use fightTile() once this has returned
// true. It goes by Type alone and doesn't look at IsOnBoat.
bool IsLandFight(const BattleContext& shot) {
    const auto isOnLand = [](const Unit& unit) {
        return unit.Type != UnitTypes::Boat && unit.Type != UnitTypes::Plane;
    };
    return shot.fightTile() && isOnLand(shot.AttackerUnit) && isOnLand(shot.TargetUnit);
}
// IsLandFight has to stay in front of the search: it is what makes sure that fightTile() isn't
// null when its enumType is read.
bool IsLandFightIn(const BattleContext& shot, std::initializer_list<TileTypes> terrain) {
    return IsLandFight(shot) &&
           std::find(terrain.begin(), terrain.end(), shot.fightTile()->enumType) != terrain.end();
}
// MaxMP > 0 leaves out infantry that can't move. The same test serves the attacker's
// Magnetic_grenades and the target's Armoured_skirts, so both can change one shot.
bool IsFootAgainstTank(const BattleContext& shot) {
    return shot.AttackerUnit.FilterType == UnitFilters::Infantry && shot.AttackerUnit.MaxMP > 0 &&
           shot.TargetUnit.Type == UnitTypes::Tank;
}
// Levels below 2. Human_wave draws its own line and still accepts level 2.
bool IsGreen(const BattleContext& shot) {
    return shot.AttackerUnit.Lvl < 2;
}

// Says whose owner must have the policy. The share changes the attacker's damage in both cases,
// which is why the rules held by the Target have negative shares.
enum Holder { Attacker, Target };
// The penalties in the table are all Plain, so they cost a weakened attacker the full share. Of
// the bonuses in the table, only Superior_bombing_protection is Plain.
enum Scale { Plain, WithHealth };  // whether a weakened unit gains less

// One row of the table: if the holder's owner has the policy and the condition is met, the share
// of the base damage is added.
struct PolicyRule {
    Policies::Type policy;
    Holder holder;
    float share;  // of the base damage
    Scale scale;
    // A plain function pointer, so the lambdas in the table can't capture anything. Whatever a
    // condition needs must come from the shot or from global state such as Turn::now().
    bool (*applies)(const BattleContext& shot);
};

// No row ends the search or excludes another, so the shares of all rows that apply are added.
// Infantry that attacks a tank in a forest can gain from Forest_tactics and Magnetic_grenades at
// once.
const PolicyRule kRules[] = {
    {Blitzkrieg, Attacker, 0.2f, WithHealth,
     [](const BattleContext& s) {
         // Only a shot of the unit's own attack counts, not one in answer or in support.
         return !s.IsRetaliation && !s.IsSupportiveFire && s.AttackerUnit.IsBlitzkriegDoctrineApplicable();
     }},
    {Shore_bombardment, Attacker, 0.2f, WithHealth,
     [](const BattleContext& s) {
         // The target must be ashore: a land unit that is being carried at sea has IsOnBoat set
         // and gives no bonus.
         return s.AttackerUnit.Type == UnitTypes::Boat && !s.TargetUnit.IsOnBoat &&
                s.TargetUnit.Type != UnitTypes::Plane && s.TargetUnit.Type != UnitTypes::Boat;
     }},
    {Wolfpack, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         return s.AttackerUnit.IsSubmarine && s.TargetUnit.Type != UnitTypes::Plane;
     }},
    {Air_supremacy, Attacker, 0.2f, WithHealth,
     [](const BattleContext& s) { return s.AttackerUnit.Type == UnitTypes::Plane; }},
    {Artillery_barrage, Attacker, 0.2f, WithHealth,
     [](const BattleContext& s) { return s.AttackerUnit.FilterType == UnitFilters::Artillery; }},
    {Organized_defenses, Target, -0.2f, Plain, [](const BattleContext& s) { return !s.IsRetaliation; }},
    {Superior_bombing_protection, Attacker, 0.3f, Plain,
     [](const BattleContext& s) {
         return s.AttackerUnit.FilterType == UnitFilters::AA && s.TargetUnit.Type == UnitTypes::Plane;
     }},
    {Urban_tactics, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         return IsLandFightIn(s,
                              {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::FACTORY, TileTypes::REFINERY});
     }},
    {Forest_tactics, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         // Bocage is known by the tile's name, not by its terrain type. IsLandFight is asked again
         // because the first half may have failed for lack of a fight tile, and the name is read
         // from that tile.
         return IsLandFightIn(s, {TileTypes::FOREST, TileTypes::MARSH}) ||
                (IsLandFight(s) && s.fightTile()->Name.text().contains("Bocage"));
     }},
    {Winter_soldiers, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         return IsLandFight(s) && s.fightTile()->enumSeason == TileSeason::WINTER;
     }},
    {Desert_rats, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) { return IsLandFight(s) && s.fightTile()->Season == "Desert"; }},
    {Human_wave, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         // Health must be above one half; exactly 0.5 isn't enough.
         return s.AttackerUnit.FilterType == UnitFilters::Infantry && s.AttackerUnit.MaxMP > 0 &&
                s.health > 0.5f && s.AttackerUnit.Lvl <= 2;
     }},
    {Camouflage, Target, -0.1f, Plain, [](const BattleContext& s) { return !s.IsRetaliation; }},
    {Magnetic_grenades, Attacker, 0.3f, WithHealth, IsFootAgainstTank},
    {Armoured_skirts, Target, -0.2f, Plain, IsFootAgainstTank},
    {Landing_expert, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) { return s.AttackerUnit.IsOnBoat; }},
    {Highlands_experts, Attacker, 0.3f, WithHealth,
     [](const BattleContext& s) {
         return IsLandFightIn(s, {TileTypes::MOUNTAIN, TileTypes::HILL});
     }},
    {Conscription1, Attacker, -0.05f, Plain, IsGreen},
    {Conscription2, Attacker, -0.1f, Plain, IsGreen},
    {Conscription3, Attacker, -0.2f, Plain, IsGreen},
    {Fleet_in_being, Attacker, 0.25f, WithHealth,
     [](const BattleContext& s) { return s.AttackerUnit.FilterType == UnitFilters::Boat; }},
    {All_weather, Attacker, -0.5f, Plain,
     [](const BattleContext& s) {
         return Turn::now().isBadWeather && !s.IsRetaliation && !s.AttackerUnit.IsMissile &&
                s.AttackerUnit.Type == UnitTypes::Plane;
     }},
};

}  // namespace

// Goes through the table, then adds the one bonus that doesn't fit it. All amounts go to
// policyBreakdown, so the line shows only the sum of bonuses and penalties.
void ApplyPoliciesDamageModifier(BattleContext& shot) {
    for (const PolicyRule& rule : kRules) {
        const Unit& holder = rule.holder == Attacker ? shot.AttackerUnit : shot.TargetUnit;
        // A unit without an owner has no policies, so its rules are skipped. The condition is
        // tested before the owner's policies are searched.
        if (!holder.OwnerPlayer || !rule.applies(shot) || !OwnerHas(holder, rule.policy)) continue;
        const float amount = shot.base() * rule.share;
        // With a base of 50, a share of 0.2 gives 10. A Plain rule adds these 10 as they are; a
        // WithHealth rule multiplies them first, so a healthUpToFull() of 0.5 would leave 5.
        shot.add(rule.scale == WithHealth ? amount * shot.healthUpToFull() : amount,
                 &PotentialDamage::policyBreakdown);
    }
    // This bonus is a share of the base damage without the hero's bonus.
    if (shot.AttackerUnit.FilterType == UnitFilters::Antitank && shot.TargetUnit.Type == UnitTypes::Tank &&
        OwnerHas(shot.AttackerUnit, Improved_AP_shells)) {
        // A baseDamageBreakdown of 40 gives 12 more. Health doesn't reduce this bonus.
        shot.add(float(shot.damage.baseDamageBreakdown) * 0.3f, &PotentialDamage::policyBreakdown);
    }
}
