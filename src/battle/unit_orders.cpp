/*
 * Answers whether a unit can be given an order and carries it out. A question returns a Refusal,
 * and the order itself asks it again and does nothing if one is given, so callers need not have
 * asked. An order changes the unit first, then its hex and counter. Undoing, disbanding, bridges
 * and sleep also tell the peers from here, while boarding is left to the functions for each kind
 * of transport. The sleep orders have no question, since they are always possible.
 */
#include "battle/unit_orders.h"

#include "battle/army.h"
#include "battle/combat/targets.h"
#include "battle/moves/transport.h"
#include "battle/nation/holdings.h"
#include "battle/places_around.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/boxed.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/tile.h"
#include "ports/peers.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

namespace {

// An empty refusal means yes: its isGiven() is false.
constexpr Refusal kAllowed;
constexpr Refusal kNoActions{"refusal.no actions"};
constexpr Refusal kNotHere{"refusal.not here"};
constexpr Refusal kDestroyed{"refusal.destroyed"};
constexpr Refusal kBadWeather{"refusal.bad weather"};
constexpr Refusal kNoUndo{"refusal.no undo"};
constexpr Refusal kPlaceTaken{"refusal.place taken"};
constexpr Refusal kNoStation{"refusal.no station"};

}  // namespace

bool HasTransportAround(const UnitGO& unitGO) {
    // Combat planes never board anything, even on an airport.
    const Symbol& family = unitGO.unit->FilterType;
    if (family == UnitFilters::Fighter || family == UnitFilters::CAS || family == UnitFilters::Bomber)
        return false;
    const TileTypes place = unitGO.tileGO->tile->enumType;
    return unitGO.unit->IsTrain || place == TileTypes::HARBOUR || place == TileTypes::AIRPORT ||
           HasAvailableRailroadNearby(unitGO);
}

Refusal AskEmbarkDisembark(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    const TileTypes place = tile.enumType;
    // Only paratroopers use an airport to change between plane and ground.
    const bool isAtAirport = unit.IsParatrooper && place == TileTypes::AIRPORT;
    bool isPossible = false;
    if (unit.Type == UnitTypes::Plane) {
        isPossible = isAtAirport && !unit.CanBeRefueledOnCarrier && !unit.IsCatapultPlane;
    } else if (unit.Type == UnitTypes::Boat) {
        // This is an army carried by ship, which can land in a harbour. A real ship has nothing to
        // leave.
        isPossible = unit.IsOnBoat && place == TileTypes::HARBOUR;
    } else {
        const bool isAtStop = isAtAirport || place == TileTypes::HARBOUR || place == TileTypes::CITY ||
                              HasAvailableRailroadNearby(unitGO);
        isPossible = unit.MaxMP != 0 && !unit.IsArmouredTrain && unit.FilterType != UnitFilters::Building;
        // A unit that could ride but is at no stop hears that a station is missing, not merely
        // that it cannot be done here.
        if (isPossible && !isAtStop) return kNoStation;
    }
    if (!isPossible || unitGO.isMoving) return kNotHere;
    // A place whose production is still down counts as destroyed and serves nobody.
    if (tile.NumberOfTurnsAtLowProd > 0) return kDestroyed;
    // Paratroopers move between the ground slot and the air slot of the hex, so the other slot
    // must have room.
    return isAtAirport && !HasRoomToChange(unitGO) ? kPlaceTaken : kAllowed;
}

Transport TransportFor(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const TileTypes place = unitGO.tileGO->tile->enumType;
    if (unit.IsParatrooper && place == TileTypes::AIRPORT) return Transport::Plane;
    // A unit already aboard a ship or train does not take a ship, so in a harbour it falls through
    // to Train. EmbarkDisembark deals with that case.
    const bool takesShip =
        unit.Type != UnitTypes::Plane && place == TileTypes::HARBOUR && !unit.IsTrain && !unit.IsOnBoat;
    return takesShip ? Transport::Ship : Transport::Train;
}

