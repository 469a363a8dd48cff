// The turn that is being played.
#pragma once

#include <vector>

struct Player;
struct Tile;

struct Turn {
    Player* currPlayer = nullptr;           // whose turn it is; in the map editor the nation under edit
    bool isBadWeather = false;              // all round long
    std::vector<const Tile*> townsAtStart;  // held by currPlayer when its turn began
    int majorTownsHeld = 0;                 // by its faction now

    static Turn& now();
};
