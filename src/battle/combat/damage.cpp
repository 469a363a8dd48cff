// The damage of one shot: a base value that fits the target, then a fixed list of modifiers. Each works on
// what those before it left and notes its share on a line of the breakdown.
#include "base/log.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/battle_context.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/position_bonuses.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/hero.h"
#include "core/units/unit_modification.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

namespace {

// Holds for soft and hard targets. Against a plane, the carrier of such a bomb goes through the
// usual modifiers with its air attack value.
constexpr int kAtomicBombDamage = 300;

// False for a missing tile, so a caller may use the tile once this returned true.
bool Is(const Tile* tile, std::initializer_list<TileTypes> types) {
    return tile && std::find(types.begin(), types.end(), tile->enumType) != types.end();
}
// The tile stores percent: 30 becomes 0.3.
float Modificator(const Tile& tile) {
    return float(tile.DamageModificator) / 100.0f;
}
bool IsRoughForArmour(const Tile* tile) {
    return tile && (tile->Type == "Bocage" ||
                    Is(tile, {TileTypes::CITY, TileTypes::FACTORY, TileTypes::MARSH, TileTypes::MOUNTAIN,
                              TileTypes::FOREST, TileTypes::HARBOUR, TileTypes::REFINERY}));
}
// Goes by FilterType, not Type, so a tank hull that carries artillery isn't meant.
// ApplyCloseQuartersAntiArmourDamageModifier asks this of the target instead of the shooter.
bool ShootsAtArmour(const Unit& unit) {
    return unit.FilterType == UnitFilters::Antitank || unit.FilterType == UnitFilters::Tank ||
           unit.FilterType == UnitFilters::AA;
}

void ApplyHealthDamageModifier(BattleContext& shot) {
    if (shot.health < 1) {
        shot.remove((1.0f - shot.health) * shot.base(), &PotentialDamage::HPbreakdown);
    } else {
        shot.add((shot.health - 1.0f) * shot.base(), &PotentialDamage::veterancyBreakdown);
    }
}

// Infantry gets close to armour where there is cover.
float ArmourShareAgainstFoot(const Tile* tile) {
    const bool isCover = Is(tile, {TileTypes::MARSH, TileTypes::FOREST, TileTypes::CITY, TileTypes::HARBOUR,
                                   TileTypes::FACTORY, TileTypes::REFINERY});
    return isCover ? 0.05f : 0.1f;
}

// How much of the target's armour counts against this attacker.
float ArmourShare(const BattleContext& shot) {
    const Unit& a = shot.AttackerUnit;
    const Unit& t = shot.TargetUnit;
    const bool isTargetShip = t.FilterType == UnitFilters::Boat;
    if (a.Type == UnitTypes::Infantry && t.Type == UnitTypes::Infantry) return 1;
    if (a.FilterType == UnitFilters::Infantry) return ArmourShareAgainstFoot(shot.targetTile);
    if (a.FilterType == UnitFilters::Artillery) return isTargetShip ? 0.3f : 0.2f;
    // Submarines are left out here and fall through to the later rules, where a ship's armour
    // normally counts for nothing against them.
    if (a.FilterType == UnitFilters::Boat && isTargetShip && !a.IsSubmarine) {
        return a.IsDestroyer ? 0.25f : a.IsPatrolBoat ? 1.0f : 0.75f;
    }
    if (a.FilterType == UnitFilters::Boat && !isTargetShip) return 0.15f;
    if (a.Type == UnitTypes::Plane) return a.FilterType == UnitFilters::Fighter ? 0.5f : 0.0f;
    if (UnitWords::HasBunker(a.Name)) return 0.15f;
    // Guns that aren't made against armour end here with a share of 0, which means that armour
    // doesn't weaken them, not that they do no damage.
    if (t.IsDropable || !ShootsAtArmour(a)) return 0;
    return a.HasFlamethrower && UnitWords::HasBunker(t.Name) ? 0.15f : 1.0f;
}

void ApplyArmourDamageModifier(BattleContext& shot) {
    // baseDamageMinusArmour then keeps the full base value.
    if (shot.AttackerUnit.FilterType == UnitFilters::Boat && shot.TargetUnit.IsOnBoat) return;
    // Halves go to the even number: a fighter against armour 25 meets 12.5, which becomes 12.
    const int32_t stopped = RoundHalfEven<int32_t>(ArmourShare(shot) * float(shot.TargetUnit.Armour));
    shot.add(-stopped, &PotentialDamage::armourBreakdown);
    // Kept for ApplyEntrenchmentDamageModifier. A base of 40 with 12 stopped leaves 28; armour
    // stronger than the shot leaves 0 here, while the damage itself may go below 0 for now.
    shot.damage.baseDamageMinusArmour = std::max(0, shot.damage.baseDamage - stopped);
}

// Guns made against armour ignore what carriers add to it.
void ApplyMechanizedDamageModifier(BattleContext& shot) {
    // Read once, at the first shot computed, and kept for the rest of the run. The database must
    // be loaded by then. Without an added armour step the value is 0.
    static const int32_t armourOfCarriers = [] {
        const UnitModification option = Database::mechanizedOption();
        const auto* step = option.TryGetOperation("Armour", UnitModification::AddOp);
        return step ? Truncate<int32_t>(step->number) : 0;
    }();
    if (shot.TargetUnit.IsMechanized && ShootsAtArmour(shot.AttackerUnit)) {
        shot.add(armourOfCarriers, &PotentialDamage::othersBreakdown);
    }
}

void ApplyTrainDamageModifier(BattleContext& shot) {
    if (shot.TargetUnit.IsTrain && !shot.TargetUnit.IsArmouredTrain) {
        // Adds the base once more, not the damage left so far: with a base of 40 an unarmoured
        // train takes 40 extra.
        shot.add(shot.damage.baseDamage, &PotentialDamage::othersBreakdown);
    }
}

void ApplyFrozenTerrainDamageModifier(BattleContext& shot) {
    if (!shot.targetTile || !shot.targetTile->isFrozen || shot.TargetUnit.Type == UnitTypes::Plane) return;
    // A tank gets its extra damage on any frozen hex and whoever shoots. Other targets need a
    // frozen river and a shooter that isn't infantry, and the else keeps a tank from being counted
    // twice.
    if (shot.TargetUnit.Type == UnitTypes::Tank) {
        shot.add(shot.damage.baseDamage, &PotentialDamage::terrainArmouredBreakdown);
    } else if (shot.targetTile->enumType == TileTypes::RIVER &&
               shot.AttackerUnit.Type != UnitTypes::Infantry) {
        shot.add(shot.damage.baseDamage, &PotentialDamage::othersBreakdown);
    }
}

void ApplyShipsSupportingFireDamageModifier(BattleContext& shot) {
    if (shot.IsSupportiveFire && shot.AttackerUnit.FilterType == UnitFilters::Boat &&
        shot.TargetUnit.Type == UnitTypes::Plane) {
        // Half of what is left at this point, not half of the base.
        shot.remove(float(shot.damage.FinalDamage) * 0.5f, &PotentialDamage::othersBreakdown);
    }
}

void ApplyCASvsShipsDamageModifier(BattleContext& shot) {
    if (shot.AttackerUnit.FilterType != UnitFilters::CAS || shot.TargetUnit.Type != UnitTypes::Boat) return;
    // Besides the extra damage, the base itself doubles. From a base of 40 the shot gains 40, and
    // later modifiers that read baseDamage work with 80. The base row and baseDamageMinusArmour
    // stay as they were.
    shot.add(shot.damage.baseDamage, &PotentialDamage::othersBreakdown);
    shot.damage.baseDamage *= 2;
}

void ApplySubmarineVsLandingCraftDamageModifier(BattleContext& shot) {
    // Troops at sea and patrol boats take the base value a second time.
    if (shot.AttackerUnit.IsSubmarine && (shot.TargetUnit.IsOnBoat || shot.TargetUnit.IsPatrolBoat)) {
        shot.add(shot.damage.baseDamage, &PotentialDamage::subVSlandingCraftBreakdown);
    }
}

void ApplyArtilleryVsLandingCraftDamageModifier(BattleContext& shot) {
    // For a unit on a boat this takes away 30 % of the base, whatever the armour has already
    // stopped.
    if (shot.AttackerUnit.FilterType == UnitFilters::Artillery && shot.TargetUnit.IsOnBoat) {
        shot.remove(shot.base() * 0.3f, &PotentialDamage::othersBreakdown);
    }
}

void ApplyGunboatsVsShipsDamageModifier(BattleContext& shot) {
    // Comes on top of the armour, which counts in full when a patrol boat shoots at a ship.
    if (shot.AttackerUnit.IsPatrolBoat && shot.AttackerUnit.FilterType == UnitFilters::Boat &&
        shot.TargetUnit.FilterType == UnitFilters::Boat) {
        shot.remove(shot.base() * 0.5f, &PotentialDamage::othersBreakdown);
    }
}

void ApplyDestroyersVsSubmarinesDamageModifier(BattleContext& shot) {
    if (shot.AttackerUnit.IsDestroyer && shot.TargetUnit.IsSubmerged) {
        shot.remove(shot.base() * 0.3f, &PotentialDamage::destroyerVSsubmergedSubBreakdown);
    }
}

// The unit's attack value includes the hero's bonus already: here the bonus only gets a line of its own.
void ApplyHeroDamageModifier(BattleContext& shot) {
    if (!shot.AttackerUnit.Hero) return;
    const Hero& hero = *shot.AttackerUnit.Hero;
    const int32_t bonus = shot.DamageType == DamageTypes::SOFT   ? hero.SoftDamageBonus
                          : shot.DamageType == DamageTypes::HARD ? hero.HardDamageBonus
                          : shot.DamageType == DamageTypes::AIR  ? hero.AirDamageBonus
                                                                 : 0;
    // Moves the bonus from one row to another without touching the damage: a base of 50 with a
    // bonus of 10 reads as 40 and 10.
    shot.damage.heroBreakdown += bonus;
    shot.damage.baseDamageBreakdown -= bonus;
}

void ApplyPoliticalUnitDamageModifier(BattleContext& shot) {
    const Player* owner = shot.AttackerUnit.OwnerPlayer;
    const Player* enemy = shot.TargetUnit.OwnerPlayer;
    // Both units need an owner, as a unit without one has no ideology to compare.
    if (shot.AttackerUnit.IsPoliticalUnit && owner && enemy && owner->Ideology != enemy->Ideology) {
        shot.add(shot.base() * 0.15f, &PotentialDamage::politicalUnitsBreakdown);
    }
}

void ApplyBadWeatherDamageModifier(BattleContext& shot) {
    if (!Turn::now().isBadWeather) return;
    const Unit& attacker = shot.AttackerUnit;
    const bool isPlane = attacker.Type == UnitTypes::Plane;
    // An answering plane loses half, and the All_weather policy doesn't help it. Otherwise the
    // loss is a tenth: ground units and ships have it in any case, planes and missiles only if
    // their owner lacks the policy. A plane without an owner loses nothing when it isn't
    // answering.
    if (isPlane && !attacker.IsMissile && shot.IsRetaliation) {
        shot.remove(shot.base() * 0.5f, &PotentialDamage::weatherBreakdown);
    } else if (!isPlane || (attacker.OwnerPlayer && !OwnerHas(attacker, Policies::Type::All_weather))) {
        shot.remove(shot.base() * 0.1f, &PotentialDamage::weatherBreakdown);
    }
}

// Gives a share of the base from -0.15 to 0.1. Between the limits it rises in straight lines: 30
// gives -0.075, 50 gives 0 and 60 gives 0.05. Just above 20 it jumps from -0.15 to nearly -0.1;
// from there on the pieces join without a gap.
float MoraleShare(int morale) {
    const auto rise = [morale](int from, float over) { return std::min(float(morale - from) / over, 1.0f); };
    if (morale <= 20) return -0.15f;
    if (morale <= 40) return 0.05f * rise(20, 20) - 0.1f;
    if (morale <= 60) return 0.1f * rise(40, 20) - 0.05f;
    return morale <= 85 ? 0.05f * rise(60, 25) + 0.05f : 0.1f;
}

void ApplyMoraleDamageModifier(BattleContext& shot) {
    // Units that can't move at all, with a MaxMP of 0, neither gain nor lose by morale.
    if (shot.AttackerUnit.MaxMP > 0 && Rules::now().morale) {
        shot.add(MoraleShare(shot.AttackerUnit.Morale) * shot.base(), &PotentialDamage::moraleBreakdown);
    }
}

void ApplyTorpedoVsBoatsDamageModifier(BattleContext& shot) {
    if (shot.AttackerUnit.HasTorpedo && shot.TargetUnit.Type == UnitTypes::Boat)
        shot.add(35, &PotentialDamage::torpedoBreakdown);
}

void ApplyFlamethrowerDamageModifier(BattleContext& shot) {
    if (!shot.AttackerUnit.HasFlamethrower) return;
    // A building takes the whole base again, whatever the shooter's health. Against units in towns
    // or trenches it is 35 % of the base, scaled by health.
    if (shot.TargetUnit.FilterType == UnitFilters::Building) {
        shot.add(shot.damage.baseDamage, &PotentialDamage::flamethrowerBreakdown);
    } else if (Is(shot.targetTile, {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::FACTORY,
                                    TileTypes::REFINERY, TileTypes::TRENCH})) {
        shot.add(shot.healthUpToFull() * shot.base() * 0.35f, &PotentialDamage::flamethrowerBreakdown);
    }
}

void ApplyMountaineerTraitDamageModifier(BattleContext& shot) {
    if (shot.AttackerUnit.IsMountaineer && Is(shot.fightTile(), {TileTypes::MOUNTAIN, TileTypes::HILL})) {
        // The percentage that ApplyTerrainDamageModifier takes off for a target's hex serves as a
        // bonus here: 30 adds 0.3 of the base.
        shot.add(Modificator(*shot.fightTile()) * shot.base(), &PotentialDamage::mountaineerBreakdown);
    }
}

void ApplyHillsDamageModifier(BattleContext& shot) {
    // In an answer the AttackerUnit is the one that was attacked, so this rewards a defender that
    // shoots back from high ground.
    if (shot.IsRetaliation && shot.AttackerUnit.Type != UnitTypes::Plane &&
        Is(shot.attackerTile, {TileTypes::MOUNTAIN, TileTypes::HILL})) {
        shot.add(shot.base() * 0.15f, &PotentialDamage::hillBreakdown);
    }
}

void ApplyCloseQuartersAntiArmourDamageModifier(BattleContext& shot) {
    // Again the shooter is the defender: infantry in rough country that answers a tank. The tile's
    // percentage, elsewhere a loss for the shooter, is added.
    if (shot.IsRetaliation && shot.AttackerUnit.FilterType == UnitFilters::Infantry &&
        shot.TargetUnit.Type == UnitTypes::Tank && ShootsAtArmour(shot.TargetUnit) &&
        IsRoughForArmour(shot.attackerTile)) {
        shot.add(Modificator(*shot.attackerTile) * shot.base(), &PotentialDamage::terrainBreakdown);
    }
}

// In woods and towns anti-aircraft guns find no room to aim at the ground.
void ApplyUnfavorableEnvironmentDamageModifier(BattleContext& shot) {
    // Fire at planes isn't affected, as its damage type is AIR.
    if (shot.AttackerUnit.FilterType == UnitFilters::AA && shot.DamageType != DamageTypes::AIR &&
        Is(shot.fightTile(), {TileTypes::FOREST, TileTypes::CITY, TileTypes::HARBOUR, TileTypes::FACTORY})) {
        shot.remove(shot.base() * 0.5f, &PotentialDamage::othersBreakdown);
    }
}

void ApplyLandingDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    if (!attacker.IsOnBoat) return;
    // From a boat, marines gain 15 % and ordinary units lose as much. Commandos and the two units
    // named below neither gain nor lose.
    if (UnitWords::HasMarines(attacker.Name)) {
        shot.add(shot.base() * 0.15f, &PotentialDamage::landingBreakdown);
    } else if (!UnitWords::HasCommando(attacker.Name) && attacker.Name != "Rangers" &&
               attacker.Name != "Imperial Guards") {
        shot.remove(shot.base() * 0.15f, &PotentialDamage::landingBreakdown);
    }
}

