/*
 * Takes this device's copy of a redeployed unit off the map, then syncs it with the sent record.
 */
#include "board/counters.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::RedeployUnit> kRedeployUnit([](Calls::RedeployUnit& call) {
    const auto unit = FindUnit(call.unit);
    if (!unit) return;
    LeaveMap(*unit);
    unit->SyncFromNetwork(*call.unit);
});
