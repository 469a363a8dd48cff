// A clip of the game: its name, as catalogues and code call it, and how it is made. Clips that are often
// heard are made several times, never quite the same.
#pragma once

#include "wave.h"

#include <functional>

struct Clip {
    const char* name;
    int takes;
    std::function<Wave()> make;
    bool isLoop = false;
};

std::vector<Clip> AttackClips();
std::vector<Clip> MovementClips();
std::vector<Clip> InterfaceClips();
std::vector<Clip> WeatherClips();

// Sounds that several clips share. The calibre is in millimetres; distance is 0 beside the gun, 1 far away.
Wave Shot(float calibre, float distance = 0.3f);
Wave Burst(float calibre, int shots, float perMinute, float distance = 0.3f);
Wave Explosion(float size, float distance = 0.3f);          // 1 is a hundred kilograms
Wave Tracks(float seconds, float perSecond, float weight);  // of a tank
Wave Aeroplane(float seconds, int engines, float hertz);
Wave Splash(float size);
Wave Steps(float seconds, float perMinute, int men);
