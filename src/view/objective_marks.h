// Pins over the towns that the player still has to take. The panel of objectives sets them while it is open.
#pragma once

#include <vector>

class TileGO;

struct ObjectiveMark {
    const TileGO* hex = nullptr;
    bool isMajor = false;
};
inline std::vector<ObjectiveMark> VPindicators;
