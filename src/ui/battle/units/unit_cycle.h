// Selects the next unit that still has something to do, and moves the camera to units.
#pragma once

class UnitGO;

void NextUnit();
void PrevUnit();
void RestartUnitCycle();  // as each turn begins
// The camera glides to the unit, and a ring shows its place. `covered` is the share of the screen's width
// behind a panel on the left.
void FocusOn(UnitGO& unitGO, float seconds, double covered = 0);  // so much of the width, from the left
