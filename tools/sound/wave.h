// A piece of sound in the making: one channel, 44,100 values a second. What is done to it reads from left to
// right, as one would describe the sound:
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
    Wave& Peak(float hertz, float sharpness, float gain);  // a body that resounds
    Wave& Drive(float amount);                             // louder than the air can carry

    // Space
    Wave& Room(float seconds, float share, float dull = 4000);  // echoes without number
    Wave& Echo(float delay, float gain, float dull);            // one, from a wood's edge

    Wave& Add(const Wave& other, float at = 0, float gain = 1);  // grows as needed
    Wave& Bend(float from, float to);  // played at another speed, as a plane goes by
    Wave& Loop(float overlap);         // its end leads into its beginning

    std::vector<float> values;

  private:
    template <typename Out>
    Wave& Filter(float from, float to, float sharpness, Out out);
};

// Chance for the sound that is being made: the same name gives the same sound.
Random& Dice();
float Between(float from, float to);

Wave Noise(float seconds);
Wave Tone(float seconds, float from, float to = 0);
Wave Buzz(float seconds, float from, float to = 0);  // all overtones: reeds, brass, wire
// Something struck: each partial is a multiple of the first, softer and shorter the higher it is.
Wave Struck(float seconds, float hertz, const std::vector<float>& partials, float brightness = 0.6f);
