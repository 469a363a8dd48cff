// The system asks the program to end: it does so as when the window is closed, but without questions.
#pragma once

#include <QSocketNotifier>

#include <optional>

class Termination {
  public:
    Termination();
    ~Termination();
    Termination(const Termination&) = delete;
    Termination& operator=(const Termination&) = delete;

  private:
    std::optional<QSocketNotifier> notifier_;
};
