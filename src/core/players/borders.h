// Where the lands of two nations touch.
#pragma once

#include "base/ordered.h"

#include <cstdint>

struct Player;
struct Tile;

// One nation's border with another.
struct BorderData {
    Player* OtherPlayer = nullptr;
    int32_t EdgeCount = 0;    // sides of hexes that the two share
    OrderedSet<Tile*> My;     // hexes of the nation asked
    OrderedSet<Tile*> Their;  // those of the other
};
