/*
 * Brings this device's copy of a unit up to date with the sent record, then its counter, if it has
 * one.
 */
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::SyncUnit> kSyncUnit([](Calls::SyncUnit& call) {
    const auto unit = FindUnit(call.unit);
    if (!unit) return;
    unit->SyncFromNetwork(*call.unit);
    if (unit->unitGO) call.refreshGraphics ? unit->unitGO->SetSprite() : unit->unitGO->UpdateCounter();
});
