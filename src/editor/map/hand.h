// The map under edit, and the tool that the author has picked there.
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

    bool HoldsTool() const;  // while a tool is picked, a press on the map paints; without one it is for units
    void DropTool();

    PaintMode paintMode = PaintMode::TILE_PLACING;
    int brushSize = 1;
    Symbol filter = "FilterVP";  // the palette's group of terrain
    Symbol season = "Summer";    // the palette's season: "Summer", "Winter" or "Desert"

    // The tool is a kind of terrain: the one that was picked in the palette; none while no tool is held.
    std::optional<Symbol> selectedTileGO;
    // What the next stroke writes onto the map. While a road is dragged, that is another piece for each hex.
    std::shared_ptr<Tile> selectedTile;

    // What the inspector shows: a hex of the map, and a unit that stands there.
    Handle<TileGO> selectedPlacedTile;
    std::shared_ptr<Unit> selectedUnitForRename;
};
