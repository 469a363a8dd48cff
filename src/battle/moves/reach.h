// Where a unit can go now.
#pragma once

#include "core/refusal.h"

struct Unit;
class TileGO;
class UnitGO;

Refusal AskMove(const Unit& unit);        // wherever to
Refusal TellWhatItDid(const Unit& unit);  // to whom only a unit can be ordered that has done nothing yet

void FindPotentialTiles(UnitGO& unitGO);                  // fills `listOfpotentialTiles`
bool IsInReach(const UnitGO& unitGO, const TileGO* hex);  // as it was last filled
