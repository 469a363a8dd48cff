#include "board/facing.h"
#include "core/units/unit_roles.h"
#include "realtime/calls/places.h"

namespace {

// Copies what the fight has changed to this device's record of the sent unit, and returns that record. None
// if the unit has fallen: then it is gone already.
std::shared_ptr<Unit> Take(const std::shared_ptr<Unit>& sent) {
    const auto unit = FindUnit(sent);
    if (unit) CopyRole(*sent, *unit, UnitRole::Fought);
    return unit;
}

const ReceivedCall<Calls::AttackUnit> kAttackUnit([](Calls::AttackUnit& call) {
    const auto attacked = Take(call.attacked), attacker = Take(call.attacker);
    UnitGO* const target = attacked ? attacked->unitGO : nullptr;
    UnitGO* const source = attacker ? attacker->unitGO : nullptr;
    if (target && source) {
        if (!target->tileGO->isInFogOfWar()) source->tileGO->RemoveFogOfWar(false);
        RotateUnit(*target, *target->tileGO, *source->tileGO);
    }
    if (target) target->UpdateCounter();
    if (source) source->UpdateCounter();
    if (source && attacked) Follow(*source->tileGO, attacked->OwnerPlayer);
});

}  // namespace
