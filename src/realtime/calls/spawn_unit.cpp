/*
 * Puts this device's copy of a unit on the hex that the call names, and lets the camera follow.
 */
#include "battle/moves/deployment.h"
#include "board/counters.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::SpawnUnit> kSpawnUnit([](Calls::SpawnUnit& call) {
    // A hex outside the map throws here, before the unit has left its old place.
    TileGO& hex = FindHex(call.column, call.row);
    const auto unit = FindUnit(call.unit);
    if (!unit) return;
    LeaveMap(*unit);  // on this device it may stand elsewhere
    SpawnUnit(hex, unit, {.hexes = {&hex}});
    Follow(hex, unit->OwnerPlayer);
});
