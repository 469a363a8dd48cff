// Sends a whole unit to the other players of a real-time room.
#pragma once

#include "calls/tell.h"
#include "core/units/unit.h"

inline void SyncUnitWithPeers(Unit& unit, bool refreshGraphics) {
    Peers::Tell(Calls::SyncUnit{Calls::Lend(unit), refreshGraphics});
}
