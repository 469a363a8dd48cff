/*
 * Stops a unit that is about to enter a hex held by an enemy and may let that enemy fire first.
 * CheckForAmbush decides whether the move ends there, and SpringAmbush starts the routine for the
 * fight. The routine queues the shot in PendingFire, with FireFromAmbush as the call to make,
 * waits so that a person can watch, and then sets it off. The mover's isAmbushed is true during
 * that wait.
 */
#include "battle/combat/ambush.h"

#include "battle/combat/attack.h"
#include "battle/combat/fight.h"
#include "battle/combat/pending_fire.h"
#include "battle/combat/targets.h"
#include "battle/pacing.h"
#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"

namespace {

bool SpringAmbush(UnitGO& unitGO, UnitGO& ambusher) {
    Notification::Add({.Type = NotificationTypes::UNIT_AMBUSH,
                       .OwnerName = ambusher.unit->OwnerName,
                       .Description = unitGO.unit->WriteName()},
                      unitGO.tileGO->position());
    unitGO.canUndo = false;
    unitGO.StartRoutine(CR_Ambush(unitGO, ambusher));
    return true;
}

bool IsOfComputer(const UnitGO& unitGO) {
    return unitGO.unit->OwnerPlayer && unitGO.unit->OwnerPlayer->IsComputer;
}

void FireFromAmbush(UnitGO& ambusher, UnitGO& unitGO) {
    if (ambusher.unit->CurrHP < 1 || unitGO.unit->CurrHP < 1) return;
    unitGO.unit->NumberOfTimesTheUnitMoved = 2;
    if (!CanFight(*ambusher.unit, unitGO)) return;  // the ambusher only stands in the way
    // The ambusher may be destroyed in its own attack, so the handle is asked before it is touched
    // again.
    const Handle<UnitGO> lives = &ambusher;
    ambusher.unit->AddRemoveActionPoints(1);
    ambusher.unit->HasAttacked = false;
    FindTargets(ambusher);
    AttackUnit(ambusher, &unitGO,
               {.isRetaliationPossible = false, .isSupportPossible = false, .isAmbush = true});
    if (lives) GiveBackAction(ambusher);
    ClearTargetedUnits();
}

}  // namespace

bool CheckForAmbush(UnitGO& unitGO, TileGO& tileAboutToEnterGO, TileGO& targetMoveTileGO,
                    bool weakToObstacles) {
    const Unit& unit = *unitGO.unit;
    const bool isPlane = unit.Type == UnitTypes::Plane;
    UnitGO* const other = isPlane ? tileAboutToEnterGO.airUnitGO : tileAboutToEnterGO.groundUnitGO;
    if (!other || !AreOwnersAtWar(unit, *other->unit)) return false;
    if (isPlane) {
        // In bad weather, and for a missile, nothing is sprung, yet the move still ends: control
        // falls through to the true at the end.
        if (!Turn::now().isBadWeather && !unit.IsMissile) return SpringAmbush(unitGO, *other);
    } else {
        if (other->unit->IsMine) return false;
        if (!other->unit->IsArmourObstacle) return SpringAmbush(unitGO, *other);
        // An obstacle stops a unit that is weak to obstacles wherever it stands, any other unit
        // only on the last hex of its move.
        if (!weakToObstacles && &tileAboutToEnterGO != &targetMoveTileGO) return false;
    }
    unitGO.canUndo = false;
    return true;
}

Routine CR_Ambush(UnitGO& unitGO, UnitGO& unitGOambushing) {
    Unit& unit = *unitGO.unit;
    const Unit& other = *unitGOambushing.unit;
    // A plane that is no fighter doesn't fire, but the mover has been stopped all the same.
    const bool isHarmless = other.Type == UnitTypes::Plane && other.FilterType != UnitFilters::Fighter;
    if (unit.IsSubmerged || isHarmless) co_return;
    unitGO.canUndo = false;
    unit.hasBeenAttackedThisTurn = true;
    Pacing::Queue(Pacing::TimeToWatch(unit.OwnerPlayer, {unitGO.tileGO, unitGOambushing.tileGO}, 1, 0.5f));
    const bool isSeen = !unitGO.tileGO->isInFogOfWar() || !unitGOambushing.tileGO->isInFogOfWar();
    if (isSeen) ShowWord(*unitGO.tileGO, "action-ambush");
    // Two computer players get no pause, even in plain sight.
    const bool isWatched = isSeen && !(IsOfComputer(unitGO) && IsOfComputer(unitGOambushing));
    PendingFire::Add(unitGOambushing, unitGO, FireFromAmbush);
    unitGO.isAmbushed = true;
    // The ambusher may be gone after the wait, so a handle holds it across.
    const Handle<UnitGO> ambusher = &unitGOambushing;
    co_await Seconds(isWatched ? 0.5f : 0);
    if (ambusher) PendingFire::Fire(ambusher, &unitGO);
    unitGO.isAmbushed = false;
    if (!unitGO.HasEnded()) SelectUnit(unitGO, false);
}
