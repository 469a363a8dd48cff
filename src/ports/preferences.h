// What lower rooms ask about the player's own settings.
#pragma once

#include "ports/port.h"

#include <optional>

enum class GameLanguages : int32_t;
enum class KeyCode : int32_t;

namespace Preferences {

// The stored language of the interface; none before there are settings.
inline Port<std::optional<GameLanguages>()> Language{"Preferences::Language"};
// The key bound to an action such as "Quicksave".
inline Port<KeyCode(const QString& action)> KeyOf{"Preferences::KeyOf"};

}  // namespace Preferences
