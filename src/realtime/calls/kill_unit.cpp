/*
 * Repeats a unit's death or surrender on this device's copy of it; a unit that isn't found is
 * ignored.
 */
#include "battle/combat/battle_motion.h"
#include "battle/combat/death.h"
#include "battle/nation/holdings.h"
#include "realtime/calls/places.h"

static const ReceivedCall<Calls::KillUnit> kKillUnit([](Calls::KillUnit& call) {
    const auto unit = FindUnit(call.unitID, call.owner);
    if (!unit) return;
    // Without a counter there is nothing to animate, so the record leaves its owner directly.
    if (!unit->unitGO) return RemoveUnit(*unit->OwnerPlayer, *unit);
    UnitGO& unitGO = *unit->unitGO;
    unitGO.surrendered = call.surrendered;
    if (call.surrendered) ShowSurrender(unitGO);
    DestroyUnit(unitGO, call.playAnimation);
});
