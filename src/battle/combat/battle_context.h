// One shot while its damage is worked out.
#pragma once

#include "base/numbers.h"
#include "battle/combat/damage_breakdown.h"
#include "core/units/unit.h"

struct Tile;

struct BattleContext {
    const Unit& AttackerUnit;  // the one that fires, be it in answer or in support
    const Unit& TargetUnit;
    DamageTypes DamageType;
    bool IsRetaliation;
    bool IsSupportiveFire;
    const Tile* attackerTile;  // none when the unit's counter stands nowhere
    const Tile* targetTile;
    float health;  // of the attacker, more than 1 for a veteran

    PotentialDamage damage;

    using Line = PotentialDamage::Line;

    // Percentages count from the attack value that fits the target.
    float base() const { return float(damage.baseDamage); }
    const Tile* fightTile() const { return IsRetaliation ? attackerTile : targetTile; }
    float healthUpToFull() const { return std::clamp(health, 0.0f, 1.0f); }

    void add(float amount, Line line) { add(RoundHalfEven<int32_t>(amount), line); }
    void add(int32_t amount, Line line) {
        damage.FinalDamage += amount;
        damage.*line += amount;
    }
    // Rounds the amount, then takes it from the damage.
    void remove(float amount, Line line) { add(-RoundHalfEven<int32_t>(amount), line); }
};

void ApplyPoliciesDamageModifier(BattleContext& shot);
