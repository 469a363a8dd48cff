// A piece of sound in the making: one channel, 44,100 values a second. The calls that make a sound read from
// left to right, as its description in words:
//
//     Noise(0.8f).LowPass(900, 120).Die(0.5f).Drive(3)  // a thud that grows dull and dies away
#pragma once

#include "base/random.h"

#include <vector>

class Wave {
  public:
    static constexpr int kRate = 44'100;

    explicit Wave(float seconds = 0) : values(size_t(seconds * kRate)) {}

    float seconds() const { return float(values.size()) / kRate; }

    // Loudness over time
    Wave& Gain(float gain);
    Wave& Die(float seconds);                  // falls evenly in decibels, to a thousandth after so long
    Wave& Rise(float seconds);                 // begins softly
    Wave& Fall(float seconds);                 // ends softly
    Wave& Swell(float peak, float sharpness);  // comes and goes, loudest after so many seconds
    Wave& Tremble(float depth, float hertz);   // uneven, like wind

    // Colour; each may glide from one frequency to another
    Wave& LowPass(float from, float to = 0);
    Wave& HighPass(float from, float to = 0);
    Wave& BandPass(float from, float to, float sharpness);
    Wave& Peak(float hertz, float sharpness, float gain);  // as of a body that resounds
    Wave& Drive(float amount);                             // distorts, as air does at a great blast

    // Space
    Wave& Room(float seconds, float share, float dull = 4000);  // many echoes, as in a room
    Wave& Echo(float delay, float gain, float dull);            // one echo, as from the edge of a wood

    Wave& Add(const Wave& other, float at = 0, float gain = 1);  // grows as long as needed
    Wave& Bend(float from, float to);                            // changes the speed, as when a plane goes by
    Wave& Loop(float overlap);                                   // the end leads into the beginning

    std::vector<float> values;

  private:
    template <typename Out>
    Wave& Filter(float from, float to, float sharpness, Out out);
};

// The chance for the sound that is being made: a sound of the same name always comes out the same.
Random& Dice();
float Between(float from, float to);

Wave Noise(float seconds);
Wave Tone(float seconds, float from, float to = 0);
Wave Buzz(float seconds, float from, float to = 0);  // all overtones: reeds, brass, wire
// Something struck: each partial is a multiple of the first, softer and shorter the higher it is.
Wave Struck(float seconds, float hertz, const std::vector<float>& partials, float brightness = 0.6f);
