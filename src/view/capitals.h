// Which towns are named on the map however far away the camera is.
#pragma once

struct Tile;

bool IsCapital(const Tile& tile);  // of a nation, by the town's name
