// How the four voices of an accompaniment move from chord to chord: as little as they can, never two of them
// in parallel fifths or octaves.
#pragma once

#include "score.h"

using Voices = std::array<int, 4>;  // bass, tenor, alto, soprano

struct Slot {  // while one chord lasts
    Chord chord;
    int tuneFirst = 0, tuneLast = 0;  // what sounds above as it comes and as it goes; 0 for nothing
    Voices voices{};
};

std::vector<Slot> LeadVoices(const Score& score);

// Both move, and lie a fifth or an octave apart before and after.
bool AreParallel(int lower, int upper, int nextLower, int nextUpper);
