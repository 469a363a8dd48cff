// The system asks the program to end: it does so in good order, but without questions.
#pragma once

#include <QSocketNotifier>

#include <functional>
#include <optional>

class Termination {
  public:
    explicit Termination(std::function<void()> end);  // called once, by the event loop
    ~Termination();
    Termination(const Termination&) = delete;
    Termination& operator=(const Termination&) = delete;

    // For a child, before its program starts: Ctrl+C goes to it too, though its parent still needs it.
    static void LeaveToParent();

  private:
    std::optional<QSocketNotifier> notifier_;
};
