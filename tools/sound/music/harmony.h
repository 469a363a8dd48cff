// How the four voices of an accompaniment move from chord to chord: as little as they can, never two of them
// in parallel fifths or octaves.
#pragma once

#include "score.h"

using Voices = std::array<int, 4>;  // bass, tenor, alto, soprano

struct Slot {  // one chord
    Chord chord;
    int tuneFirst = 0, tuneLast = 0;  // the tune above as the chord begins and as it ends; 0 for none
    Voices voices{};
};

std::vector<Slot> LeadVoices(const Score& score);

// Whether both voices move and lie a fifth or an octave apart, before and after.
bool AreParallel(int lower, int upper, int nextLower, int nextUpper);
