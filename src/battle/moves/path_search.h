// The way of a unit to one hex.
#pragma once

struct Tile;
class UnitGO;

// Fills `currentPath`; it stays empty when there is no way. With `waypointPath` the way may take several
// turns: only the computer's border guards travel so, a person's units by journey.h.
void GetPathToTile(UnitGO& unitGO, Tile& target, bool waypointPath);
