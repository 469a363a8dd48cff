// How loud sound is to the ear, in the units of broadcasting (LUFS): low and very high sounds count less.
#pragma once

#include <vector>

struct Loudness {
    double whole = -99;          // over all parts that aren't quiet
    double loudest = -99;        // the loudest 0.4 seconds
    double peak = -99;           // of a single value, in decibels below full
    std::vector<double> course;  // every tenth of a second, over 3 seconds
};

// Frames of one or two channels at 44,100 a second.
Loudness MeasureLoudness(const std::vector<float>& frames, int channels);
