// What settings start with, as far as a file may lack it too.
#pragma once

#include "core/settings/player_settings.h"

namespace Defaults {

float UIScale();                                // by the width of the screen
Grid<int32_t> Resolution();                     // the screen's own
bool IsChosen(KeyCode key);                     // by the player himself, for anything
void BindNeededKeys(PlayerSettings& settings);  // those without which nobody can play, when they have none
void PartSharedKeys(PlayerSettings& settings);  // those that older programs gave away twice
// That keyboards of his language lack, or of the one before: what the player has set himself stays.
void ReplaceSigns(PlayerSettings& settings, GameLanguages before);

}  // namespace Defaults
