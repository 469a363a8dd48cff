// Heals and supplies units in the field, at their owner's cost. An order does nothing when its question
// refuses. Questions and costs go by the share of supplies that CalculateSupplyRoute (supply_routes.h) has
// last noted with the unit: call that first. After a load the share is 0.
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

int32_t GetServiceCost(const Unit& unit);  // of healing it now, or else of its supplies
int32_t GetTotalSuppliesCost(const Player& player, bool autoSuppliesOnly);  // for all units of a nation
