// Moves the animations of screens on without waiting for them: for pictures that tools take, and for tools
// that play.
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
