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
// Troops who are sent on from a port over the sea, or far up the coast past the enemy's country, go aboard
// there, and until then it stays their next waypoint. One that was lately taken, or where they have landed,
// lies on a march along the coast.
bool SailsFrom(const Tile& port, const Unit& unit);
// False when it stays one, or was none. The owner hears of the last one.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);

// At the end of the turn. Whoever sleeps, or skips the turn, stays for so long.
bool GoesOn(const Unit& unit);
// Before its player leads it there by hand: those stay to which that brings it nearer.
void ForgetWaypointsBehind(UnitGO& unitGO, const std::vector<TileGO*>& path, const TileGO& target);
// Before they change places by hand: whoever takes the place of one who stays, stays there himself.
void ForgetWaypointsInPlace(Unit& own, Unit& other);
