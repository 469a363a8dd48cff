// First values of settings that a settings file may lack, too.
#pragma once

#include "core/settings/player_settings.h"

namespace Defaults {

float UIScale();                                // by the width of the screen
Grid<int32_t> Resolution();                     // the screen's own
bool IsChosen(KeyCode key);                     // by the player himself, for anything
void BindNeededKeys(PlayerSettings& settings);  // where a command that everybody needs has no key
void PartSharedKeys(PlayerSettings& settings);  // those that older programs gave away twice
// Changes default keys to those on keyboards of the player's new language. Keys that he has set himself stay.
void ReplaceSigns(PlayerSettings& settings, GameLanguages before);

}  // namespace Defaults
