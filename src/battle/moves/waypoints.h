// Units go on towards the waypoints that their player has set.
#pragma once

struct Tile;
struct Unit;
class UnitGO;

void MoveToWayPoint(UnitGO& unitGO);  // it has one
// False when the hex is none of its waypoints. The owner hears of the last one.
bool RemoveReachedWaypoint(Unit& unit, const Tile& tile);
