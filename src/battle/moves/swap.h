// Two friendly units side by side change places.
#pragma once

class TileGO;
class UnitGO;

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO);
// The unit on the hex that can change places with `swapWithUnitGO`, or none. It needn't be the unit whose
// counter is seen: an enemy's plane may hide the garrison that is to be relieved.
UnitGO* FindSwapPartner(const TileGO& hex, const UnitGO* swapWithUnitGO);
void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO);
void ConfirmationSwap(UnitGO& unitGO);  // swaps it with the selected unit at once, if they may
