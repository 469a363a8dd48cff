// What a nation of the map under edit will earn and pay, and the men it will have, as the scenario begins.
#pragma once

#include <cstdint>

struct Player;

struct Prospects {
    int32_t income = 0;  // fixed, and from its towns
    int32_t upkeep = 0;
    int32_t menOfTowns = 0;
    int32_t menInUnits = 0;
};
Prospects ReckonProspects(Player& nation);
