// Tanks and carriers drive on into the hex that their target has left.
#include "base/numbers.h"
#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "battle/moves/walk.h"
#include "battle/pacing.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/of_battle.h"
#include "core/players/turn.h"
#include "core/units/unit_owner.h"
#include "core/world/tile.h"
#include "host/input_lock.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

namespace {

void Announce(const TileGO& from, const TileGO& to) {
    if (from.isInFogOfWar() && to.isInFogOfWar()) return;
    ShowWord(from, "action-overrun");
    Peers::Tell(Calls::ShowDamage{from.tile->PosX, from.tile->PosY, Calls::ShowDamage::kOverrun});
}

// Whether the unit can still drive on: since its shot the turn may have ended, or another unit taken the hex.
bool IsOpenToOverrun(const UnitGO& unitGO) {
    const TileGO* const hex = unitGO.tileToOverrun;
    return unitGO.unit->OwnerPlayer == Turn::now().currPlayer && hex && !hex->tile->GroundUnit;
}

}  // namespace

void OfferOverrunLater(UnitGO& unitGO) {
    constexpr float kUntilHitWasSeen = 0.8f;
    unitGO.CallLater("DelayOverrunWindow", kUntilHitWasSeen, [&unitGO] { DelayOverrunWindow(unitGO); });
}

void DelayOverrunWindow(UnitGO& unitGO) {
    if (!IsOpenToOverrun(unitGO)) return;
    // The player may be about to answer another question, whose place this one would take.
    if (Dialogs::IsConfirmationWindowOpen() || InputLock::isUIOpen()) return OfferOverrunLater(unitGO);
    const Handle<UnitGO> unit = &unitGO;
    static OfBattle<bool> isExplained;  // the explanation is shown once a battle
    QString question = Translate("confirmation-overrun");
    if (!std::exchange(*isExplained, true)) question += "\n\n" + Translate("tooltip-overrun");
    Dialogs::ShowConfirmationWindow(question, [unit] {
        if (unit) Overrun(*unit);
    });
    Dialogs::LeaveInSight(unitGO.position.toPointF());
}

void Overrun(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const Selection& selection = Selection::now();
    if (!IsOpenToOverrun(unitGO)) return;
    if (selection.selectedUnitGO && selection.selectedUnitGO->isMoving) {
        if (IsHuman(unit.OwnerPlayer) && IsHuman(Turn::now().currPlayer)) OfferOverrunLater(unitGO);
        return;
    }
    TileGO* const hex = unitGO.tileToOverrun;
    const TileGO& from = *unitGO.tileGO;
    const uint8_t movement = unit.CurrMP;
    Pacing::Queue(Pacing::TimeToWatch(unit.OwnerPlayer, {&from, hex}, 0.75f, 0.35f));
    if (unit.CurrMP != unit.MaxMP) AddTo(unit.CurrMP, hex->tile->MPCost);  // the step is free
    unitGO.overrunning = true;
    unitGO.listOfpotentialTiles = {hex};
    // The unit gets its action back before the walk: when that ends, it looks for its next target.
    unit.AddRemoveActionPoints(1);
    unit.HasAttacked = false;
    unit.HasOverrun = true;
    if (!MoveUnitToTile(unitGO, *hex)) {  // another unit bars the way, or the game is halted
        unit.CurrMP = movement;
        unit.AddRemoveActionPoints(-1);
        unit.HasAttacked = true;
        unit.HasOverrun = unitGO.overrunning = false;
        return;
    }
    Announce(from, *hex);
    if (!unitGO.HasEnded()) unitGO.canUndo = false;
}
