#pragma once

struct Map;
struct Unit;

// A file or a peer may send units elsewhere than to the map's hexes. Gives how many of its waypoints went.
int DropLostWaypoints(Unit& unit, const Map& map);
