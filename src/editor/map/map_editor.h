// The map editor's scene: the scenario under edit on a board, and what its tools and panels share. There is
// no model of its own: panels change the records of GameData::Instance() and then call what shows the change.
// Session::now().currPlayer is the nation that the author works for, or none.
#pragma once

#include "base/symbol.h"
#include "board/board.h"
#include "host/component.h"

#include <memory>
#include <optional>

struct Map;
struct Unit;

Map& TheMap();  // under edit

// What a stroke on the map does.
enum class PaintMode { TILE_PLACING = 0, CAN_FREEZE = 1, CAN_SEASON_CHANGE = 2, UNIT_REMOVAL = 3 };

class MapEditorGO : public Component {
    Q_OBJECT

  public:
    static inline MapEditorGO* instance = nullptr;

    // The tool at hand (palette.h, strokes.h)
    static inline PaintMode paintMode = PaintMode::TILE_PLACING;
    static inline int brushSize = 1;
    static inline Symbol filter;                         // of the palette: "FilterRoad"
    static inline Symbol season;                         // likewise: "Summer", "Winter" or "Desert"
    static inline std::optional<Symbol> selectedTileGO;  // the kind picked there; without one no tool is held
    static inline std::shared_ptr<Tile> selectedTile;  // what a stroke writes; joining changes it on the way

    // The hex and the unit whose values the inspector shows
    static inline Handle<TileGO> selectedPlacedTile;
    static inline std::shared_ptr<Unit> selectedUnitForRename;

    static bool HoldsTool();  // a press on the map paints; without one it is for units
    static void DropTool();

    // After every change of terrain, of owners, of their countries
    static void GenerateBorders();
    void ShowHideAllUnitsOnTheMap();
    void ManageUI();  // shows or hides all panels

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

  private:
    void CreateTheMap();
    void ReadKeys();
    void HearEscape();
    void UpdateMapCreationTime();

    std::unique_ptr<Board> board_;
    bool isInterfaceHidden_ = false;
    float _mapCreationTimer = 1;
    QPointF _lastMousePosition;
};
