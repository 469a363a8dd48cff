#include "editor/map/placement.h"

#include "board/counters.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/tile.h"
#include "editor/map/map_editor.h"
#include "units/unit.h"

void PerformClick(TileGO& hex) {
    for (const std::shared_ptr<Unit>& unit : {hex.tile->AirUnit, hex.tile->GroundUnit}) {
        if (unit) MapEditorGO::selectedUnitForRename = unit;
    }
    RightClickOnTile(hex);
}

void RightClickOnTile(TileGO& hex) {
    MapEditorGO::selectedPlacedTile = &hex;
}

void PressUnitKeys(TileGO&) {}

void RemoveUnits(TileGO& hex) {
    for (const std::shared_ptr<Unit>& unit : {hex.tile->AirUnit, hex.tile->GroundUnit}) {
        if (!unit) continue;
        LeaveMap(*unit);
        if (unit->OwnerPlayer) std::erase(unit->OwnerPlayer->ListOfUnits, unit);
    }
}

void SpawnTheUnit(const std::shared_ptr<Unit>& unit, TileGO& hex) {
    if (Player* owner = GameData::Instance().TryFindPlayerByName(unit->OwnerName)) unit->OwnerPlayer = owner;
    PutCounterOn(hex, unit);
    unit->IsReserve = false;
}

void AddUnitMarks(std::vector<HexMark>&) {}
