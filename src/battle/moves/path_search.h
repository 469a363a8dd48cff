// The way of a unit to one hex.
#pragma once

struct Tile;
class UnitGO;

// Fills `currentPath`; it stays empty when there is no way. Towards a waypoint the way may take several
// turns.
void GetPathToTile(UnitGO& unitGO, Tile& target, bool waypointPath);