void EmbarkDisembark(UnitGO& unitGO) {
    if (AskEmbarkDisembark(unitGO).isGiven()) return;
    const Unit& unit = *unitGO.unit;
    // Boarding may destroy the counter. The handle then turns empty, which is checked before each
    // further use.
    const Handle<UnitGO> lives = &unitGO;
    const Transport transport = TransportFor(unitGO);
    if (transport == Transport::Plane) {
        EmbarkDisembarkPlane(unitGO);
    } else if (transport == Transport::Ship) {
        EmbarkDisembarkBoat(unitGO);
    } else {
        // A unit that comes by sea leaves its ship first, and the step for trains follows in the
        // same order.
        if (unit.IsOnBoat && unitGO.tileGO->tile->enumType == TileTypes::HARBOUR) EmbarkDisembarkBoat(unitGO);
        if (lives) EmbarkDisembarkTrain(unitGO);
    }
    if (!lives || unit.IsDead) return;
    SelectUnit(unitGO, false);
    // The tutorial is told by what the unit has become. One that ends up on foot reports nothing.
    if (unit.IsTrain) return Tutorial::PerformAction(TutorialActions::EMBARK_IN_TRAIN);
    if (unit.Type == UnitTypes::Plane) Tutorial::PerformAction(TutorialActions::EMBARK_IN_PLANE);
    if (unit.Type == UnitTypes::Boat) Tutorial::PerformAction(TutorialActions::EMBARK_IN_BOAT);
}

// Looks at the unit alone, whatever hex it is on and whatever state the bridge is in. AskBridge
// checks those.
bool KnowsBridges(const UnitGO& unitGO) {
    return unitGO.unit->IsEngineers || unitGO.unit->IsPartisans || unitGO.unit->IsParatrooper;
}

Refusal AskBridge(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    // Partisans, and paratroopers who have left their plane, can only destroy, so they need an
    // intact bridge. Engineers can do both.
    const bool blows =
        !tile.IsBridgeDestroyed && (unit.IsPartisans || (unit.IsParatrooper && !unit.IsDropable));
    if (!tile.Bridge || !(unit.IsEngineers || blows) || unitGO.isMoving) return kNotHere;
    return unit.ActionPoints > 0 ? kAllowed : kNoActions;
}

void BlowUpRepairBridge(UnitGO& unitGO) {
    if (AskBridge(unitGO).isGiven()) return;
    Tile& tile = *unitGO.tileGO->tile;
    unitGO.unit->AddRemoveActionPoints(-1);
    unitGO.UpdateCounter();
    // The explosion or the repair must not give away a hex that is hidden in the fog.
    const bool isHeard = !unitGO.tileGO->isInFogOfWar();
    QString name = tile.Name.text();
    tile.IsBridgeDestroyed = !tile.IsBridgeDestroyed;
    if (tile.IsBridgeDestroyed) {
        if (isHeard) Sounds::PlayAttackSound("Explosion1");
        // The state of the bridge is also written into the name of the hex: "Old Bridge" becomes
        // "Old Bridge destroyed", and the repair takes the word out again.
        name += " destroyed";
    } else {
        if (isHeard) Sounds::PlayUISound("Deploy building");
        name.remove(" destroyed");
        tile.NumberOfTurnsAtLowProd = 0;
        Tutorial::PerformAction(TutorialActions::REPAIR_BRIDGE);
    }
    tile.Name = name;
    unitGO.tileGO->SetSprite();
    // Undoing the move would hand back an action point while the bridge stayed changed.
    unitGO.canUndo = false;
    // Sent after name, state and production are set, since the peers get the hex as a whole.
    Peers::Tell(Calls::SyncTile{tile.GetCoord(), Calls::Lend(tile)});
    ClearTargetedUnits();
}

Refusal AskDrop(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const Tile& tile = *unitGO.tileGO->tile;
    // Weather is asked first, so it is the reason given even where a drop would be impossible
    // anyway.
    if (Turn::now().isBadWeather) return kBadWeather;
    const bool isLand = tile.enumType != TileTypes::SEA && tile.enumType != TileTypes::RIVER;
    if (!unit.IsDropable || !isLand || unitGO.isMoving) return kNotHere;
    return HasRoomToChange(unitGO) ? kAllowed : kPlaceTaken;
}

Refusal AskUndo(const UnitGO& unitGO) {
    const TileGO* before = unitGO.beforeMove.tile;
    const bool isPlane = unitGO.unit->Type == UnitTypes::Plane;
    // The slot that the unit left may have been taken since. A plane needs the air slot, other
    // units the ground slot.
    const bool isFree = before && !(isPlane ? before->airUnitGO : before->groundUnitGO);
    return unitGO.canUndo && isFree && !unitGO.isMoving ? kAllowed : kNoUndo;
}

