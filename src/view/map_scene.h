// What lies and stands on the ground of the map, as triangles for the renderer. Only what is in view is
// looked at.
#pragma once

#include "view/drawn_counters.h"
#include "view/drawn_fog.h"
#include "view/drawn_nations.h"
#include "view/drawn_overlays.h"
#include "view/drawn_towns.h"

class MapScene {
  public:
    using View = SceneView;

    MapScene() = default;
    MapScene(const MapScene&) = delete;  // its parts share the pen

    // From the lowest to the highest: first what lies on the ground, then what stands above the weather. The
    // batches hold until the next call.
    const std::vector<SceneBatch>& Draw(Board& board, const View& view);
    std::span<const SceneBatch> lying() const { return pen_.lying(); }
    std::span<const SceneBatch> standing() const { return pen_.standing(); }

    const LooseSheet& loose() const { return pen_.loose(); }
    void SetFont(const QFont& font) { pen_.SetFont(font); }

  private:
    struct InSight {
        std::vector<std::span<const TileGO>> columns;  // each column as a whole
        int south = 0, north = -1;                     // the rows that are seen
    };

    void DrawAll(Board& board, const View& view);
    InSight FindHexes(Board& board) const;
    void GroundOfMods(const InSight& seen);
    std::vector<const TileGO*> GroundUnderFog(const InSight& seen);
    std::vector<const UnitGO*> FindCounters(const Board& board) const;
    void Counters(std::span<const UnitGO*> counters);
    void Highlight(const TileGO& hex);
    void Ground(const TileGO& hex);

    MapPen pen_;
    const View& view_ = pen_.view();
    DrawnNations nations_{pen_};
    DrawnFog fog_{pen_};
    DrawnTowns towns_{pen_};
    DrawnCounters counters_{pen_};
    DrawnOverlays overlays_{pen_};
    QRectF near_;  // the view, and around it as much as things may reach over their hex
};
