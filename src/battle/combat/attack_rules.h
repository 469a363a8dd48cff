// Who may fire at whom.
#pragma once

struct Unit;
class UnitGO;

bool CanAttackUnit(const Unit& attacker, const UnitGO* target, bool isRetaliation);
bool IsArmedAgainst(const Unit& attacker, const Unit& target);
bool IsBomber(const Unit& unit);  // close air support too
bool DoSubmarinesFightBelow();    // the year allows it
// Planes without training stay on the ground in a round of bad weather.
bool StaysGrounded(const Unit& unit);
