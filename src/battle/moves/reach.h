// Where a unit can go now.
#pragma once

#include "core/refusal.h"

struct Unit;
class TileGO;
class UnitGO;

Refusal AskMove(const Unit& unit);        // why it can't move at all now
Refusal TellWhatItDid(const Unit& unit);  // why not, for orders that need a unit which hasn't acted yet

void FindPotentialTiles(UnitGO& unitGO);                     // fills `listOfpotentialTiles`
bool IsInReach(const UnitGO& unitGO, const TileGO* hex);     // as it was last filled
bool IsPlaceTaken(const UnitGO& unitGO, const TileGO& hex);  // it gets that far, but can't stop there
