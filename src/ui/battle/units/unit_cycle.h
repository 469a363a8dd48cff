// Selects the next unit that still has something to do, and moves the camera to units.
#pragma once

class UnitGO;

void NextUnit();
void PrevUnit();
void RestartUnitCycle();  // with the turn
// The camera glides there, and a ring shows the place.
void FocusOn(UnitGO& unitGO, float seconds, double covered = 0);  // so much of the width, from the left
