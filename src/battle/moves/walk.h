// A unit walks its path, hex by hex.
#pragma once

#include "host/routine.h"

class TileGO;
class UnitGO;

// Sends the unit to a hex within reach. False when it can't go, which costs nothing. With quick movement the
// walk is over when this returns, unless a guest waits in a town for the master's events.
bool MoveUnitToTile(UnitGO& unitGO, TileGO& target);
// Walks along `currentPath`; `target` is where the unit was sent. Until the end the unit holds no hex.
Routine CR_MoveUnitToAllTilesOfItsPath(UnitGO& unitGO, TileGO& target);
// Lets a peer's unit stand on that hex, as if it had ended its walk there. The unit goes on from there,
// but the peer may never tell where to.
void RestOnTheWay(UnitGO& unitGO, TileGO& hex);
// Call it before the game is written: gives each unit that walks a hex, since it holds none until it arrives.
void PutWalkersOnTheMap();
