#include "realtime/calls/places.h"

static const ReceivedCall<Calls::SyncUnit> kSyncUnit([](Calls::SyncUnit& call) {
    if (const auto unit = FindUnit(call.unit)) unit->SyncFromNetwork(*call.unit, call.refreshGraphics);
});