void ApplyCombinedArmsDamageModifier(BattleContext& shot) {
    // Supporting fire does get this bonus, since only answers are excluded.
    if (shot.IsRetaliation || !shot.targetTile) return;
    const float bonus = ApplyCombinedArmsBonus(*shot.AttackerUnit.unitGO, *shot.targetTile->tileGO);
    if (bonus <= 0) return;
    // A small bonus must not vanish in rounding: 0.05 of a base of 8 is 0.4, which rounds to 0 and
    // is raised to 1. With a base below 1 it may stay 0.
    const int32_t amount = RoundHalfEven<int32_t>(bonus * shot.base());
    shot.add(shot.damage.baseDamage >= 1 ? std::max(amount, 1) : amount,
             &PotentialDamage::combinedArmsBreakdown);
}

void ApplyReconDamageModifier(BattleContext& shot) {
    if (!shot.targetTile) return;
    const float bonus = ApplyReconAttackBonus(*shot.AttackerUnit.unitGO, *shot.targetTile->tileGO);
    // Scaled by health: a bonus of 0.2 on a base of 50 adds 5 at half health. Answers get it too.
    shot.add(shot.health * (bonus * shot.base()), &PotentialDamage::reconBreakdown);
}

void ApplyCommanderDamageModifier(BattleContext& shot) {
    // Asks for the bonus by damage type, so the same unit may gain a different share against
    // another target.
    const float bonus = ApplyCommandersBonuses(*shot.AttackerUnit.unitGO, shot.DamageType);
    shot.add(shot.health * (bonus * shot.base()), &PotentialDamage::generalBreakdown);
}

