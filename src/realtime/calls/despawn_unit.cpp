/*
 * Takes the named unit off the map, or does nothing if it isn't found.
 */
#include "board/counters.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::DespawnUnit> kDespawnUnit([](Calls::DespawnUnit& call) {
    if (const auto unit = FindUnit(call.unitID, call.owner)) LeaveMap(*unit);
});
