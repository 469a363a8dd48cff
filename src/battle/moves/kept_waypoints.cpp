#include "battle/moves/kept_waypoints.h"

#include "battle/moves/journey.h"
#include "battle/moves/march.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"

Tile* FindWaypoint(const Unit& unit, size_t number) {
    if (!unit.Waypoints || unit.Waypoints->size() <= number) return nullptr;
    const std::vector<int32_t>& waypoint = (*unit.Waypoints)[number];
    return waypoint.size() == 2 ? GameData::Instance().map->FindTile(waypoint[0], waypoint[1]) : nullptr;
}

Tile* FindFirstWaypoint(const Unit& unit) {
    return FindWaypoint(unit, 0);
}

// The unit turns to its next waypoint.
static void BeginWay(Unit& unit) {
    const Tile* const next = FindFirstWaypoint(unit);
    unit.HasSetOut = false;
    unit.TakesWaypoint = next && unit.OwnerPlayer && unit.OwnerPlayer->IsAtWarWith(next->ownerPlayer);
}

bool AddOrRemoveWaypoint(UnitGO& unitGO, const Tile& tile) {
    Unit& unit = *unitGO.unit;
    unit.IsHeldUp = false;  // it was held up on its former way
    unit.EnemiesSeen.reset();
    unit.AsleepState = AsleepStates::NONE;
    auto& waypoints = unit.Waypoints;
    if (!waypoints) waypoints = std::make_shared<std::vector<std::vector<int32_t>>>();
    unitGO.beforeMove.waypoints = waypoints;  // taking back the last move keeps the new ones
    unitGO.beforeMove.hasSetOut = false;
    const std::vector<int32_t> place{tile.PosX, tile.PosY};
    const auto found = std::find(waypoints->begin(), waypoints->end(), place);
    const bool isNew = found == waypoints->end();
    isNew ? waypoints->push_back(place) : void(waypoints->erase(found));
    BeginWay(unit);
    unitGO.beforeMove.takesWaypoint = unit.TakesWaypoint;
    return isNew;
}

bool SailsOnFrom(const Tile& port, const Unit& unit) {
    const Tile* const next = FindFirstWaypoint(unit) == &port ? FindWaypoint(unit, 1) : nullptr;
    if (!next || port.enumType != TileTypes::HARBOUR) return false;
    if (!unit.IsOnBoat && !CanTakeShip(unit)) return false;
    const March march(unit);
    if (unit.IsOnBoat && march.mover().IsEnemy(port.ownerPlayer)) return false;  // troops will take the port
    return march.LeadsOn(port, *next) ? IsFarRoundSea(port, march.unit(), *next)
                                      : march.IsShorterBySea(port, *next);
}

const Tile* FindPortLeft(const Unit& unit) {
    const auto& port = unit.PortLeft;
    return port ? GameData::Instance().map->FindTile(port->posX, port->posY) : nullptr;
}

void NotePort(Unit& unit, const Tile& port) {
    unit.PortLeft = {int16_t(port.PosX), int16_t(port.PosY)};
}

bool WaitsForShip(const Unit& unit) {
    const Tile& place = *unit.unitGO->tileGO->tile;
    return IsAshore(unit) && SailsOnFrom(place, unit);
}

bool RemoveReachedWaypoint(Unit& unit, const Tile& tile) {
    if (!unit.Waypoints) return false;
    std::vector<std::vector<int32_t>>& waypoints = *unit.Waypoints;
    const auto reached =
        std::find(waypoints.begin(), waypoints.end(), std::vector<int32_t>{tile.PosX, tile.PosY});
    if (reached == waypoints.end()) return false;
    const bool sailsOn = SailsOnFrom(tile, unit);
    if (sailsOn && !unit.IsOnBoat) return false;
    waypoints.erase(reached);
    BeginWay(unit);
    if (sailsOn) NotePort(unit, tile);
    if (waypoints.empty()) {
        Notification::Add({.Type = NotificationTypes::UNIT_REACHED_DESTINATION,
                           .OwnerName = unit.OwnerName,
                           .Description = unit.WriteName(),
                           .IsImportant = true},
                          tile.tileGO->position());
    }
    return true;
}

bool GoesOn(const Unit& unit) {
    return unit.HasWaypoints() && unit.AsleepState == AsleepStates::NONE;
}

// Whether the unit gets nearer to the waypoint by going to that place. That may lead it away as the crow
// flies, round a bay or a cape. If it has no way there, any port brings it nearer, since it can sail from
// there.
static bool ComesNearer(const UnitGO& unitGO, const Tile& place, const Tile& waypoint) {
    const Tile& here = *unitGO.tileGO->tile;
    if (Utils::GetHeuristicDistance(place, waypoint) < Utils::GetHeuristicDistance(here, waypoint))
        return true;
    const Journey journey = FindJourney(unitGO, waypoint);
    const bool hasNoWay = journey.end == Journey::End::Sea || journey.time == Journey::kNever;
    if (hasNoWay && place.enumType == TileTypes::HARBOUR) return true;
    return FindJourneyFrom(place, *unitGO.unit, waypoint).time < journey.time;
}

// Whether the path comes near the waypoint and leads away again: with its last steps the unit could have
// reached the waypoint, but has a longer way to it at the end. On a way round an obstacle it has a shorter
// one.
static bool LeadsPast(const Unit& unit, const std::vector<TileGO*>& path, const Tile& waypoint) {
    const auto distanceFrom = [&](const TileGO* hex) {
        return Utils::GetHeuristicDistance(*hex->tile, waypoint);
    };
    const auto nearest = std::ranges::min_element(path, {}, distanceFrom);
    const auto stepsAfter = path.end() - nearest - 1;
    if (path.empty() || stepsAfter < distanceFrom(*nearest)) return false;
    const int32_t time = FindJourneyFrom(*(*nearest)->tile, unit, waypoint).time;
    return time < FindJourneyFrom(*path.back()->tile, unit, waypoint).time;
}

void ForgetWaypointsBehind(UnitGO& unitGO, const std::vector<TileGO*>& path, const TileGO& target) {
    Unit& unit = *unitGO.unit;
    if (unitGO.overrunning) return unit.ForgetWaypoints();  // it holds what it has won
    const auto isBehind = [&](const Tile& waypoint) {
        if (&target == waypoint.tileGO) return false;
        const bool isOnPath = std::ranges::count(path, waypoint.tileGO) > 0;
        return isOnPath || !ComesNearer(unitGO, *target.tile, waypoint) || LeadsPast(unit, path, waypoint);
    };
    auto& waypoints = unit.Waypoints;
    if (!waypoints) return;
    // A copy: an undo brings back the list as it was.
    waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(*waypoints);
    const Tile* next = nullptr;
    while ((next = FindFirstWaypoint(unit)) && isBehind(*next)) {
        if (unit.IsOnBoat && SailsOnFrom(*next, unit)) NotePort(unit, *next);
        waypoints->erase(waypoints->begin());
        BeginWay(unit);
    }
}

void ForgetWaypointsInPlace(Unit& own, Unit& other) {
    if (GoesOn(own) && GoesOn(other)) return;
    own.ForgetWaypoints();
    if (other.OwnerPlayer == own.OwnerPlayer) other.ForgetWaypoints();  // an ally decides for himself
}