void ApplyEngineersDamageModifier(BattleContext& shot) {
    if (!shot.AttackerUnit.IsEngineers || !shot.TargetUnit.IsArmourObstacle) return;
    // Overwrites what the modifiers before it made of the damage with the full health of the
    // obstacle. Those that follow can still lower it, so the place in the table matters.
    shot.damage.othersBreakdown = 0;
    shot.damage.FinalDamage = shot.TargetUnit.MaxHP;
}

void ApplyEntrenchmentDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    const int level = shot.TargetUnit.EntrenchmentLevel;
    // Partisans, patrol boats and flamethrowers ignore trenches, and so does an answer.
    if (shot.IsRetaliation || level == 0 || attacker.IsPartisans || attacker.IsPatrolBoat ||
        attacker.HasFlamethrower) {
        return;
    }
    // Counts from the base without armour, not from the damage left. With 28 left of the base and
    // level 3, the loss is 28 times 3 times the modifier from the database.
    shot.remove(
        Database::entrenchmentDamageModifier * float(level) * float(shot.damage.baseDamageMinusArmour),
        &PotentialDamage::entrenchmentBreakdown);
}

void ApplyEncirclementDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    if (attacker.MaxMP == 0 || attacker.IsArmouredTrain || attacker.IsMissile ||
        attacker.Type == UnitTypes::Boat) {
        return;
    }
    const int enemies = CalculateEncirclement(*attacker.unitGO);
    if (enemies >= 2) {
        // The first enemy is free and each further one costs 15 % of what is left: with 3 enemies,
        // 40 loses 12.
        shot.remove(float(enemies - 1) * 0.15f * float(shot.damage.FinalDamage),
                    &PotentialDamage::encirclementBreakdown);
    }
}

void ApplyShipsVsLandUnitsDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    const Unit& target = shot.TargetUnit;
    if (attacker.FilterType != UnitFilters::Boat || target.IsOnBoat ||
        target.FilterType == UnitFilters::Boat || target.Type == UnitTypes::Plane) {
        return;
    }
    const bool isBig = UnitWords::HasHeavy(attacker.Name) || UnitWords::HasBattle(attacker.Name);
    // The first match decides, so a destroyer loses 0.6 whatever its name contains.
    const float lost = attacker.IsDestroyer                 ? 0.6f
                       : UnitWords::HasLight(attacker.Name) ? 0.65f
                       : isBig                              ? 0.7f
                                                            : 0.6f;
    shot.remove(float(shot.damage.FinalDamage) * lost, &PotentialDamage::othersBreakdown);
    if (!shot.attackerTile || !shot.targetTile) return;
    const int distance = Utils::GetHeuristicDistance(*shot.attackerTile, *shot.targetTile);
    if (distance >= 2) {
        // Reads the damage again after the first loss, so the two multiply. A destroyer's 100
        // becomes 40, then 34 at distance 2 and 28 from distance 3 on.
        shot.remove(float(shot.damage.FinalDamage) * (distance == 2 ? 0.15f : 0.3f),
                    &PotentialDamage::othersBreakdown);
    }
}

void ApplyTerrainDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    if (!shot.attackerTile || !shot.targetTile || attacker.IsPartisans ||
        shot.TargetUnit.Type == UnitTypes::Plane ||
        (attacker.Type == UnitTypes::Infantry && shot.TargetUnit.Type == UnitTypes::Tank)) {
        return;
    }
    // Artillery loses a share of its base, other units a share of what is left. The value is fixed
    // here, so the two losses below add up instead of multiplying.
    const float value =
        attacker.FilterType == UnitFilters::Artillery ? shot.base() : float(shot.damage.FinalDamage);
    if (!shot.IsRetaliation) {
        const float stopped = Modificator(*shot.targetTile) * value;
        // A loss between 0 and 1 counts as a full point, so slight cover isn't rounded away: 10 %
        // of 6 is 0.6 and becomes 1. A tile with a negative percentage adds damage instead.
        shot.remove(stopped > 0 && stopped < 1 ? 1.0f : stopped, &PotentialDamage::terrainBreakdown);
    }
    const bool isArmour = attacker.Type == UnitTypes::Tank && (attacker.FilterType == UnitFilters::Tank ||
                                                               attacker.FilterType == UnitFilters::Antitank);
    // Unlike the loss above, this half share also applies to answers. Tank hulls with artillery or
    // anti-aircraft guns are left out, as their FilterType isn't in the test.
    if ((attacker.IsCavalry || isArmour) && IsRoughForArmour(shot.fightTile())) {
        shot.remove(float(shot.fightTile()->DamageModificator) * 0.5f / 100.0f * value,
                    attacker.IsCavalry ? &PotentialDamage::othersBreakdown
                                       : &PotentialDamage::terrainArmouredBreakdown);
    }
}

