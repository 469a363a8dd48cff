// Lets the animations of screens go on without waiting for them: for pictures that are taken, and for players
// who are programs.
#pragma once

#include <QAnimationDriver>

class AnimationClock : public QAnimationDriver {
  public:
    AnimationClock() { install(); }
    ~AnimationClock() override { uninstall(); }

    void GoOn(int milliseconds) {
        time_ += milliseconds;
        advance();
    }
    qint64 elapsed() const override { return time_; }

  private:
    qint64 time_ = 0;
};
