// Units go on towards the waypoints that their player has set.
#pragma once

#include <QString>

struct Tile;
struct Unit;
class UnitGO;

// Sends the unit on to its next waypoint. False when it has to wait, such as for friends ahead.
bool MoveToWayPoint(UnitGO& unitGO);
// Whether a friend holds the unit's next waypoint, and it stands at his side, or in the crowd around him.
bool IsAtTakenWaypoint(UnitGO& unitGO);
void GiveUpWaypoint(Unit& unit);  // the next one, which counts as reached
// In words, why the unit will take no step towards its next waypoint. Empty when it will, or has done enough
// today.
QString DescribeHalt(UnitGO& unitGO);
