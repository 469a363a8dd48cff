// Time as the game sees it. It moves once a frame (host.h).
#pragma once

#include <cstdint>
#include <optional>

namespace Clock {

double Time();          // game seconds: slow, fast or halted by the time scale
double RealTime();      // real seconds
float FrameTime();      // game seconds since the last frame
float RealFrameTime();  // real seconds since the last frame
uint64_t FrameNumber();

float TimeScale();  // 1 is normal, 0 halts the game; it outlives the scene
void SetTimeScale(float scale);

// The time `seconds` from now, less a microsecond, so that the sum of the frames until then reaches it.
double GameTimeIn(float seconds);
double RealTimeIn(float seconds);
double SecondsUntil(double gameTime);  // real ones; infinite while the game stands still

void Advance(double realSeconds);  // the host's frame calls this
void Reset();

}  // namespace Clock

// Measures real time by the frame.
class Stopwatch {
  public:
    void Restart();
    void Reset() { since_.reset(); }  // to zero, stopped

    bool isRunning() const { return since_.has_value(); }
    int ElapsedMilliseconds() const;

  private:
    std::optional<double> since_;
};
