// The turn that is being played.
#pragma once

struct Player;

struct Turn {
    Player* currPlayer = nullptr;  // whose it is
    bool isBadWeather = false;     // all round long

    static Turn& now();
};
