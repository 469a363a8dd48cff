// Two friendly units side by side change places.
#pragma once

class TileGO;
class UnitGO;

bool CanSwapUnits(const UnitGO& unitGO, const UnitGO* swapWithUnitGO);
// The unit on the hex that can change places with the other, or none. It needn't be the one that is seen: an
// enemy's plane may hide the garrison that is to be relieved.
UnitGO* FindSwapPartner(const TileGO& hex, const UnitGO* swapWithUnitGO);
void SwapUnits(UnitGO& unitGO, UnitGO& swapWithUnitGO);
void ConfirmationSwap(UnitGO& unitGO);  // with the selected unit, if they may
