#include "editor/map/strokes.h"

#include "core/world/tile.h"
#include "editor/map/map_editor.h"

void SetPaintMode(PaintMode mode) {
    MapEditorGO::paintMode = mode;
}

bool TakesFreezing(const Tile& tile) {
    return tile.Bridge || tile.Type == Symbol("River") || tile.Type == Symbol("Sea");
}
bool TakesSeasonLock(const Tile& tile) {
    return tile.Season != Symbol("Desert");
}
void SetCanFreeze(Tile& tile, bool value) {
    if (TakesFreezing(tile)) tile.CanFreezeInWinter = value;
}
void SetSeasonNeverChanges(Tile& tile, bool value) {
    if (TakesSeasonLock(tile)) tile.SeasonNeverChanges = value;
}

void AddSeasonMarks(std::vector<HexMark>& marks) {
    const PaintMode mode = MapEditorGO::paintMode;
    const bool isFreezing = mode == PaintMode::CAN_FREEZE;
    if (!isFreezing && mode != PaintMode::CAN_SEASON_CHANGE) return;
    for (const TileGO& hex : Board::instance->hexes()) {
        if (isFreezing ? hex.tile->CanFreezeInWinter : hex.tile->SeasonNeverChanges)
            marks.push_back({.hex = &hex, .sign = isFreezing ? "Marks/Freezes" : "Marks/Season lock"});
    }
}
