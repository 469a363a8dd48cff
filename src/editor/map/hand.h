// The map under edit, and what the author's hand holds there.
#pragma once

#include "base/symbol.h"
#include "board/tile_go.h"

#include <memory>
#include <optional>

struct Map;
struct Tile;
struct Unit;

Map& TheMap();

// What a stroke on the map does.
enum class PaintMode { TILE_PLACING = 0, CAN_FREEZE = 1, CAN_SEASON_CHANGE = 2, UNIT_REMOVAL = 3 };

struct Hand {
    static Hand& now();

    bool HoldsTool() const;  // a press on the map paints; without one it is for units
    void DropTool();

    PaintMode paintMode = PaintMode::TILE_PLACING;
    int brushSize = 1;
    Symbol filter = "FilterVP";  // of the palette
    Symbol season = "Summer";    // likewise: "Summer", "Winter" or "Desert"

    // The tool, a kind of terrain: which one was picked in the palette, none when no tool is held,
    std::optional<Symbol> selectedTileGO;
    // and what the next stroke writes onto the map. While a road is dragged, that is another piece each time.
    std::shared_ptr<Tile> selectedTile;

    // No tool, but what the inspector shows: a hex of the map and a unit that stands there
    Handle<TileGO> selectedPlacedTile;
    std::shared_ptr<Unit> selectedUnitForRename;
};
