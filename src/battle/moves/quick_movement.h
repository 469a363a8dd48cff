// Units jump to where they go instead of gliding there: when the player wants it so, and while one of these
// lives. The player's own setting is never touched.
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
