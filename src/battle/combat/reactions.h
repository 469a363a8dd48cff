// What an attack sets off: neighbours fire in support, the target fires back, falls back or gives up, and the
// attacker may follow.
#pragma once

#include "host/routine.h"

#include <vector>

struct Tile;
struct Unit;
class UnitGO;

// The units that would fire in support, in this order.
std::vector<UnitGO*> FindSupporters(const UnitGO& defender, const UnitGO& attacker);
void CheckForDefenseSupport(UnitGO& defender, UnitGO& attacker);
Routine CR_SupportAttackedUnit(UnitGO& supporter, UnitGO& attacker, UnitGO& defender);
// Whether the defender reaches the attacker and is of a kind that answers. Its shot may still do nothing.
bool MayAnswer(const UnitGO& defender, const UnitGO& attacker);
void Retaliate(UnitGO& defender, UnitGO& attacker);
bool CanRetreat(const UnitGO& defender, const UnitGO& attacker);
float GetRetreatThreshold(const UnitGO& defender);
void Retreat(UnitGO& unitGO, UnitGO& attacker);
void Surrender(UnitGO& unitGO, UnitGO& toUnitGO);
void Overrun(UnitGO& unitGO);
// Asks the player once the hit has been seen; until then the unit takes no orders.
void OfferOverrunLater(UnitGO& unitGO);
void DelayOverrunWindow(UnitGO& unitGO);

namespace Utils {
bool HasNKVDAround(const Tile& tile, const Unit& unit);
}
