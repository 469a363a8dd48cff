// What the pointer does on a counter: it tells of the unit, selects it, attacks it, swaps with it.
#include "battle/combat/attack.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/moves/swap.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "board/board.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/touch_times.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/map_looks.h"
#include "ports/readouts.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"

namespace {

bool IsTarget(const TileGO* hex) {
    const auto& targets = Session::now().listOfTargetedUnit;
    return std::find(targets.begin(), targets.end(), hex) != targets.end();
}

bool IsOurs(const Unit& unit) {
    const Player* current = Session::now().currPlayer;
    return current && unit.OwnerName == current->Name;
}
bool IsFriendly(const Unit& unit) {
    const Player* current = Session::now().currPlayer;
    return current && current->IsAlliedWith(unit.OwnerPlayer);
}

// A plane over a unit tells of that, unless it is a mine that nobody should know of.
UnitGO& Described(UnitGO& pointed) {
    UnitGO* ground = pointed.tileGO->groundUnitGO;
    if (Session::now().selectedUnitGO != &pointed || pointed.unit->Type != UnitTypes::Plane || !ground)
        return pointed;
    const bool isSecret =
        ground->unit->IsMine &&
        !(pointed.unit->OwnerPlayer && pointed.unit->OwnerPlayer->IsAlliedWith(ground->unit->OwnerPlayer));
    return isSecret ? pointed : *ground;
}

// Without an enemy a bomber still hits the town or bridge.
void AttackWith(UnitGO& attacker, UnitGO* target, TileGO& hex) {
    const Handle<UnitGO> lives = &attacker;
    if (target && !AskAttack(attacker, *target).isGiven()) AttackUnit(attacker, target);
    if (lives) AttackTile(attacker, hex);
}

// A supply ship fills up the unit on that hex.
void ResupplyOn(const TileGO& hex, UnitGO* except) {
    UnitGO* const supplier = Session::now().selectedUnitGO;
    if (supplier && supplier->unit->IsSupplyShip && hex.groundUnitGO && supplier != except) {
        ResupplyAlly(*supplier, *hex.groundUnitGO);
    }
}

// Plane and gun on one hex: the click on either means the other.
bool AttackOnOwnHex(UnitGO& pointed) {
    UnitGO* const selected = Session::now().selectedUnitGO;
    if (!selected || !IsTarget(pointed.tileGO)) return false;
    const bool isPlane = selected->unit->Type == UnitTypes::Plane;
    if (!isPlane && selected->unit->FilterType != UnitFilters::AA) return false;
    AttackWith(*selected, isPlane ? selected->tileGO->groundUnitGO : selected->tileGO->airUnitGO,
               *pointed.tileGO);
    return true;
}

bool AttackPointed(UnitGO& pointed) {
    UnitGO* const selected = Session::now().selectedUnitGO;
    if (!selected || !IsTarget(pointed.tileGO)) return false;
    Session::now().stopwatchAttackMovement.Restart();
    AttackWith(*selected, &pointed, *pointed.tileGO);
    return true;
}

void SelectInsteadOf(UnitGO& selected, UnitGO& pointed) {
    selected.canUndo = false;
    SelectUnit(pointed, true);
}

// Another unit is selected: the click may be meant for that one.
void ChooseBetween(UnitGO& selected, UnitGO& pointed) {
    if (selected.unit->Type == pointed.unit->Type || selected.unit->CurrMP == 0)
        SelectInsteadOf(selected, pointed);
    UnitGO* const now = Session::now().selectedUnitGO;
    if (now && now != &pointed && !IsInReach(*now, pointed.tileGO)) SelectInsteadOf(*now, pointed);
}

// A unit of the reserve that could not enter here anyway waits no longer: the click is for the one on the
// map.
void LetGoOfReserve(const UnitGO& pointed) {
    const auto waiting = Session::now().unitToDeploy.lock();
    if (!waiting || pointed.HasEnded()) return;
    const bool isPlane = waiting->Type == UnitTypes::Plane;
    if (isPlane == (pointed.unit->Type == UnitTypes::Plane)) UnselectUnit();
}

void ClickOwnUnit(UnitGO& pointed) {
    LetGoOfReserve(pointed);
    UnitGO* const selected = Session::now().selectedUnitGO;
    if (selected == &pointed) {
        IsTarget(pointed.tileGO) ? SelectUnit(pointed, true) : UnselectUnit();
        return;
    }
    if (!selected) {
        SelectUnit(pointed, true);
        return;
    }
    if (Input::IsHeld(KeyCode::LeftShift) && CanSwapUnits(pointed, selected)) {
        SwapUnits(pointed, *selected);
        return;
    }
    if (selected->unit->IsSupplyShip && pointed.tileGO->groundUnitGO &&
        selected != pointed.tileGO->groundUnitGO) {
        ResupplyOn(*pointed.tileGO, pointed.tileGO->groundUnitGO);
        const auto& around = selected->tileGO->tile->neighbours;
        const bool isBeside = std::find(around.begin(), around.end(), pointed.tileGO->tile) != around.end();
        if (!selected->unit->HasAttacked && selected->unit->ActionPoints > 0 && isBeside) return;
    }
    ChooseBetween(*selected, pointed);
}

void ClickUnit(UnitGO& pointed) {
    if (IsOurs(*pointed.unit)) {
        ClickOwnUnit(pointed);
        return;
    }
    UnitGO* const selected = Session::now().selectedUnitGO;
    if (selected && selected != &pointed && Input::IsHeld(KeyCode::LeftShift) &&
        CanSwapUnits(pointed, selected)) {
        SwapUnits(pointed, *selected);
    }
}

// True when the click is spent.
bool PressAttackKey(UnitGO& pointed) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (!Input::WasReleased(settings.AttackUnit) || Input::IsHeld(settings.Waypoints) ||
        !MapPointer::IsClickAccepted()) {
        return false;
    }
    if (!IsFriendly(*pointed.unit)) return AttackPointed(pointed);
    if (!IsOurs(*pointed.unit)) ResupplyOn(*pointed.tileGO, &pointed);  // its own units: ClickOwnUnit
    return AttackOnOwnHex(pointed);
}

