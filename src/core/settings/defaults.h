// First values of settings that a settings file may lack, too.
#pragma once

#include "core/settings/player_settings.h"

namespace Defaults {

float UIScale();                                // by the width of the screen
Grid<int32_t> Resolution();                     // the screen's own
bool IsChosen(KeyCode key);                     // the player himself has bound the key to something
void BindNeededKeys(PlayerSettings& settings);  // binds commands that everybody needs and that have no key
void PartSharedKeys(PlayerSettings& settings);  // parts actions to which older programs gave the same key
// Changes default keys to those on keyboards of the player's new language. Keys that the player has set stay.
void ReplaceSigns(PlayerSettings& settings, GameLanguages before);

}  // namespace Defaults
