// Units go on towards the waypoints that their player has set.
#pragma once

class UnitGO;

void MoveToWayPoint(UnitGO& unitGO);  // it has one
