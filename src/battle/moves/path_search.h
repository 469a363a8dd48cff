// The way of a unit to one hex.
#pragma once

struct Tile;
class UnitGO;

// Fills `currentPath`; it stays empty when there is no way. Towards a waypoint the way may take several
// turns.
void GetPathToTile(UnitGO& unitGO, Tile& target, bool waypointPath);
// The way to a waypoint, or to the free hex nearest to it. Empty when nobody gets nearer.
void GetPathTowards(UnitGO& unitGO, Tile& target);
