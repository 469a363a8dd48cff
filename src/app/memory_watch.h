// Hears from the system when memory is short, and tells the game to free what it can.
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
