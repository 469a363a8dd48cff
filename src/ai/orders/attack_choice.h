// Which enemy, or which building, a unit attacks from where it stands.
#pragma once

#include <cstdint>

struct Situation;
class TileGO;
class UnitGO;

struct AttackOrder {
    TileGO* hex = nullptr;     // null: the unit doesn't attack
    UnitGO* target = nullptr;  // null: the bombs are for what stands on the ground
};
// Supplies the attacker first, since nothing is left to buy supplies for afterwards.
AttackOrder CheckForAttack(const Situation& situation, UnitGO& attacker);

// The higher, the better; an attack below 0 is never made.
float GetAttackRiskRewardRatio(const Situation& situation, const UnitGO& attacker, const UnitGO& enemy);
// The damage that the defender's neighbours would add to its answer.
int32_t GetSupportiveFireDamage(const UnitGO& attacker, const UnitGO& defender);
