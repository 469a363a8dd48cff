// A unit walks its path, hex by hex.
#pragma once

#include "host/routine.h"

class TileGO;
class UnitGO;

// The order to go to a hex within reach. With quick movement the walk is over when this returns.
void MoveUnitToTile(UnitGO& unitGO, TileGO& target);
// Along `currentPath`; `target` is where it was sent.
Routine CR_MoveUnitToAllTilesOfItsPath(UnitGO& unitGO, TileGO& target);
void AssignUnitToTile(UnitGO& unitGO, TileGO& hex);  // takes its slot
