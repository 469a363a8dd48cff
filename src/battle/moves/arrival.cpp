#include "battle/moves/arrival.h"

#include "battle/selection_overlays.h"
#include "board/counters.h"
#include "board/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/world/map.h"
#include "core/world/notification.h"

void AssignUnitToTile(UnitGO& unitGO, TileGO& hex) {
    unitGO.tileGO = &hex;
    TakeSlot(unitGO, hex);
    if (RemoveReachedWaypoint(*unitGO.unit, *hex.tile)) return;
    UnitGO* const selected = Selection::now().selectedUnitGO;
    if (unitGO.isRetreating && selected && !selected->isMoving && IsHuman(Turn::now().currPlayer)) {
        ShowPotentialPaths(*selected);
    }
}

Tile* FindFirstWaypoint(const Unit& unit) {
    if (!unit.HasWaypoints()) return nullptr;
    const std::vector<int32_t>& waypoint = unit.Waypoints->front();
    return waypoint.size() == 2 ? GameData::Instance().map->FindTile(waypoint[0], waypoint[1]) : nullptr;
}

bool RemoveReachedWaypoint(Unit& unit, const Tile& tile) {
    if (!unit.Waypoints) return false;
    std::vector<std::vector<int32_t>>& waypoints = *unit.Waypoints;
    const auto reached =
        std::find(waypoints.begin(), waypoints.end(), std::vector<int32_t>{tile.PosX, tile.PosY});
    if (reached == waypoints.end()) return false;
    waypoints.erase(reached);
    if (waypoints.empty()) {
        Notification::Add({.Type = NotificationTypes::UNIT_REACHED_DESTINATION,
                           .OwnerName = unit.OwnerName,
                           .Description = unit.WriteName(),
                           .IsImportant = true},
                          tile.tileGO->position());
    }
    return true;
}
