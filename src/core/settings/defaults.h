// What settings start with, as far as a file may lack it too.
#pragma once

#include "core/settings/player_settings.h"

namespace Defaults {

float UIScale();             // by the width of the screen
Grid<int32_t> Resolution();  // the screen's own
// Those without which nobody can play, when they have no key, and those that older programs gave away twice.
void BindNeededKeys(PlayerSettings& settings);

}  // namespace Defaults
