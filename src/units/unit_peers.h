// Sends a whole unit to the other players of a real-time room.
#pragma once

#include "core/persistence/boxed.h"
#include "ports/peers.h"
#include "units/unit.h"

inline void SyncUnitWithPeers(Unit& unit, bool refreshGraphics) {
    Peers::RPC("RPC_SyncUnit", {Boxed::borrow(unit), refreshGraphics});
}
