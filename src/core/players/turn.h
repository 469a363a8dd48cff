// The turn that is being played.
#pragma once

#include <vector>

struct Player;
struct Tile;

struct Turn {
    Player* currPlayer = nullptr;           // whose it is; in the map editor the nation under edit
    bool isBadWeather = false;              // all round long
    std::vector<const Tile*> townsAtStart;  // which that nation held as it began
    int majorTownsHeld = 0;                 // by its side now

    static Turn& now();
};
