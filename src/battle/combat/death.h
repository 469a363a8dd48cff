// A unit leaves the battle for good, or changes sides.
#pragma once

class UnitGO;

void DestroyUnit(UnitGO& unitGO, bool playAnimation);
void CheckEventTrigger(const UnitGO& unitGO);  // runs scenario events that wait for the unit's end
