// Names and types of terrain that the generator reads and writes.
#pragma once

#include "base/symbol.h"

namespace Terrain {

// Inline makes each word one object for the whole program, however many files include it. They are
// built at start-up, so other static objects can't count on finding them ready.
inline const Symbol Plain("Plain");
inline const Symbol Hill("Hill");
inline const Symbol Mountain("Mountain");
inline const Symbol Sea("Sea");
inline const Symbol River("River");
inline const Symbol Road("Road");
inline const Symbol Marsh("Marsh");
inline const Symbol ThickForest("ThickForest");
inline const Symbol ThinForest("ThinForest");
inline const Symbol HillForest("HillForest");
inline const Symbol Bocage("Bocage");
// The text differs from the constant's name: it has a space and a small r.
inline const Symbol DesertRocks("Desert rocks");
inline const Symbol Dunes("Dunes");
inline const Symbol City("City");
inline const Symbol Harbour("Harbour");
inline const Symbol Airport("Airport");
inline const Symbol Factory("Factory");

inline const Symbol DesertSeason("Desert");

}  // namespace Terrain
