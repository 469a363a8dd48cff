// Who reaches whom.
#pragma once

#include <cstdint>

struct Unit;
class UnitGO;

bool CanAttackUnit(const Unit& attacker, const UnitGO* target, bool isRetaliation);
bool IsArmedAgainst(const Unit& attacker, const Unit& target);
bool IsBomber(const Unit& unit);  // for targets in the field or behind it
bool DoSubmarinesFightBelow();    // the year allows it
// Planes without training stay on the ground in a round of bad weather.
bool StaysGrounded(const Unit& unit);

int16_t GetAmmoAttrition(const Unit& attacker, const Unit& target);  // what the target loses when hit
int16_t GetFuelAttrition(const Unit& attacker, const Unit& target);
