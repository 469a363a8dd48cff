// Time that runs faster than the clock on the wall, for tools that would wait for minutes.
#pragma once

#include <QElapsedTimer>

class QuickTime {
  public:
    QuickTime() { watch_.start(); }

    void SetPace(double pace) {
        before_ = Seconds();
        watch_.restart();
        pace_ = pace;
    }
    double pace() const { return pace_; }
    double Seconds() const { return before_ + pace_ * double(watch_.nsecsElapsed()) / 1e9; }

  private:
    QElapsedTimer watch_;
    double pace_ = 1, before_ = 0;
};
