// Gives way to each of these operations as soon as it stands in its own file; then its line goes from here.
#include "battle/combat/ambush.h"
#include "battle/combat/attack.h"
#include "battle/combat/death.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/selection.h"

// A weak definition yields at link time to an ordinary one with the same signature, and no
// duplicate is reported. Where there is no other, the body below runs, so callers link and get a
// neutral answer: nothing happens, false or 0.
#define PENDING __attribute__((weak))

// fights
PENDING void FindTargets(UnitGO&) {}
PENDING void ShowPotentialTargets(UnitGO&) {}
PENDING void ClearTargetedUnits() {}
PENDING void AttackUnit(UnitGO&, UnitGO*, bool, bool, bool) {}
PENDING void Attack(UnitGO&, UnitGO&) {}
PENDING void AttackTile(UnitGO&, TileGO&) {}
PENDING void RotateAttackedUnit(UnitGO&, const UnitGO&) {}
PENDING void CheckForDefenseSupport(UnitGO&, UnitGO&) {}
// The co_return is what makes this a coroutine; it ends without having done any work.
PENDING Routine CR_SupportAttackedUnit(UnitGO&, UnitGO&) {
    co_return;
}
PENDING void Retaliate(UnitGO&, UnitGO&, float) {}
PENDING bool CanRetreat(const UnitGO&, const UnitGO&) {
    return false;
}
PENDING float GetRetreatThreshold(const UnitGO&) {
    return 0;
}
PENDING void Retreat(UnitGO&, UnitGO&) {}
PENDING void Surrender(UnitGO&, UnitGO&) {}
PENDING void Overrun(UnitGO&) {}
PENDING void DelayOverrunWindow(UnitGO&) {}
// The qualified name ties this to a declaration in Utils: with a different signature it wouldn't
// compile, whereas a free function would silently become a new overload.
PENDING bool Utils::HasNKVDAround(const Tile&, const Unit&) {
    return false;
}
PENDING void DestroyUnit(UnitGO&, bool, bool) {}
PENDING void CheckEventTrigger(const UnitGO&) {}
PENDING bool CheckForAmbush(UnitGO&, TileGO&, TileGO&, bool) {
    return false;
}
PENDING void CheckLandmineDrop(UnitGO&, bool) {}
PENDING int32_t GetDeterministicMineDamage(const UnitGO&, int32_t, const TileGO&) {
    return 0;
}
PENDING void CheckAAattackDroppedParatroopers(UnitGO&) {}
