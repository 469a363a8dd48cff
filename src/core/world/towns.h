// The towns over which a war is fought.
#pragma once

#include <vector>

struct Tile;

struct Towns {
    std::vector<Tile*> victoryPoints;     // income is counted over them, in this order
    std::vector<Tile*> currentPlayerVPs;  // as his turn began
    int majorVPsAmount = 0;
    int numberOfCapturedMajorVPByFaction = 0;  // by the faction of the current player

    static Towns& now();
};

void UpdateVpsList();  // after one has come or gone
