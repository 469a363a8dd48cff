// Heals and supplies units in the field, at their owner's cost. An order does nothing when its question
// refuses.
#pragma once

#include "core/refusal.h"

#include <cstdint>

class UnitGO;
struct Player;
struct Unit;

Refusal AskHeal(const UnitGO& unitGO);
Refusal AskResupplyAmmo(const UnitGO& unitGO);
Refusal AskResupplyFuel(const UnitGO& unitGO);
Refusal AskResupplyAmmoAndFuel(const UnitGO& unitGO);

void Heal(Unit& unit);
void ResupplyAmmo(Unit& unit);
void ResupplyFuel(Unit& unit);
void ResupplyAmmoAndFuel(Unit& unit);

int32_t GetServiceCost(const Unit& unit);  // of all that a unit left to itself would now be given
int32_t GetTotalSuppliesCost(const Player& player, bool autoSuppliesOnly);  // for all units of a nation