void ApplyRepeatedAttacksDamageModifier(BattleContext& shot) {
    const Unit& attacker = shot.AttackerUnit;
    const Unit& target = shot.TargetUnit;
    // Not the same units as in WearDown: the hits of anti-tank guns count there, but aren't weakened here,
    // and with self-propelled guns it is the other way round.
    const bool isBarrage = attacker.Type == UnitTypes::Plane ||
                           attacker.FilterType == UnitFilters::Artillery ||
                           attacker.FilterType == UnitFilters::Boat;
    if (shot.IsRetaliation || !isBarrage || target.Type == UnitTypes::Boat ||
        target.Type == UnitTypes::Plane || !Rules::now().damageReductionRepeatedAttacks) {
        return;
    }
    // Each earlier hit of the turn costs a quarter: after 2 hits half is left, after 4 nothing.
    // More would go below 0, which the table's flag cuts off. SupportOf in the preview relies on
    // this count.
    shot.remove(float(target.AttackedAmountThisTurn) * 0.25f * float(shot.damage.FinalDamage),
                &PotentialDamage::repeatedAttacksBreakdown);
}

struct Modifier {
    void (*apply)(BattleContext& shot);
    bool endsAboveZero = false;  // damage below 0 becomes 0 after this modifier
};

// The order is part of the rules. Armour must precede entrenchment, which needs
// baseDamageMinusArmour, and the doubled base of ApplyCASvsShipsDamageModifier must be there
// before later shares are taken. Up to the engineers the damage may be negative, so that a bonus
// can make up for armour: -5 and 12 give 7. From entrenchment on, it is cut at 0 after each step.
constexpr Modifier kModifiers[] = {
    {ApplyHealthDamageModifier},
    {ApplyArmourDamageModifier},
    {ApplyMechanizedDamageModifier},
    {ApplyTrainDamageModifier},
    {ApplyFrozenTerrainDamageModifier},
    {ApplyShipsSupportingFireDamageModifier},
    {ApplyCASvsShipsDamageModifier},
    {ApplySubmarineVsLandingCraftDamageModifier},
    {ApplyArtilleryVsLandingCraftDamageModifier},
    {ApplyGunboatsVsShipsDamageModifier},
    {ApplyDestroyersVsSubmarinesDamageModifier},
    {ApplyHeroDamageModifier},
    {ApplyPoliciesDamageModifier},
    {ApplyPoliticalUnitDamageModifier},
    {ApplyBadWeatherDamageModifier},
    {ApplyMoraleDamageModifier},
    {ApplyTorpedoVsBoatsDamageModifier},
    {ApplyFlamethrowerDamageModifier},
    {ApplyMountaineerTraitDamageModifier},
    {ApplyHillsDamageModifier},
    {ApplyCloseQuartersAntiArmourDamageModifier},
    {ApplyUnfavorableEnvironmentDamageModifier},
    {ApplyLandingDamageModifier},
    {ApplyCombinedArmsDamageModifier},
    {ApplyReconDamageModifier},
    {ApplyCommanderDamageModifier},
    {ApplyEngineersDamageModifier},
    {ApplyEntrenchmentDamageModifier, true},
    {ApplyEncirclementDamageModifier, true},
    {ApplyShipsVsLandUnitsDamageModifier, true},
    {ApplyTerrainDamageModifier, true},
    {ApplyRepeatedAttacksDamageModifier, true},
};

