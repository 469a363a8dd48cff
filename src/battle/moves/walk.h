// A unit walks its path, hex by hex.
#pragma once

#include "host/routine.h"

class TileGO;
class UnitGO;

// The order to go to a hex within reach; false when it can't, which costs nothing. With quick movement the
// walk is over when this returns, unless a guest waits in a town for the master's events.
bool MoveUnitToTile(UnitGO& unitGO, TileGO& target);
// Along `currentPath`; `target` is where it was sent. Until the end the unit holds no hex.
Routine CR_MoveUnitToAllTilesOfItsPath(UnitGO& unitGO, TileGO& target);
// As if a peer's unit that goes on from the hex had ended its walk there: he may never tell where it does.
void RestOnTheWay(UnitGO& unitGO, TileGO& hex);
// Before the game is written: units on their way are where a reader looks for them.
void PutWalkersOnTheMap();
