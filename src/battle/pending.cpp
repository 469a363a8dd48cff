// Gives way to each of these operations as soon as it stands in its own file; then its line goes from here.
#include "battle/combat/ambush.h"
#include "battle/combat/attack.h"
#include "battle/combat/death.h"
#include "battle/combat/reactions.h"
#include "battle/combat/targets.h"
#include "battle/deployment_zone.h"
#include "battle/moves/capture.h"
#include "battle/moves/deployment.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "battle/moves/swap.h"
#include "battle/moves/transport.h"
#include "battle/moves/walk.h"
#include "battle/moves/waypoints.h"
#include "battle/selection.h"
#include "battle/supply/supply_routes.h"

#define PENDING __attribute__((weak))

// sight, supply, capture
PENDING void CalculateSupplyRoute(UnitGO&) {}
PENDING void DrawSupplyLine(const UnitGO&) {}

// transport, deployment
PENDING void EmbarkDisembarkTrain(UnitGO&, bool) {}
PENDING void EmbarkDisembarkBoat(UnitGO&, bool) {}
PENDING void EmbarkDisembarkPlane(UnitGO&) {}
PENDING void LoadParatrooper(UnitGO&, bool) {}
PENDING void DropParatrooper(UnitGO&, bool) {}
PENDING void DiveUndiveSubmarine(UnitGO&, bool) {}
PENDING bool HasAvailableRailroadNearby(const UnitGO&) {
    return false;
}
PENDING bool CanSwapUnits(const UnitGO&, const UnitGO*) {
    return false;
}
PENDING void SwapUnits(UnitGO&, UnitGO&) {}
PENDING void ConfirmationSwap(UnitGO&) {}
PENDING void ResupplyAlly(UnitGO&, UnitGO&, bool) {}
PENDING int32_t GetResupplyAmount(int32_t, int32_t) {
    return 0;
}
PENDING bool SpawnUnit(TileGO&, const std::shared_ptr<Unit>&, bool, bool, bool) {
    return false;
}
PENDING void BuildTile(TileGO&, const std::shared_ptr<Unit>&) {}
PENDING DeploymentZone FindDeploymentZone(const Unit&) {
    return {};
}
PENDING DeploymentZone PrepareSpawningZone(const Unit&) {
    return {};
}
PENDING bool CanDeployUnitToTile(const Unit&, const Tile&, bool) {
    return false;
}
PENDING bool IsTileBesieged(const Tile&, const Unit&) {
    return false;
}

// fights
PENDING void FindTargets(UnitGO&) {}
PENDING void ShowPotentialTargets(UnitGO&) {}
PENDING void ClearTargetedUnits() {}
PENDING void AttackUnit(UnitGO&, UnitGO*, bool, bool, bool) {}
PENDING void Attack(UnitGO&, UnitGO&) {}
PENDING void AttackTile(UnitGO&, TileGO&) {}
PENDING void RotateAttackedUnit(UnitGO&, const UnitGO&) {}
PENDING void CheckForDefenseSupport(UnitGO&, UnitGO&) {}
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
