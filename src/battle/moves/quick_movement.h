// While one of these lives, units jump to where they go instead of gliding there. Players can also choose
// this in their settings, which stay as they are.
#pragma once

#include "core/settings/player_settings.h"

class QuickMovement {
  public:
    QuickMovement() { ++wishes_; }
    ~QuickMovement() { --wishes_; }
    QuickMovement(const QuickMovement&) = delete;
    QuickMovement& operator=(const QuickMovement&) = delete;

    static bool IsOn() { return wishes_ > 0 || PlayerSettings::Instance().IsQuickMovement; }

  private:
    static inline int wishes_ = 0;
};