// A unit off the board has no tile; the modifiers that need one check for null.
const Tile* TileOf(const UnitGO& unit) {
    return unit.tileGO ? unit.tileGO->tile : nullptr;
}

DamageTypes DamageTypeAgainst(const Unit& attacker, const Unit& target) {
    if (target.Type == UnitTypes::Plane) return DamageTypes::AIR;
    // Ships use their hard attack against everything but planes, infantry included, as this test
    // comes before the one for soft targets.
    if (attacker.FilterType == UnitFilters::Boat || target.Type == UnitTypes::Tank || target.IsTrain ||
        target.FilterType == UnitFilters::Building || target.FilterType == UnitFilters::Boat) {
        return DamageTypes::HARD;
    }
    if (target.Type == UnitTypes::Infantry || target.Type == UnitTypes::AA ||
        target.Type == UnitTypes::Artillery) {
        return DamageTypes::SOFT;
    }
    if (target.IsOnBoat) {
        // For a unit at sea whose Type fits none of the tests above. Armour that comes with
        // horses, lorries or carriers doesn't make it a hard target.
        const bool isArmoured =
            target.Armour != 0 && !target.IsHorsed && !target.IsMotorized && !target.IsMechanized;
        return isArmoured ? DamageTypes::HARD : DamageTypes::SOFT;
    }
    Log::Warning("Damage type not found for unit " + attacker.Name.text() + " against target unit " +
                 target.Name.text() + ". Defaulting to NONE.");
    // NONE leads to an attack value of 0, so such a pair does no damage through its weapons.
    return DamageTypes::NONE;
}

int32_t AttackValue(const Unit& unit, DamageTypes type) {
    return type == DamageTypes::SOFT   ? unit.SoftDamage
           : type == DamageTypes::HARD ? unit.HardDamage
           : type == DamageTypes::AIR  ? unit.AirDamage
                                       : 0;
}

// The four values start equal and then part: FinalDamage takes the modifiers, baseDamage is what
// shares are counted from, baseDamageMinusArmour serves entrenchment, and baseDamageBreakdown is
// the row shown to the player.
PotentialDamage StartFrom(int32_t value) {
    return {.FinalDamage = value,
            .baseDamage = value,
            .baseDamageMinusArmour = value,
            .baseDamageBreakdown = value};
}

}  // namespace

bool IsArmedAgainst(const Unit& attacker, const Unit& target) {
    // A unit with an atomic bomb counts as armed against any target, even where its attack value
    // is 0.
    return attacker.HasABomb || AttackValue(attacker, DamageTypeAgainst(attacker, target)) > 0;
}

PotentialDamage GetPotentialDamage(const Unit& attacker, const UnitGO* targetUnitGO, Fire fire) {
    const bool isRetaliation = fire == Fire::Answer;
    // A shot that isn't allowed gives an empty result, so callers get zero damage rather than an
    // error.
    if (!CanAttackUnit(attacker, targetUnitGO, isRetaliation)) return {};

    const Unit& target = *targetUnitGO->unit;
    const DamageTypes damageType = DamageTypeAgainst(attacker, target);
    if (attacker.HasABomb && (damageType == DamageTypes::SOFT || damageType == DamageTypes::HARD)) {
        return StartFrom(kAtomicBombDamage);  // no modifier changes this damage
    }
    // The values are matched by position, so their order must follow the fields of BattleContext.
    // The tiles come from the units' present hexes, which is how the preview's borrowed hex takes
    // effect.
    BattleContext shot{attacker,
                       target,
                       damageType,
                       isRetaliation,
                       fire == Fire::Support,
                       TileOf(*attacker.unitGO),
                       TileOf(*targetUnitGO),
                       attacker.GetHPPercent(true),
                       StartFrom(AttackValue(attacker, damageType))};
    for (const Modifier& modifier : kModifiers) {
        modifier.apply(shot);
        // Changes only the total. The breakdown lines keep their full shares, so they can add up
        // to less than the damage returned. The last entry of the table has the flag, so the
        // result is never negative.
        if (modifier.endsAboveZero) shot.damage.FinalDamage = std::max(shot.damage.FinalDamage, 0);
    }
    return shot.damage;
}
