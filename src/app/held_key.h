// A key that is held down works only where it was pressed. What opens meanwhile doesn't hear it.
#pragma once

#include <cstdint>

class QEvent;
class QKeyEvent;
class QQuickItem;

class HeldKey {
  public:
    // To be asked once for each event of the window.
    bool HasGoneAstray(const QEvent& event, const QQuickItem* hearer);

  private:
    bool IsRepeated(const QKeyEvent& press) const;

    const QQuickItem* hearer_ = nullptr;  // the control that heard the press; it may be gone
    int released_ = 0;
    uint64_t releasedAt_ = 0;
};
