// Times that tell a tap from a drag or a pinch. The camera measures them.
#pragma once

#include "host/clock.h"

namespace TouchTimes {

inline Stopwatch oneFingerOnScreen;
inline Stopwatch sinceTwoFingers;

}  // namespace TouchTimes
