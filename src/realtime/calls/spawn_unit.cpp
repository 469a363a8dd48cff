#include "battle/moves/deployment.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::SpawnUnit> kCall([](Calls::SpawnUnit& call) {
    TileGO& hex = FindHex(call.column, call.row);
    const auto unit = FindUnit(call.unit);
    if (!unit) return;
    SpawnUnit(hex, unit, {.hexes = {&hex}});
    Follow(hex, unit->OwnerPlayer);
});
