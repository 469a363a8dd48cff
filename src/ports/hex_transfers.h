// The diplomacy panel lets the player pick towns on the map to give, ask for or annex.
#pragma once

#include "ports/port.h"

class TileGO;

namespace HexTransfers {

inline Port<bool()> IsPicking{"HexTransfers::IsPicking"};
inline Port<void(TileGO& hex)> Pick{"HexTransfers::Pick"};

}  // namespace HexTransfers
