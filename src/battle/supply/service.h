// What keeps a fielded unit fit. Its owner pays; what unit_orders.h refuses is refused here in silence.
#pragma once

#include <cstdint>

struct Player;
struct Unit;

void Heal(Unit& unit);
void ResupplyAmmo(Unit& unit);
void ResupplyFuel(Unit& unit);
void ResupplyAmmoAndFuel(Unit& unit);

int32_t GetServiceCost(const Unit& unit);  // of all that a unit left to itself would now be given
int32_t GetTotalSuppliesCost(const Player& player, bool autoSuppliesOnly);  // likewise of an army
