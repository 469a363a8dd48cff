// What an attack sets off: neighbours fire in support, the target fires back, falls back or gives up, and the
// attacker may follow.
#pragma once

#include "host/routine.h"

struct Tile;
struct Unit;
class UnitGO;

void CheckForDefenseSupport(UnitGO& defender, UnitGO& attacker);
Routine CR_SupportAttackedUnit(UnitGO& supporter, UnitGO& attacker);
void Retaliate(UnitGO& defender, UnitGO& attacker, float distance);
bool CanRetreat(const UnitGO& defender, const UnitGO& attacker);
float GetRetreatThreshold(const UnitGO& defender);
void Retreat(UnitGO& unitGO, UnitGO& attacker);
void Surrender(UnitGO& unitGO, UnitGO& toUnitGO);
void Overrun(UnitGO& unitGO);
void DelayOverrunWindow(UnitGO& unitGO);

namespace Utils {
bool HasNKVDAround(const Tile& tile, const Unit& unit);
}
