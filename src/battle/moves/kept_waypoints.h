// Which waypoints a unit keeps. What its player decides later counts before them.
#pragma once

#include <vector>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

Tile* FindFirstWaypoint(const Unit& unit);                   // where it is to go next, or none
bool AddOrRemoveWaypoint(UnitGO& unitGO, const Tile& tile);  // false when it was one
// False when the hex is none of its waypoints. The owner hears of the last one.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);
// Before its player leads it there by hand: those stay to which that brings it nearer.
void ForgetWaypointsBehind(UnitGO& unitGO, const std::vector<TileGO*>& path, const TileGO& target);
