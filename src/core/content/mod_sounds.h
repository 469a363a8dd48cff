// The sounds and the music that the active mods bring, each named like its file.
#pragma once

#include "host/assets.h"

#include <vector>

namespace ModContent {

inline std::vector<SoundClip> moddedMovementSounds;
inline std::vector<SoundClip> moddedAttackSounds;
inline std::vector<SoundClip> moddedMusics;

}  // namespace ModContent
