#include "battle/nation/holdings.h"
#include "board/counters.h"
#include "realtime/calls/places.h"

// This device's own record of the unit changes its owner: hexes and events point at it.
static const ReceivedCall<Calls::TransferUnit> kTransferUnit([](Calls::TransferUnit& call) {
    const auto unit = FindUnit(call.unit);
    Player* receiver = GameData::Instance().TryFindPlayerByName(call.receiver);
    if (!unit || !receiver) return;
    if (call.unit->IsReserve) LeaveMap(*unit);
    unit->SyncFromNetwork(*call.unit);
    RemoveUnit(*unit->OwnerPlayer, *unit);
    AddUnit(*receiver, unit);
    if (unit->unitGO) unit->unitGO->SetSprite();
});
