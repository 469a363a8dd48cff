// A quick second press of a list's row opens what the first has chosen.
#pragma once

#include "host/clock.h"

#include <limits>
#include <utility>

class QuickPress {
  public:
    bool IsSecond() {                    // ask at every press
        constexpr double kQuick = 0.15;  // seconds
        const double now = Clock::RealTime();
        return now - std::exchange(last_, now) < kQuick;
    }

  private:
    double last_ = -std::numeric_limits<double>::infinity();
};