void OfferSwap(UnitGO& pointed) {
    UnitGO* const selected = Session::now().selectedUnitGO;
    if (!selected || !CanSwapUnits(pointed, selected)) return;
    Dialogs::ShowConfirmationWindow(LocalizationManager::Translate("info-swapping confirmation"),
                                    [unit = Handle<UnitGO>(&pointed)] {
                                        if (unit) ConfirmationSwap(*unit);
                                    });
}

void FollowFinger(UnitGO& pointed, bool mayOrder) {
    const auto& touches = Input::Touches();
    if (touches.size() != 1) return;
    Stopwatch& held = pointed.heldByTouch;
    if (touches.front().phase == Touch::Phase::Began) held.Restart();
    if (!mayOrder || !held.isRunning() || held.ElapsedMilliseconds() < 500) return;
    held.Reset();
    OfferSwap(pointed);
}

}  // namespace

void PointAtUnit(UnitGO& pointed) {
    const Session& session = Session::now();
    if (InputLock::isUIOpen() || !pointed.tileGO || pointed.tileGO->isInFogOfWar() || !session.currPlayer)
        return;
    UnitGO& described = Described(pointed);
    if (Pointer::IsOverInterface()) {
        Clock::TimeScale() == 0 ? Readouts::HoverUnit(described) : Readouts::CloseHoverUnit();
        if (Clock::TimeScale() == 0) ShowRangedRadius(pointed);
        Readouts::HideBattlePreview();
        return;
    }
    ShowRangedRadius(pointed);
    const bool isDrawing = MapLooks::IsErasingOrDrawing();
    const bool mayOrder = !session.currPlayer->IsComputer && !isDrawing;
    FollowFinger(pointed, mayOrder);
    // With a unit selected the key is for that one; with a pen in hand it undoes a line.
    if (mayOrder && !session.selectedUnitGO && IsOurs(*pointed.unit) &&
        Input::WasPressed(PlayerSettings::Instance().PutUnitToSleep)) {
        CycleSleep(pointed);
    }
    Readouts::HoverUnit(described);

    const auto& touches = Input::Touches();
    const Handle<UnitGO> lives = &pointed;
    if (touches.empty() && mayOrder) {
        if (PressAttackKey(pointed)) return;
        if (lives && Input::WasReleased(KeyCode::Mouse0) && MapPointer::IsClickAccepted()) ClickUnit(pointed);
    }
    if (!lives) return;
    if (touches.empty() && !isDrawing && Input::WasPressed(PlayerSettings::Instance().ShowUnitHistory)) {
        Readouts::OpenUnitStats(pointed);
    }
    if (touches.size() <= 1) Readouts::ShowBattlePreview(pointed);
}

void ReleaseOnUnit(UnitGO& pointed) {
    const Session& session = Session::now();
    if (!session.currPlayer || session.currPlayer->IsComputer || InputLock::isUIOpen() ||
        pointed.tileGO->isInFogOfWar() || Input::Touches().size() != 1 || MapLooks::IsErasingOrDrawing() ||
        (TouchTimes::sinceTwoFingers.isRunning() &&
         TouchTimes::sinceTwoFingers.ElapsedMilliseconds() <= 500) ||
        TouchTimes::oneFingerOnScreen.ElapsedMilliseconds() > 125 || Pointer::IsOverInterface()) {
        return;
    }
    UnitGO* const selected = session.selectedUnitGO;
    if (selected == &pointed && !IsTarget(pointed.tileGO)) {
        UnselectUnit();
    } else if (!IsFriendly(*pointed.unit)) {
        AttackPointed(pointed);
    } else {
        ResupplyOn(*pointed.tileGO, &pointed);
        if (!IsOurs(*pointed.unit) || AttackOnOwnHex(pointed)) return;
        LetGoOfReserve(pointed);
        if (selected && selected != &pointed) {
            if (selected->unit->Type == pointed.unit->Type || selected->unit->CurrMP == 0)
                SelectInsteadOf(*selected, pointed);
            UnitGO* const now = session.selectedUnitGO;
            if (now && IsInReach(*now, pointed.tileGO)) return;
            if (now) now->canUndo = false;
        }
        SelectUnit(pointed, true);
    }
}

void LeaveUnit(UnitGO&) {
    ClearCommanderTiles();
    Readouts::CloseHoverUnit();
    Readouts::HideBattlePreview();
}
