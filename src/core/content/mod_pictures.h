// The pictures that the active mods bring. Each is named by its folder, a blank and its own name, such as
// "Winter Plain" or "Finland Sissi"; a flag by its country alone.
#pragma once

#include "host/assets.h"

#include <vector>

namespace ModContent {

inline std::vector<Sprite> moddedTilesGraphics;
inline std::vector<Sprite> moddedUnitsGraphics;
inline std::vector<Sprite> moddedHeroesGraphics;
inline std::vector<Sprite> moddedFlagsGraphics;

}  // namespace ModContent
