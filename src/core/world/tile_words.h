// Words in the names of terrain that rules look for, in any letter case.
#pragma once

#include "base/symbol.h"

#include <QString>

namespace TileWords {

inline const WordTest IsDestroyed("destroyed", WordTest::AsWritten);
inline const WordTest HasJungle("jungle");
inline const WordTest HasVillage("village");
inline const WordTest HasTown("town");
inline const WordTest HasCity("city");
inline const WordTest HasSmall("small");

inline const QString kDestroyed = " destroyed";  // follows the name of a damaged hex

inline Symbol WithoutDestroyed(Symbol name) {
    if (!IsDestroyed(name)) return name;
    return QString(name.text()).remove(kDestroyed);
}

}  // namespace TileWords
