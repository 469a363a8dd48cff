// Which waypoints a unit keeps. It goes on to them until its player tells it to stay where it is, or leads it
// away from them: what he has decided last counts.
#pragma once

#include <cstddef>
#include <vector>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

Tile* FindWaypoint(const Unit& unit, size_t number);         // counted from 0; none after the last
Tile* FindFirstWaypoint(const Unit& unit);                   // where it is to go next, or none
bool AddOrRemoveWaypoint(UnitGO& unitGO, const Tile& tile);  // false when it was one
// Whether troops are sent by way of a port to a place to which they don't march from there. On land they go
// aboard in the port, and until then it stays their next waypoint; in their boats they pass beside it.
bool SailsOnFrom(const Tile& port, const Unit& unit);
bool WaitsForShip(const Unit& unit);  // in such a port
// False when it stays one, or was none. The owner hears of the last one.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);

// At the end of the turn. Whoever sleeps, or skips the turn, stays for so long.
bool GoesOn(const Unit& unit);
// Before its player leads it there by hand: those stay to which that brings it nearer.
void ForgetWaypointsBehind(UnitGO& unitGO, const std::vector<TileGO*>& path, const TileGO& target);
// Before they change places by hand: whoever takes the place of one who stays, stays there himself.
void ForgetWaypointsInPlace(Unit& own, Unit& other);
