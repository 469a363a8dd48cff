/*
 * Switches a unit between its usual way of travelling and a train, ship or plane, and keeps its
 * counter, the hex, sight and peers in step. The same call boards and leaves, depending on the
 * unit's state before it. Paratroopers also change layers, so they leave their hex in the old
 * state and are assigned to it again in the new one. Shots, mines and captures can end a unit in
 * the middle of a drop, which is why HasDied is asked after each of them.
 */
#include "battle/moves/transport.h"

#include "battle/combat/ambush.h"
#include "battle/combat/targets.h"
#include "battle/experience.h"
#include "battle/moves/arrival.h"
#include "battle/moves/capture.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/pacing.h"
#include "battle/places_around.h"
#include "battle/selection_overlays.h"
#include "battle/sight/vision.h"
#include "battle/turn/deed.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "board/facing.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/scope.h"
#include "calls/shared_dice.h"
#include "calls/tell.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/units/unit_owner.h"
#include "core/world/tile.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

#include <optional>

namespace {

void TellPeers(const Unit& unit, const char* what) {
    Peers::Tell(Calls::EmbarkDisembark{unit.ID, unit.OwnerName, what});
}

void TellPeersOfMovementSound(const TileGO& hex, const char* sound) {
    Peers::Tell(Calls::PlaySound{hex.tile->PosX, hex.tile->PosY, sound, "Movement"});
}

bool HasDied(const Handle<UnitGO>& unitGO) {
    return !unitGO || unitGO->unit->IsDead;
}

}  // namespace

void EmbarkDisembarkTrain(UnitGO& unitGO) {
    const Player* const owner = unitGO.unit->OwnerPlayer;
    std::optional<Deed> deed;
    if (owner && owner->IsAtWarWith(unitGO.tileGO->tile->ownerPlayer)) deed.emplace();  // it takes the town
    unitGO.canUndo = false;
    unitGO.unit->EmbarkDisembarkTrain();
    RemoveFogOfWarAroundUnit(unitGO);
    ShowPotentialPaths(unitGO);
    unitGO.SetSprite();
    TellPeers(*unitGO.unit, "Train");
    // The peers hear of the new state before this scope opens, so it covers the capture alone.
    const Peers::Scope scope(Peers::Doing::EachByItself);  // peers capture the town too
    TryCaptureTile(unitGO, *unitGO.tileGO->tile);
}

void EmbarkDisembarkBoat(UnitGO& unitGO) {
    Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    const bool isInPort = tile.enumType == TileTypes::HARBOUR;
    unitGO.canUndo = false;
    // The tests of IsOnBoat below see the state after this change: true means that the troops have
    // just boarded, false that they have landed.
    unit.EmbarkDisembarkBoat();
    // Only people's troops have waypoints to which they sail on.
    if (isInPort && unit.IsOnBoat && unit.OwnerPlayer && IsPersons(*unit.OwnerPlayer)) NotePort(unit, tile);
    unitGO.SetSprite();
    RemoveFogOfWarAroundUnit(unitGO);
    if (isInPort) ShowPotentialPaths(unitGO);
    TellPeers(*unitGO.unit, "Ship");
    if (!unitGO.unit->IsOnBoat) Tutorial::PerformAction(TutorialActions::PERFORM_LANDING);
}

void EmbarkDisembarkPlane(UnitGO& unitGO) {
    TileGO& hex = *unitGO.tileGO;
    if (!unitGO.unit->IsParatrooper || hex.tile->enumType != TileTypes::AIRPORT) return;
    unitGO.canUndo = false;
    // A drop can destroy the counter; the handle shows this without touching the lost object.
    const Handle<UnitGO> trooper = &unitGO;
    if (unitGO.unit->IsDropable) {
        DropParatrooper(unitGO);
    } else {
        LoadParatrooper(unitGO);
    }
    if (HasDied(trooper)) return;
    RemoveFogOfWarAroundUnit(unitGO);
    ShowPotentialPaths(unitGO);
    unitGO.UpdateCounter();
}

bool HasRoomToChange(const UnitGO& unitGO) {
    const TileGO& hex = *unitGO.tileGO;
    // Before boarding, IsDropable is false and the air slot must be empty; before a drop it is
    // true and the ground slot counts.
    if (!unitGO.unit->IsDropable) return !hex.airUnitGO;
    const UnitGO* below = hex.groundUnitGO;  // only an enemy's mine may lie there
    return !below || (below->unit->IsMine && AreOwnersAtWar(*unitGO.unit, *below->unit));
}

