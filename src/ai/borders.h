// Where the lands of two nations touch, and how much one has to fear the other there.
#pragma once

#include "base/ordered.h"

#include <cstdint>
#include <vector>

struct Map;
struct Player;
struct Tile;

// One nation's border with another.
struct BorderData {
    Player* OtherPlayer = nullptr;
    int32_t EdgeCount = 0;    // sides of hexes that the two share
    OrderedSet<Tile*> My;     // hexes of the nation asked
    OrderedSet<Tile*> Their;  // those of the other
};
std::vector<BorderData> GetBorders(const Player& player, Map& map, bool sortedByLongestFirst);

int32_t GetDangerLevel(const Player& player, const Player& otherPlayer);  // 0 to 4
bool ShouldGuardBorders(const Player& player);                            // instead of going to war
