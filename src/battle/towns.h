// The towns over which a war is fought.
#pragma once

#include <vector>

class TileGO;

struct Towns {
    std::vector<TileGO*> victoryPoints;     // income is counted over them, in this order
    std::vector<TileGO*> currentPlayerVPs;  // as his turn began
    int majorVPsAmount = 0;
    int numberOfCapturedMajorVPByFaction = 0;  // by the faction of the current player

    static Towns& now();
};

void UpdateVpsList();  // after one has come or gone