void LoadParatrooper(UnitGO& unitGO) {
    if (unitGO.unit->IsDropable || !HasRoomToChange(unitGO)) return;
    // The unit must leave while it still counts as a ground unit and be assigned after the change,
    // or the wrong slot would be emptied or filled.
    LeaveHex(unitGO);
    unitGO.unit->EmbarkDisembarkPlane();  // off its train first, if it came by one
    AssignUnitToTile(unitGO, *unitGO.tileGO);
    unitGO.SetSprite();
    TellPeers(*unitGO.unit, "LoadPara");
}

namespace {

void Land(UnitGO& unitGO) {
    TileGO& hex = *unitGO.tileGO;
    AssignUnitToTile(unitGO, hex);
    unitGO.SetSprite();
    TryCaptureTile(unitGO, *hex.tile);
    CounterView::now().showAirUnit = false;
    RemoveFogOfWarAroundUnit(unitGO);
    ShowPotentialTargets(unitGO);
    unitGO.UpdateCounter();
    RotateUnit(unitGO, hex, hex);
}

}  // namespace

void DropParatrooper(UnitGO& unitGO) {
    if (!unitGO.unit->IsDropable || !HasRoomToChange(unitGO)) return;
    const Deed deed;  // the unit may land in a town, and take it
    const std::shared_ptr<Unit> unit = unitGO.unit;
    const Handle<UnitGO> trooper = &unitGO;
    TileGO& hex = *unitGO.tileGO;
    // The shots fall while the unit is still in the air. If they kill it, it doesn't land and no
    // DropPara is sent.
    CheckAAattackDroppedParatroopers(unitGO);
    if (HasDied(trooper)) return;
    Pacing::Queue(Pacing::TimeToWatch(unit->OwnerPlayer, {&hex}, 0.7f, 0.3f));
    LandParatrooper(unitGO);
    if (HasDied(trooper)) return;
    TellPeers(*unit, "DropPara");
    TellPeersOfMovementSound(hex, "Drop paras");
    Peers::TellOfNewLook(*unit);  // a mine may have hurt it
}

void LandParatrooper(UnitGO& unitGO) {
    const std::shared_ptr<Unit> unit = unitGO.unit;
    const Handle<UnitGO> trooper = &unitGO;
    const TileGO& hex = *unitGO.tileGO;
    // These dice live until the function ends, so they span the mine, the capture and the events
    // that follow it.
    const SharedDice dice{unit->ID};
    LeaveHex(unitGO);
    unit->EmbarkDisembarkPlane();
    CheckLandmineDrop(unitGO);
    if (HasDied(trooper)) return;
    const Peers::Scope scope(Peers::Doing::EachByItself);
    Land(unitGO);
    if (HasDied(trooper)) return;  // by an event of the place that it took
    // Leaving the planes at an airport is no jump: it gives no experience and doesn't set HasMoved
    // here. Elsewhere the unit gains 2 and has made its move.
    if (hex.tile->enumType != TileTypes::AIRPORT) {
        unit->HasMoved = true;
        GainExperience(*unit, 2);
        if (!hex.isInFogOfWar()) Sounds::PlayMovementSound("Drop paras");
    }
    unitGO.listOfpotentialTiles.clear();
}

bool HasAvailableRailroadNearby(const UnitGO& unitGO) {
    const auto isTown = [](const Tile& tile) {
        return tile.enumType == TileTypes::CITY || tile.enumType == TileTypes::HARBOUR ||
               tile.enumType == TileTypes::AIRPORT || tile.enumType == TileTypes::FACTORY ||
               tile.enumType == TileTypes::REFINERY;
    };
    const auto isStation = [&](const Tile& tile) {
        return isTown(tile) && tile.IsVictoryPoint && tile.ownerPlayer &&
               IsThereACertainTileAround(tile, Places::Railroad);
    };
    const Tile& tile = *unitGO.tileGO->tile;
    // The unit's hex must have rails or be a town, and it or a neighbour must be a station. A
    // field with rails beside an owned victory-point town that has a railroad around it passes;
    // the same field without rails fails.
    if (!tile.Railroad && !isTown(tile)) return false;
    return isStation(tile) || std::any_of(tile.neighbours.begin(), tile.neighbours.end(),
                                          [&](const Tile* neighbour) { return isStation(*neighbour); });
}
