// Two friendly units side by side change places.
#pragma once

class TileGO;
class UnitGO;

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO);
// Whoever on the hex can: an enemy's plane may hide the garrison that is to be relieved. Or none.
UnitGO* FindSwapPartner(const TileGO& hex, const UnitGO* swapWithUnitGO);
void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO);
void ConfirmationSwap(UnitGO& unitGO);  // with the selected unit, if they may
