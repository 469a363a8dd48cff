// Whom, or what, a unit attacks from where it stands.
#pragma once

#include <cstdint>

struct Situation;
class TileGO;
class UnitGO;

struct AttackOrder {
    TileGO* hex = nullptr;     // none: it doesn't attack
    UnitGO* target = nullptr;  // none: the bombs are for what stands on the ground
};
// Supplies it before an attack, since nothing is left to buy them for afterwards.
AttackOrder CheckForAttack(const Situation& situation, UnitGO& attacker);

// More is better; an attack below 0 is never made.
float GetAttackRiskRewardRatio(const Situation& situation, const UnitGO& attacker, const UnitGO& enemy);
// What the defender's neighbours would add to his answer.
int32_t GetSupportiveFireDamage(const UnitGO& attacker, const UnitGO& defender);
