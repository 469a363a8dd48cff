// Two friendly units side by side change places.
#pragma once

class UnitGO;

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO);
void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO);
void ConfirmationSwap(UnitGO& unitGO);  // with the selected unit, if they may
