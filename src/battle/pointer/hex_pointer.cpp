// What the pointer does on a hex: readouts, moves, deployments, waypoints.
#include "battle/moves/deployment.h"
#include "battle/moves/path_search.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/pointer/map_pointer.h"
#include "battle/selection.h"
#include "board/board.h"
#include "board/floating_texts.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/tile.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/touch_times.h"
#include "i18n/key_label.h"
#include "i18n/localization_manager.h"
#include "ports/hex_transfers.h"
#include "ports/map_looks.h"
#include "ports/readouts.h"
#include "units/unit.h"

void EnterHex(TileGO& hex) {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (settings.ShowInfoTile) Readouts::ShowTile(hex);
    const Session& session = Session::now();
    UnitGO* selected = session.selectedUnitGO;
    if (!settings.ShowUnitMovePath || !selected || selected->isMoving || !session.currPlayer ||
        session.currPlayer->IsComputer || Pointer::IsOverInterface()) {
        return;
    }
    Board::instance->overlays.path.clear();
    if (!IsInReach(*selected, &hex)) return;
    GetPathToTile(*selected, *hex.tile, false);
    ShowMovementPath(*selected);
}

namespace {

// The hex joins or leaves those of the selected unit.
void ManageWaypoints(const TileGO& hex) {
    const UnitGO* selected = Session::now().selectedUnitGO;
    if (!selected) return;
    auto& waypoints = selected->unit->Waypoints;
    if (!waypoints) waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    const std::vector<int32_t> here{hex.tile->PosX, hex.tile->PosY};
    const auto found = std::find(waypoints->begin(), waypoints->end(), here);
    found == waypoints->end() ? waypoints->push_back(here) : void(waypoints->erase(found));
    auto& shown = Board::instance->overlays.withWaypoints;  // beside those of others, while the key is held
    if (std::ranges::count(shown, selected) == 0) shown.push_back(Session::now().selectedUnitGO);
}

bool IsOutOfReach(const UnitGO& unitGO, const TileGO& hex) {
    return !IsInReach(unitGO, &hex) && &hex != unitGO.tileGO && !unitGO.isMoving && unitGO.unit->MaxMP > 0;
}

// The land of nations with which one is at peace is closed, however near it is.
bool TellOfPeace(const UnitGO& unitGO, const TileGO& hex) {
    const Player* const owner = unitGO.unit->OwnerPlayer;
    const Player* const host = hex.tile->terrainOwner;
    if (!IsOutOfReach(unitGO, hex) || !owner || !host || owner->IsAlliedWith(host) ||
        owner->IsAtWarWith(host))
        return false;
    ShowWord(LocalizationManager::Translate("txt-no war income penalty") + ' ' +
                 LocalizationManager::GetLocalizedCountry(host->Country),
             hex.position());
    return true;
}

// Whoever sends a unit further than it can go this turn learns how that is done.
void TellOfWaypoints(const UnitGO& unitGO, const TileGO& hex) {
    const QString key = KeyLabel(PlayerSettings::Instance().Waypoints);
    if (!IsOutOfReach(unitGO, hex) || hex.groundUnitGO || hex.airUnitGO || key.isEmpty()) return;
    ShowWord(LocalizationManager::Translate("info-waypoints").replace("{0}", key), hex.position());
}

void Deploy(TileGO& hex) {
    const auto unit = Session::now().unitToDeploy.lock();
    if (!unit) return;
    const DeploymentZone zone = FindDeploymentZone(*unit);
    const bool isThere = SpawnUnit(hex, unit, zone, {.playSound = true, .selectNextUnitToDeploy = true});
    if (!isThere && unit->TileBuilding && zone.hexes.contains(&hex))
        ShowWord(LocalizationManager::Translate("refusal.not here"), hex.position());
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
    const Session& session = Session::now();
    const bool setsWaypoints = Input::IsHeld(settings.Waypoints);
    if (setsWaypoints) {
        if (Input::WasPressed(settings.MoveUnit) && FindUnitToCommand()) ManageWaypoints(hex);
        return;
    }
    if (!Input::WasReleased(settings.MoveUnit) || !MapPointer::IsClickAccepted() ||
        Pointer::IsOverInterface())
        return;
    // The click that ordered an attack orders no move.
    const bool isMove = !session.stopwatchAttackMovement.isRunning() ||
                        session.stopwatchAttackMovement.ElapsedMilliseconds() > 300;
    UnitGO* const unitGO = FindUnitToCommand();
    const Handle<UnitGO> walker = unitGO;
    const bool isOrder = isMove && unitGO && !InputLock::isUIOpen();
    if (isOrder && !MoveUnitToTile(*unitGO, hex) && walker && !TellOfPeace(*walker, hex))
        TellOfWaypoints(*walker, hex);
    Deploy(hex);
}

void ReleaseOnHex(TileGO& hex) {
    if (Input::Touches().size() != 1 || Pointer::IsOverInterface()) return;
    if (HexTransfers::IsPicking()) {
        HexTransfers::Pick(hex);
        return;
    }
    const bool isTap = TouchTimes::oneFingerOnScreen.ElapsedMilliseconds() <= 149 &&
                       (!TouchTimes::sinceTwoFingers.isRunning() ||
                        TouchTimes::sinceTwoFingers.ElapsedMilliseconds() > 1000);
    if (!isTap || MapLooks::IsErasingOrDrawing()) return;
    const Session& session = Session::now();
    if (Input::IsHeld(KeyCode::LeftControl) && FindUnitToCommand()) {
        ManageWaypoints(hex);
        return;
    }
    Deploy(hex);
    const auto& targets = session.listOfTargetedUnit;
    const bool isTarget = std::find(targets.begin(), targets.end(), &hex) != targets.end();
    const bool hasJustAttacked =
        session.lastAttackStopwatch.isRunning() && session.lastAttackStopwatch.ElapsedMilliseconds() <= 50;
    UnitGO* const unitGO = FindUnitToCommand();
    if (!unitGO || InputLock::isUIOpen() || isTarget || hasJustAttacked) return;
    const Handle<UnitGO> walker = unitGO;
    if (!MoveUnitToTile(*unitGO, hex) && walker) TellOfPeace(*walker, hex);
}
