/*
 * Keeps game time and real time, which move only in Advance, so all calls within a frame see the
 * same moment.
 */
#include "host/clock.h"

#include <cmath>
#include <limits>

namespace {

constexpr double kEarly = 1e-6;

struct ClockState {
    double time = 0;
    double realTime = 0;
    float frameTime = 0;
    float realFrameTime = 0;
    uint64_t frame = 0;
    float scale = 1;
} timing;

}  // namespace

namespace Clock {

double Time() {
    return timing.time;
}
double RealTime() {
    return timing.realTime;
}
float FrameTime() {
    return timing.frameTime;
}
float RealFrameTime() {
    return timing.realFrameTime;
}
uint64_t FrameNumber() {
    return timing.frame;
}
float TimeScale() {
    return timing.scale;
}
void SetTimeScale(float scale) {
    // A negative scale becomes 0, so game time never runs backwards.
    timing.scale = std::max(scale, 0.0f);
}

double GameTimeIn(float seconds) {
    return timing.time + seconds - kEarly;
}
double RealTimeIn(float seconds) {
    return timing.realTime + seconds - kEarly;
}
double SecondsUntil(double gameTime) {
    // Also avoids dividing by zero while the game is halted.
    if (timing.scale <= 0) return std::numeric_limits<double>::infinity();
    return (gameTime - timing.time) / timing.scale;
}

void Advance(double realSeconds) {
    timing.frame++;
    timing.realTime += realSeconds;
    // The whole frame is scaled by the value that holds now, even if it was set midway.
    timing.time += realSeconds * timing.scale;
    timing.realFrameTime = float(realSeconds);
    timing.frameTime = float(realSeconds * timing.scale);
}
void Reset() {
    timing = ClockState();
}

}  // namespace Clock

void Stopwatch::Restart() {
    since_ = Clock::RealTime();
}
int Stopwatch::ElapsedMilliseconds() const {
    // The cast cuts off fractions, so without the margin a sum just short of 0.25 seconds would
    // give 249 instead of 250.
    return since_ ? int((Clock::RealTime() - *since_ + kEarly) * 1000) : 0;
}
