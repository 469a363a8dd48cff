// Selects the unit that is to be commanded, and lets go of it.
#pragma once

#include "board/selection.h"

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // a unit of the player whose turn it is
void UnselectUnit();
// Whether a person has the turn, it isn't ending, and the master's events have answered what that person did.
bool MayPersonCommand();
UnitGO* FindUnitToCommand();  // the selected unit, if the person may command it
