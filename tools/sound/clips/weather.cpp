#include "clip.h"

#include <cmath>

namespace {

constexpr float kSeconds = 14, kOverlap = 2;  // of a loop

Wave Rain() {
    const float whole = kSeconds + kOverlap;
    Wave rain = Noise(whole).HighPass(700).LowPass(5200).Tremble(0.25f, 0.7f).Gain(0.35f);
    rain.Add(Noise(whole).LowPass(420).Tremble(0.6f, 0.5f), 0, 0.9f);  // rain on the ground, far around
    for (int i = 0; i < 1500; ++i) {                                   // drops near by
        const float hertz = Between(1300, 5200);
        rain.Add(Tone(0.012f, hertz, hertz * 1.2f).Die(0.012f), Between(0, whole - 0.02f),
                 std::pow(Between(0, 1), 4.0f) * 0.55f);
    }
    return rain.Loop(kOverlap);
}

// Snow falls without a sound, so this is the wind that carries it.
Wave SnowyWind() {
    const float whole = kSeconds + kOverlap;
    Wave wind = Noise(whole).LowPass(380).Tremble(0.7f, 0.35f);
    for (const float hertz : {330.0f, 520.0f, 790.0f}) {
        wind.Add(Noise(whole).BandPass(hertz, 0, 9).Tremble(1, 0.3f), 0, 260 / hertz);
    }
    return wind.Add(Noise(whole).HighPass(4500).Tremble(0.9f, 0.8f), 0, 0.015f).Loop(kOverlap);
}

}  // namespace

std::vector<Clip> WeatherClips() {
    return {{"Rain", 1, Rain, true}, {"Snow", 1, SnowyWind, true}};
}
