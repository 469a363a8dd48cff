// A panel that holds the input: while any of them is open the map takes no clicks, and keys that command the
// game do nothing.
#pragma once

#include "host/component.h"

class InputLock {
  public:
    InputLock() = default;
    ~InputLock() { Release(); }
    InputLock(const InputLock&) = delete;
    InputLock& operator=(const InputLock&) = delete;

    void Hold() { Change(true); }
    void Release() { Change(false); }

    static bool isUIOpen() { return held_ > 0; }

  private:
    void Change(bool holds) {
        if (std::exchange(holds_, holds) == holds) return;
        held_ += holds ? 1 : -1;
    }

    bool holds_ = false;
    static inline int held_ = 0;
};

// A panel that holds the input while it is shown.
class LockingPanel : public Component {
    Q_OBJECT

  protected:
    void OnShow() override { lock_.Hold(); }
    void OnHide() override { lock_.Release(); }

  private:
    InputLock lock_;
};
