#pragma once

struct Map;
struct Unit;

// Drops waypoints outside the map, which a file or a peer may bring. Gives their number.
int DropLostWaypoints(Unit& unit, const Map& map);
