// Where a unit can go now.
#pragma once

#include "core/refusal.h"

struct Unit;
class TileGO;
class UnitGO;

Refusal AskMove(const Unit& unit);        // why it can't move at all now
Refusal TellWhatItDid(const Unit& unit);  // why it can't act any more this turn

void FindPotentialTiles(UnitGO& unitGO);                     // fills `listOfpotentialTiles`
bool IsInReach(const UnitGO& unitGO, const TileGO* hex);     // by `listOfpotentialTiles` as last filled
bool IsPlaceTaken(const UnitGO& unitGO, const TileGO& hex);  // the unit gets there, but can't stop
