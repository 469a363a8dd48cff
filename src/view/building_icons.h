// Signs over bridges and towns that tell what stands there, and whether it is destroyed.
#pragma once

#include "host/assets.h"

struct Tile;

inline bool showsBuildingIcons = false;

bool HasBuildingIcon(const Tile& tile);
Sprite GetBuildingIcon(const Tile& tile);  // a city may have one of its own name
