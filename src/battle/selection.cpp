/*
 * Decides which counter on the map takes orders, and keeps the shared Selection and the overlays
 * of the Board in step with it. SelectUnit drops what was shown for the unit before, stores the
 * new one and has its reach worked out and drawn; UnselectUnit takes this back and also ends a
 * pending deployment. Both do nothing while the time scale is zero. A unit can be selected at a
 * moment when no orders may be given, so code that acts on it asks FindUnitToCommand.
 */
#include "battle/selection.h"

#include "base/numbers.h"
#include "battle/combat/targets.h"
#include "battle/selection_overlays.h"
#include "battle/sight/fog_of_war.h"
#include "battle/sight/vision.h"
#include "battle/turn/turn_manager.h"
#include "board/board.h"
#include "board/counter_view.h"
#include "board/unit_go.h"
#include "calls/scope.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "host/clock.h"
#include "host/tween.h"
#include "ports/peers.h"
#include "ports/readouts.h"
#include "ports/tutorial.h"

namespace {

// Refuses while the selected counter still moves or a unit waits to be deployed, so the selection
// can't change under either. In a realtime game the owner must also be the local player, even if
// the current player could control its units.
bool MayBeSelected(const UnitGO& unitGO) {
    const Turn& turn = Turn::now();
    const Selection& selection = Selection::now();
    const Player* owner = unitGO.unit->OwnerPlayer;
    return Clock::TimeScale() != 0 && turn.currPlayer && turn.currPlayer->CanControlUnitsOf(owner) &&
           selection.unitToDeploy.expired() && !unitGO.unit->IsDead && unitGO.unit->CurrHP >= 1 &&
           !(selection.selectedUnitGO && selection.selectedUnitGO->isMoving) &&
           (!Peers::IsRealtimeMultiplayer() || (owner && owner->IsLocalClientPlayer())) &&
           !Peers::Scope::isMasterAwaited();
}

void ShowSelectionMark(const UnitGO& unitGO, bool playAnimation) {
    SelectionMark& mark = Board::instance->overlays.selection;
    // HideSelectionMark may still be running on this mark, and its end would set isShown to false
    // again.
    CancelTweens(mark);
    mark.isShown = true;
    mark.position = unitGO.position;
    mark.alpha = 1;
    mark.scale = playAnimation ? SelectionMark::kBig : 1;
    if (playAnimation) Tween(mark, mark.scale, 1, 0.1f, {.ease = Ease::OutQuint});
}

void HideSelectionMark(SelectionMark& mark) {
    if (!mark.isShown) return;
    CancelTweens(mark);
    // The mark counts as shown until this longer tween is done; it has faded out by then.
    Tween(mark, mark.scale, SelectionMark::kBig, 0.1f,
          {.ease = Ease::InQuart, .onDone = [&mark] { mark.isShown = false; }});
    Tween(mark, mark.alpha, 0, 0.06f, {.ease = Ease::InQuart});
}

}  // namespace

void SelectUnit(UnitGO& unitGO, bool playAnimation) {
    if (!MayBeSelected(unitGO)) return;
    Selection& selection = Selection::now();
    Board::instance->overlays.path.clear();
    Board::instance->overlays.supplyLine = {};
    if (UnitGO* const before = selection.selectedUnitGO) {
        RemoveFogOfWarAroundUnit(*before);
        if (before != &unitGO) before->canUndo = false;  // other units may rely on what this one saw
    }
    ClearTargetedUnits();
    // Must be set before ShowPotentialPaths, which draws covers only with a unit selected and
    // takes their look from it.
    selection.selectedUnitGO = &unitGO;
    Readouts::CloseHoverUnit();
    CounterView::now().showAirUnit = unitGO.unit->Type == UnitTypes::Plane;
    // A computer's unit stays selected from here on, but gets no covers and no mark.
    if (unitGO.unit->OwnerPlayer && unitGO.unit->OwnerPlayer->IsComputer) return;
    // The layer of the unit comes on top
    for (const auto& one : Board::instance->units().objects()) one->isCovered = false;
    Board::instance->overlays.withWaypoints = {&unitGO};
    ShowPotentialPaths(unitGO);
    ShowSelectionMark(unitGO, playAnimation);
    Tutorial::PerformAction(TutorialActions::SELECT_UNIT);
}

bool MayPersonCommand() {
    const Player* const current = Turn::now().currPlayer;
    const bool isEnding = TurnManager::instance && TurnManager::instance->isTurnEnding();
    return current && !current->IsComputer && !isEnding && !Peers::Scope::isMasterAwaited();
}

UnitGO* FindUnitToCommand() {
    UnitGO* const selected = Selection::now().selectedUnitGO;
    // MayPersonCommand has to come first: it rules out a null currPlayer, which the next test
    // dereferences.
    const bool isHis = selected && MayPersonCommand() &&
                       Turn::now().currPlayer->CanControlUnitsOf(selected->unit->OwnerPlayer);
    return isHis ? selected : nullptr;
}

void UnselectUnit() {
    if (Clock::TimeScale() == 0) return;
    Selection& selection = Selection::now();
    MapOverlays& overlays = Board::instance->overlays;
    HideSelectionMark(overlays.selection);
    if (!selection.unitToDeploy.expired()) {
        RemoveFogOfWarAroundVictoryPoints();
        selection.unitToDeploy.reset();
    }
    ClearTargetedUnits();
    DestroyPotentialTilesAboveMap();
    Readouts::CloseHoverUnit();
    overlays.withWaypoints.clear();
    overlays.supplyLine = {};
    UnitGO* const selected = selection.selectedUnitGO;
    // A moving unit stays selected and keeps its path and canUndo, though its other marks are gone
    // by now.
    if (!selected || selected->isMoving) return;
    overlays.path.clear();
    selected->canUndo = false;
    RemoveFogOfWarAroundUnit(*selected);
    selection.selectedUnitGO = nullptr;
}
