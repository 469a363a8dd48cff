// The player's settings are all empty when it begins, and again when it ends.
#pragma once

#include "core/settings/player_settings.h"

class FreshSettings {
  public:
    FreshSettings() { Clear(); }
    ~FreshSettings() { Clear(); }
    FreshSettings(const FreshSettings&) = delete;
    FreshSettings& operator=(const FreshSettings&) = delete;

  private:
    static void Clear() { PlayerSettings::Instance() = PlayerSettings(); }
};
