// What a nation earns and has. Asking doesn't change what its rules have last worked out: panels ask at any
// time, and every device must come to the same game.
#pragma once

#include <cstdint>

struct Player;
struct Unit;

// The nation whose turn it is works out what its rules read until the next time: whenever its land, army or
// treaties have changed.
void KeepBooks();
void KeepAllBooks();  // what every nation earns
// After a load: what no save holds of every nation. Its units keep the prices at which they were last valued.
void ReopenBooks();

struct Income {
    int32_t base = 0;  // in war and without the army
    int32_t lostToRuins = 0;
    int32_t upkeep = 0;
    int32_t net = 0;
};
Income ReadIncome(const Player& player);                         // that the next turn will bring
int32_t ReadNextUpkeep(const Player& player, const Unit& unit);  // a part of it

struct Manpower {
    int32_t most = 0;
    int32_t ground = 0, air = 0, naval = 0;  // in units
    int32_t available = 0;
    int32_t growth = 0;  // a turn

    int32_t inUnits() const;
};
Manpower ReadManpower(const Player& player);
