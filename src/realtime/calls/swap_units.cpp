#include "board/counters.h"
#include "realtime/calls/places.h"

// The movement and fuel of both units come with a SyncUnit each.
static const ReceivedCall<Calls::SwapUnits> kSwapUnits([](Calls::SwapUnits& call) {
    TileGO& placeOfSwapped = FindHex(call.swapped.column, call.swapped.row);
    TileGO& placeOfActing = FindHex(call.acting.column, call.acting.row);
    const auto swapped = FindUnit(call.swapped.unitID, call.swapped.owner);
    const auto acting = FindUnit(call.acting.unitID, call.acting.owner);
    if (swapped == acting) return;  // a single unit would hold both places for ever
    const auto put = [](const std::shared_ptr<Unit>& unit, TileGO& hex) {
        if (!unit || !unit->unitGO) return;
        unit->unitGO->tileGO = &hex;
        TakeSlot(*unit->unitGO, hex);
        unit->unitGO->position = QVector2D(hex.position());
    };
    for (const auto& unit : {swapped, acting}) {
        if (unit && unit->unitGO) LeaveHex(*unit->unitGO);
    }
    put(swapped, placeOfActing);
    put(acting, placeOfSwapped);
});
