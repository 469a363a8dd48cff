// Tanks and carriers drive on into the hex that their target has left.
#include "base/numbers.h"
#include "battle/combat/fight.h"
#include "battle/combat/reactions.h"
#include "battle/moves/walk.h"
#include "battle/pacing.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/session.h"
#include "core/world/tile.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "units/unit_owner.h"

namespace {

void Announce(const UnitGO& unitGO) {
    if (unitGO.tileGO->isInFogOfWar && unitGO.tileToOverrun->isInFogOfWar) return;
    ShowWord(*unitGO.tileGO, "action-overrun");
    const Tile& tile = *unitGO.tileGO->tile;
    Peers::Tell(Calls::ShowDamage{tile.PosX, tile.PosY, "Overrun !"});
}

}  // namespace

void OfferOverrunLater(UnitGO& unitGO) {
    unitGO.CallLater("DelayOverrunWindow", 0.1f, [&unitGO] { DelayOverrunWindow(unitGO); });
}

void DelayOverrunWindow(UnitGO& unitGO) {
    const Handle<UnitGO> unit = &unitGO;
    Dialogs::ShowConfirmationWindow(LocalizationManager::Translate("confirmation-overrun"), [unit] {
        if (unit) Overrun(*unit);
    });
}

void Overrun(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const Session& session = Session::now();
    if (session.selectedUnitGO && session.selectedUnitGO->isMoving) {
        if (IsHuman(unit.OwnerPlayer) && IsHuman(session.currPlayer)) OfferOverrunLater(unitGO);
        return;
    }
    TileGO* const hex = unitGO.tileToOverrun;
    if (!hex || hex->tile->GroundUnit) return;
    Pacing::Queue(Pacing::TimeToWatch(unit.OwnerPlayer, {unitGO.tileGO, hex}, 0.75f, 0.35f));
    Announce(unitGO);
    if (unit.CurrMP != unit.MaxMP) AddTo(unit.CurrMP, hex->tile->MPCost);  // the step is free
    unitGO.overrunning = true;
    unitGO.listOfpotentialTiles = {hex};
    MoveUnitToTile(unitGO, *hex);
    if (unitGO.HasEnded()) return;
    unit.AddRemoveActionPoints(1);
    unit.HasAttacked = false;
    unit.HasOverrun = true;
    unitGO.canUndo = false;
}
