// How large a nation's name is written over its land.
#pragma once

#include "board/board.h"

// The name fills its box: as wide as that, at most 75 high.
inline float HeightOf(const CountryName& name) {
    return std::min(75.0f, name.width / std::max(4.0f, float(name.text.size()) * 0.55f));
}
