// Selects the unit that is to be commanded, and lets go of it.
#pragma once

#include "board/selection.h"

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // one of the player's whose turn it is
void UnselectUnit();
// A person has the turn. It isn't ending, nor do the master's events still answer what he has done.
bool MayPersonCommand();
UnitGO* FindUnitToCommand();  // the selected one, when he may
