// The towns over which a war is fought.
#pragma once

#include <vector>

struct Tile;

struct Towns {
    std::vector<Tile*> victoryPoints;  // income is counted over them, in this order
    int majorVPsAmount = 0;

    static Towns& now();
};

void UpdateVpsList();  // after a victory point has come or gone
