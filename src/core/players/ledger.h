// What a nation earns and has. The functions named Read change nothing, so panels may call them at any time
// while every device comes to the same game.
#pragma once

#include <cstdint>

struct Player;
struct Unit;

// Works out income and manpower of the nation whose turn it is, which rules read until the next call. Call it
// when its land, army or treaties have changed.
void KeepBooks();
void KeepAllBooks();  // what every nation earns
// After a load: works out what saves don't hold of each nation's income. Units keep the prices at which they
// were last valued.
void ReopenBooks();

struct Income {
    int32_t base = 0;  // as in war and without upkeep
    int32_t lostToRuins = 0;
    int32_t upkeep = 0;
    int32_t net = 0;
};
Income ReadIncome(const Player& player);                         // of the next turn
int32_t ReadNextUpkeep(const Player& player, const Unit& unit);  // the unit's share of the upkeep in it

struct Manpower {
    int32_t most = 0;
    int32_t ground = 0, air = 0, naval = 0;  // in units
    int32_t available = 0;
    int32_t growth = 0;  // a turn

    int32_t inUnits() const;
};
Manpower ReadManpower(const Player& player);
