// Gives each instrument of the orchestra its notes.
#pragma once

#include "harmony.h"
#include "orchestra.h"

#include <map>

struct Played : Note {
    double loud = 0.6;  // 0 to 1
};

struct Arrangement {
    Score score;
    std::vector<Slot> slots;
    std::map<QString, std::vector<Played>> parts;  // by the instrument's name
};

Arrangement Arrange(const Score& score);
