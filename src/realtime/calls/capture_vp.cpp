#include "battle/moves/capture.h"
#include "battle/moves/walk.h"
#include "board/counters.h"
#include "core/players/player.h"
#include "host/routine.h"
#include "realtime/calls/places.h"

namespace {

constexpr float kLongestWalk = 20;  // seconds

// The counter of another player's unit may still be walking to the town. A unit of this device's own player
// isn't: its call comes from before he came back to the battle.
Routine CR_ShowWhereItRests(UnitGO& unitGO) {
    if (!unitGO.unit->OwnerPlayer->IsLocalClientPlayer()) co_await Seconds(kLongestWalk);
    unitGO.position = QVector2D(unitGO.tileGO->position());
}

// Most units that take a town walk on, and a later call tells where to. If the program of the unit's owner
// ends before that call, the unit stays in the town in the other players' games. Its owner finds it there
// when he comes back.
const ReceivedCall<Calls::CaptureVP> kCaptureVP([](Calls::CaptureVP& call) {
    TileGO& town = FindHex(call.column, call.row);
    const auto unit = FindUnit(call.unit);
    if (!unit || !unit->unitGO) return;
    UnitGO& unitGO = *unit->unitGO;
    if (unitGO.tileGO == &town) return void(TryCaptureTile(unitGO, *town.tile));
    LeaveHex(unitGO);
    const bool isTaken = TryCaptureTile(unitGO, *town.tile);
    if (unitGO.HasEnded()) return;
    if (!isTaken || town.groundUnitGO) return TakeSlot(unitGO, *unitGO.tileGO);
    unit->SyncFromNetwork(*call.unit);
    RestOnTheWay(unitGO, town);
    unitGO.StartRoutine(CR_ShowWhereItRests(unitGO));
});

}  // namespace