void UndoMove(UnitGO& unitGO) {
    if (AskUndo(unitGO).isGiven()) return;
    Unit& unit = *unitGO.unit;
    const UnitGO::BeforeMove& before = unitGO.beforeMove;
    unit.CurrMP = before.MP;
    unit.CurrHP = before.HP;
    unit.HasMoved = false;
    unit.CurrAutonomy = before.autonomy;
    // Gives back the action point that the move had cost. The other figures return to what was
    // noted before the move.
    unit.AddRemoveActionPoints(1);
    unit.HasAttacked = before.hasAttacked;
    unit.NumberOfTimesTheUnitMoved = before.howManyTimesUnitMoved;
    unit.NumberOfTilesMovedDuringCurrentTurn = before.howManyTilesTheUnitMoved;
    unit.EntrenchmentLevel = before.entrenchmentLevel;
    unit.Waypoints = before.waypoints;
    unit.HasSetOut = before.hasSetOut;
    unit.TakesWaypoint = before.takesWaypoint;
    unit.PortLeft = before.portLeft;

    TileGO& home = *before.tile;
    // The peers see the undoing as a move straight from the present hex to the old one. The way
    // must be built before the unit leaves, while tileGO still names the present hex.
    const std::vector<Tile::Coordinates> way{unitGO.tileGO->tile->GetCoord(), home.tile->GetCoord()};
    Peers::Tell(Calls::MoveUnit{unitGO.unit, way});

    // The old slot is freed before the new one is taken, so that the unit is never in two hexes.
    LeaveHex(unitGO);
    TakeSlot(unitGO, home);
    unitGO.tileGO = &home;
    unitGO.position = QVector2D(home.position());
    if (Rules::now().fogOfWar) {
        // Hexes that the move uncovered go back into the fog, for the view, the hex and the
        // owner's list of cleared hexes alike.
        for (TileGO* hex : unitGO.listOfNewlyDiscoveredTiles) {
            hex->SetFogOfWar();
            hex->tile->SetVisible(false);
            std::erase(unit.OwnerPlayer->ClearedFOW, hex->tile->GetCoord());
        }
    }
    SelectUnit(unitGO, true);
}

Refusal AskDisband(const UnitGO& unitGO) {
    if (unitGO.unit->IsKillGoal) return {"error-cannot delete kill goal"};
    const Player* owner = unitGO.unit->OwnerPlayer;
    const auto isForeign = [owner](const Unit* unit) {
        // Another faction is enough, war is not needed. Units without an owner do not count.
        return unit && unit->OwnerPlayer && unit->OwnerPlayer->Faction != owner->Faction;
    };
    const auto& around = unitGO.tileGO->tile->neighbours;
    const bool isWatched = std::any_of(around.begin(), around.end(), [&](const Tile* tile) {
        return isForeign(tile->GroundUnit.get()) || isForeign(tile->AirUnit.get());
    });
    return isWatched ? Refusal{"error-disband unit enemies around"} : unitGO.isMoving ? kNotHere : kAllowed;
}

void DisbandUnit(UnitGO& unitGO) {
    if (AskDisband(unitGO).isGiven()) return;
    // Keeps the unit alive to the end, as its ID, owner and records are still needed after it has
    // left the map.
    const std::shared_ptr<Unit> unit = unitGO.unit;
    Player& owner = *unit->OwnerPlayer;
    // Worked out while the unit is still in the field and unchanged.
    const Refund refund = GetRefund(*unit);
    LeaveMap(*unit);
    Sounds::PlayUISound("Unfield unit");
    AddMoney(owner, refund.money);
    AddManpower(owner, refund.men);
    Peers::Tell(Calls::KillUnit{unit->ID, unit->OwnerName});
    RemoveBought(unit);
    KeepBooks();
    ClearCommanderTiles();
    Tutorial::PerformAction(TutorialActions::DISBAND_UNIT);
}

namespace {

void ChangeSleep(UnitGO& unitGO, AsleepStates state) {
    // The state is set first, since both the peers and the counter read it from the unit.
    unitGO.unit->AsleepState = state;
    Peers::TellOfUnit(*unitGO.unit);
    unitGO.UpdateCounter();
}

}  // namespace

void CycleSleep(UnitGO& unitGO) {
    switch (unitGO.unit->AsleepState) {
        case AsleepStates::NONE:
            return ChangeSleep(unitGO, AsleepStates::SKIP);
        case AsleepStates::SKIP:
            return ChangeSleep(unitGO, AsleepStates::SLEEP);
        case AsleepStates::SLEEP:
            return ChangeSleep(unitGO, AsleepStates::NONE);
    }
}

void ToggleSkip(UnitGO& unitGO) {
    // Only a skipping unit wakes up. One that sleeps changes to skipping, as does one that is
    // awake.
    const bool skips = unitGO.unit->AsleepState == AsleepStates::SKIP;
    ChangeSleep(unitGO, skips ? AsleepStates::NONE : AsleepStates::SKIP);
}
