#include "battle/moves/capture.h"
#include "battle/moves/walk.h"
#include "board/counters.h"
#include "core/players/player.h"
#include "host/routine.h"
#include "realtime/calls/places.h"

namespace {

constexpr float kLongestWalk = 20;  // seconds

// A peer's counter may still be walking to the town. One of this device's player isn't: he has come back to
// the battle since.
Routine CR_ShowWhereItRests(UnitGO& unitGO) {
    if (!unitGO.unit->OwnerPlayer->IsLocalClientPlayer()) co_await Seconds(kLongestWalk);
    unitGO.position = QVector2D(unitGO.tileGO->position());
}

// Most units that take a town walk on, which a later call tells. Should their player's program end before
// that, he finds the unit in the town, in the game of the others.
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
