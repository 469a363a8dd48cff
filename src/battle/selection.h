// Selects the unit that is to be commanded, and lets go of it.
#pragma once

#include "board/selection.h"

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // one of the player's whose turn it is
void UnselectUnit();
UnitGO* FindUnitToCommand();  // the selected one, when a person may give it orders now
