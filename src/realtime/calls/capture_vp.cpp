#include "battle/moves/capture.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::CaptureVP> kCaptureVP([](Calls::CaptureVP& call) {
    TileGO& hex = FindHex(call.column, call.row);
    const auto unit = FindUnit(call.unit);
    if (unit && unit->unitGO) TryCaptureTile(*unit->unitGO, *hex.tile);
});
