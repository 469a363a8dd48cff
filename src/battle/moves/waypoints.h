// Units go on towards the waypoints that their player has set.
#pragma once

#include <QString>

struct Tile;
struct Unit;
class UnitGO;

// Sends the unit on to its next waypoint. False when it has to wait, such as for friends ahead.
bool MoveToWayPoint(UnitGO& unitGO);
// Whether a friend holds the unit's next waypoint, and the unit stands beside him or in the crowd around.
bool IsAtTakenWaypoint(UnitGO& unitGO);
void GiveUpWaypoint(Unit& unit);  // drops the next one, as if the unit had reached it
// In words, why the unit will take no step towards its next waypoint. Empty when it will, or has done enough
// today.
QString DescribeHalt(UnitGO& unitGO);
