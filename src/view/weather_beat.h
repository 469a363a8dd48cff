// When the weather's pictures move on. Clouds, rain and snow do so in the same frames: each draws the window
// anew, which is much where the processor draws.
#pragma once

#include "host/clock.h"
#include "host/device.h"

#include <cmath>
#include <utility>

class WeatherBeat {
  public:
    bool IsDue() {
        const double beat = std::floor(Clock::RealTime() / (Device::HasGraphicsCard() ? 0.03 : 0.2));
        return std::exchange(last_, beat) != beat;
    }

  private:
    double last_ = -1;
};
