// Hears from the system when programs wait for memory, and tells the game to let go of what it can.
#pragma once

#include <QSocketNotifier>

#include <optional>

class MemoryWatch {
  public:
    MemoryWatch();
    ~MemoryWatch();
    MemoryWatch(const MemoryWatch&) = delete;
    MemoryWatch& operator=(const MemoryWatch&) = delete;

  private:
    int file_ = -1;
    std::optional<QSocketNotifier> notifier_;
};
