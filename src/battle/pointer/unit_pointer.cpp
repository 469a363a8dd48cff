// What the pointer does on a unit's counter besides clicks: describes the unit, rests it, offers a swap.
#include "battle/moves/swap.h"
#include "battle/pointer/click.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection_overlays.h"
#include "battle/unit_orders.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/touch_times.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/map_looks.h"
#include "ports/readouts.h"

namespace {

// A selected plane over a unit tells of that unit, unless it is a mine of which the player doesn't know.
UnitGO& Described(UnitGO& pointed) {
    UnitGO* ground = pointed.tileGO->groundUnitGO;
    if (Selection::now().selectedUnitGO != &pointed || pointed.unit->Type != UnitTypes::Plane || !ground)
        return pointed;
    // An ownerless plane counts as no ally, so a mine below it stays secret too and the plane
    // itself is described.
    const bool isSecret =
        ground->unit->IsMine &&
        !(pointed.unit->OwnerPlayer && pointed.unit->OwnerPlayer->IsAlliedWith(ground->unit->OwnerPlayer));
    return isSecret ? pointed : *ground;
}

// Looks on the pointed counter's hex for a partner of the selected unit and, if there is one, asks
// before the swap. The answer may come when that unit is gone, so the window keeps a handle and
// tests it again.
void OfferSwap(UnitGO& pointed) {
    UnitGO* const other = FindSwapPartner(*pointed.tileGO, Selection::now().selectedUnitGO);
    if (!other) return;
    Dialogs::ShowConfirmationWindow(Translate("info-swapping confirmation"), [unit = Handle<UnitGO>(other)] {
        if (unit) ConfirmationSwap(*unit);
    });
    Dialogs::LeaveInSight(pointed.position.toPointF());
}

// A finger held still on a counter for half a second offers a swap. The stopwatch lives in the
// counter, so the hold carries on from call to call.
void FollowFinger(UnitGO& pointed, bool mayOrder) {
    const auto& touches = Input::Touches();
    if (touches.size() != 1) return;
    Stopwatch& held = pointed.heldByTouch;
    if (touches.front().phase == Touch::Phase::Began) held.Restart();
    if (!touches.front().isTap) held.Reset();  // the finger moves the map
    if (!mayOrder || !held.isRunning() || held.ElapsedMilliseconds() < 500) return;
    // Reset before the offer, so that one long press asks once: the next offer needs a new touch.
    held.Reset();
    OfferSwap(pointed);
}

}  // namespace

// Needs a unit that stands on a hex: Described and the fog test both go through tileGO, so it is
// checked first.
void PointAtUnit(UnitGO& pointed) {
    const Turn& turn = Turn::now();
    if (InputLock::isUIOpen() || !pointed.tileGO || pointed.tileGO->isInFogOfWar() || !turn.currPlayer)
        return;
    UnitGO& described = Described(pointed);
    // Under the interface the counter takes no orders and shows no battle preview. Its description
    // stays only while the clock stands still, at a time scale of 0.
    if (Pointer::IsOverInterface()) {
        Clock::TimeScale() == 0 ? Readouts::HoverUnit(described) : Readouts::CloseHoverUnit();
        if (Clock::TimeScale() == 0) ShowRangedRadius(pointed);
        Readouts::HideBattlePreview();
        return;
    }
    ShowRangedRadius(pointed);
    const bool isDrawing = MapLooks::IsErasingOrDrawing();
    const bool mayOrder = !turn.currPlayer->IsComputer && !isDrawing;
    // Called even when orders are barred, so that the stopwatch still follows the finger. Only the
    // offer is held back then.
    FollowFinger(pointed, mayOrder);
    // With a unit selected the key is for that one; with a pen in hand it undoes a line.
    const bool isOurs = pointed.unit->OwnerName == turn.currPlayer->Name;
    if (mayOrder && isOurs && !Selection::now().selectedUnitGO &&
        Input::WasPressed(PlayerSettings::Instance().PutUnitToSleep)) {
        CycleSleep(pointed);
    }
    Readouts::HoverUnit(described);

    const auto& touches = Input::Touches();
    const KeyCode history = PlayerSettings::Instance().ShowUnitHistory;
    // The history key may be the same as the one for moves or attacks. With a unit selected that
    // can be commanded, the order wins and the statistics stay closed.
    if (touches.empty() && !isDrawing && Input::WasPressed(history) && !IsForOrders(history))
        Readouts::OpenUnitStats(pointed);
    // A mouse leaves the list of touches empty, so it gets the preview as one finger does. Two
    // fingers don't.
    if (touches.size() <= 1) Readouts::ShowBattlePreview(pointed);
}

// Ends the hold as well, so that a finger which slides off and comes back doesn't complete the old
// half second.
void LeaveUnit(UnitGO& left) {
    left.heldByTouch.Reset();
    ClearCommanderTiles();
    Readouts::CloseHoverUnit();
    Readouts::HideBattlePreview();
}
