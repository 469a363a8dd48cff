#include "host/clock.h"

#include <cmath>
#include <limits>

namespace {

constexpr double kEarly = 1e-6;

struct State {
    double time = 0;
    double realTime = 0;
    float frameTime = 0;
    float realFrameTime = 0;
    uint64_t frame = 0;
    float scale = 1;
} now;

}  // namespace

namespace Clock {

double Time() {
    return now.time;
}
double RealTime() {
    return now.realTime;
}
float FrameTime() {
    return now.frameTime;
}
float RealFrameTime() {
    return now.realFrameTime;
}
uint64_t FrameNumber() {
    return now.frame;
}
float TimeScale() {
    return now.scale;
}
void SetTimeScale(float scale) {
    now.scale = std::max(scale, 0.0f);
}

double GameTimeIn(float seconds) {
    return now.time + seconds - kEarly;
}
double RealTimeIn(float seconds) {
    return now.realTime + seconds - kEarly;
}
double SecondsUntil(double gameTime) {
    if (now.scale <= 0) return std::numeric_limits<double>::infinity();
    return (gameTime - now.time) / now.scale;
}

void Advance(double realSeconds) {
    now.frame++;
    now.realTime += realSeconds;
    now.time += realSeconds * now.scale;
    now.realFrameTime = float(realSeconds);
    now.frameTime = float(realSeconds * now.scale);
}
void Reset() {
    now = State();
}

}  // namespace Clock

void Stopwatch::Start() {
    if (isRunning_) return;
    isRunning_ = true;
    since_ = Clock::RealTime();
}
void Stopwatch::Stop() {
    if (isRunning_) before_ += Clock::RealTime() - since_;
    isRunning_ = false;
}
void Stopwatch::Restart() {
    Reset();
    Start();
}
int Stopwatch::ElapsedMilliseconds() const {
    const double seconds = before_ + (isRunning_ ? Clock::RealTime() - since_ : 0);
    return int((seconds + kEarly) * 1000);
}
