// What a hit costs the target besides its health.
#pragma once

#include <cstdint>

struct Unit;

int16_t GetAmmoAttrition(const Unit& attacker, const Unit& target);
int16_t GetFuelAttrition(const Unit& attacker, const Unit& target);
