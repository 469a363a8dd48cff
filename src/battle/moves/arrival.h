// A unit comes to stand on a hex.
#pragma once

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

void AssignUnitToTile(UnitGO& unitGO, TileGO& hex);  // takes its slot
Tile* FindFirstWaypoint(const Unit& unit);           // where it is to go next, or none
// False when the hex is none of its waypoints. The owner hears of the last one.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);
