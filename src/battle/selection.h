// How a unit becomes the one that is being commanded, or no longer is.
#pragma once

#include "board/selection.h"

void SelectUnit(UnitGO& unitGO, bool playAnimation);  // one of the player's whose turn it is
void UnselectUnit();
UnitGO* FindUnitToCommand();  // the selected one, when a person may give it orders now
