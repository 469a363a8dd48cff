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
bool AddOrRemoveWaypoint(UnitGO& unitGO, const Tile& tile);  // false when it has removed one
// Whether troops are sent by way of a port to a place to which they don't march from there. On land they go
// aboard in the port, and until then it stays their next waypoint; in their boats they pass beside it.
bool SailsOnFrom(const Tile& port, const Unit& unit);
// The port where the unit has last gone aboard its boats, or which it has passed since; or none
const Tile* FindPortLeft(const Unit& unit);
void NotePort(Unit& unit, const Tile& port);
bool WaitsForShip(const Unit& unit);  // in such a port
// False when the hex was no waypoint, or stays one since the unit waits there for a ship. When it was the
// last waypoint, the unit's owner gets a notice that the unit has arrived.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);

// Whether the unit walks on to its waypoints at the end of the turn. While it sleeps or skips a turn, it
// stays.
bool GoesOn(const Unit& unit);
// Call it before the player leads the unit to `target` by hand. It keeps the waypoints to which that brings
// it nearer, unless it has gone past them.
void ForgetWaypointsBehind(UnitGO& unitGO, const std::vector<TileGO*>& path, const TileGO& target);
// Call it before the player lets two units change places. If one of them was to stay, the other takes over
// its place, and stays too.
void ForgetWaypointsInPlace(Unit& own, Unit& other);
