// What settings start with, as far as a file may lack it too.
#pragma once

#include "core/settings/player_settings.h"

namespace Defaults {

float UIScale();                                // by the width of the screen
Grid<int32_t> Resolution();                     // the screen's own
bool IsChosen(KeyCode key);                     // by the player himself, for anything
void BindNeededKeys(PlayerSettings& settings);  // those without which nobody can play, when they have none
void PartSharedKeys(PlayerSettings& settings);  // those that older programs gave away twice
void ReplaceSigns(PlayerSettings& settings);    // that keyboards of his language lack

}  // namespace Defaults
