// How far an effect of the weather has come, from 0 to 1. It comes and goes in real time, also while the game
// is halted or the effect is hidden; a scene that begins in such weather has all of it at once.
#pragma once

#include "host/clock.h"

#include <algorithm>
#include <optional>

class WeatherFade {
  public:
    float Follow(bool isOn, float seconds) {
        const float target = isOn ? 1 : 0;
        const float step = std::min(Clock::RealFrameTime(), kLongestFrame) / seconds;
        share_ = std::clamp(target, share_.value_or(target) - step, share_.value_or(target) + step);
        return *share_;
    }

    static constexpr float kLongestFrame = 0.05f;  // so that nothing leaps after a halt

  private:
    std::optional<float> share_;
};
