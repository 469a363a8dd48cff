// What the pointer does on a hex: it shows what is there, sets waypoints, and clicks.
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "battle/pointer/click.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "board/board.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "host/input.h"
#include "host/touch_times.h"
#include "ports/hex_transfers.h"
#include "ports/map_looks.h"
#include "ports/readouts.h"

void EnterHex(TileGO& hex) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (settings.ShowInfoTile) Readouts::ShowTile(hex);
    const Turn& turn = Turn::now();
    UnitGO* selected = Selection::now().selectedUnitGO;
    if (!settings.ShowUnitMovePath || !selected || selected->isMoving || !turn.currPlayer ||
        turn.currPlayer->IsComputer || Pointer::IsOverInterface()) {
        return;
    }
    Board::instance->overlays.path.clear();
    const TileGO& place = FindPlaceFor(*selected->unit, hex);
    if (!IsInReach(*selected, &place)) return;
    GetPathToTile(*selected, *place.tile, false);
    ShowMovementPath(*selected);
}

namespace {

// As FindPlaceFor, but a ship's waypoint in a port town, set before the town was taken, stays where it is: a
// click there must find it.
const TileGO& FindWaypointFor(const Unit& unit, TileGO& hex) {
    const std::vector<int32_t> town{hex.tile->PosX, hex.tile->PosY};
    const bool isWaypoint = unit.Waypoints && std::ranges::count(*unit.Waypoints, town) > 0;
    return isWaypoint ? hex : FindPlaceFor(unit, hex);
}

// Makes the hex a waypoint of the selected unit, or takes it off.
void ManageWaypoints(TileGO& clicked) {
    const Handle<UnitGO> selected = Selection::now().selectedUnitGO;
    if (!selected) return;
    // A supply depot goes nowhere, but may have waypoints from an earlier version.
    if (selected->unit->MaxMP == 0) return selected->unit->ForgetWaypoints();
    const TileGO& hex = FindWaypointFor(*selected->unit, clicked);
    if (AddOrRemoveWaypoint(*selected, *hex.tile)) {
        // After an earlier stop the way may open: there troops at sea go ashore, and planes refuel.
        const Unit& unit = *selected->unit;
        const size_t stops = unit.Waypoints->size() - 1;
        const Tile* const last = stops > 0 ? FindWaypoint(unit, stops - 1) : nullptr;
        if (!last || (!unit.IsOnBoat && unit.Type != UnitTypes::Plane)) TellOfClosedWay(*selected, hex, last);
    }
    auto& shown = Board::instance->overlays.withWaypoints;  // of several units, while the key is held
    if (std::ranges::count(shown, selected) == 0) shown.push_back(selected);
    selected->UpdateCounter();
}

// A tap on a counter is shorter than one on bare land, which may follow a pinch.
bool IsTap(const Click& tap) {
    const int longest = tap.unit ? 125 : 149, rest = tap.unit ? 500 : 1000;
    const Touch& finger = Input::Touches().front();
    const Stopwatch& sincePinch = TouchTimes::sinceTwoFingers;
    return finger.isTap && finger.HeldMilliseconds() <= longest &&
           (!sincePinch.isRunning() || sincePinch.ElapsedMilliseconds() > rest);
}

}  // namespace

void PointAtHex(TileGO& hex) {
    if (!Input::Touches().empty()) return;
    if (HexTransfers::IsPicking()) {
        if (Input::WasPressed(KeyCode::Mouse0) && !Pointer::IsOverInterface()) HexTransfers::Pick(hex);
        return;
    }
    if (MapLooks::IsErasingOrDrawing()) return;
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool setsWaypoints = Input::IsHeld(settings.Waypoints) && FindUnitToCommand();
    // Waypoints may be set with Ctrl held down: together with it a letter key for orders counts as a command.
    const bool isOrder = Input::WasPressed(settings.MoveUnit) || Input::WasCommanded(settings.MoveUnit);
    if (setsWaypoints && isOrder && !Pointer::IsOverInterface()) {
        ManageWaypoints(hex);
        MapPointer::hasSetWaypoint = true;
    }
    // The key for waypoints may be let go before the button.
    const bool isSpent =
        Input::WasReleased(settings.MoveUnit) && std::exchange(MapPointer::hasSetWaypoint, false);
    if (setsWaypoints || isSpent) return;
    Click click{hex, hex.FindShownUnit()};
    click.attacks = Input::WasReleased(settings.AttackUnit);
    click.selects = Input::WasReleased(KeyCode::Mouse0);
    click.moves = Input::WasReleased(settings.MoveUnit);
    if (!click.attacks && !click.selects && !click.moves) return;
    if (MapPointer::IsClickAccepted() && !Pointer::IsOverInterface()) Obey(click);
}

void ReleaseOnHex(TileGO& hex) {
    if (Input::Touches().size() != 1 || Pointer::IsOverInterface()) return;
    if (HexTransfers::IsPicking()) {
        HexTransfers::Pick(hex);
        return;
    }
    const Click tap{hex, hex.FindShownUnit()};
    if (!IsTap(tap) || MapLooks::IsErasingOrDrawing()) return;
    if (Input::IsHeld(KeyCode::LeftControl) && FindUnitToCommand()) {
        ManageWaypoints(hex);
    } else {
        Obey(tap);
    }
}
