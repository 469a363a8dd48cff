// What stands on the ground of the map, as triangles for the renderer: borders, names, flags, counters, the
// political map. Only what lies in view is looked at.
#pragma once

#include "view/drawn_counters.h"
#include "view/drawn_overlays.h"
#include "view/place_names.h"

struct VPFlag;

class MapScene {
  public:
    using View = SceneView;

    MapScene() = default;
    MapScene(const MapScene&) = delete;  // its parts share the pen

    // From the lowest to the highest: first what lies on the ground, then what stands above the weather. The
    // answers hold until the next call.
    const std::vector<SceneBatch>& Draw(Board& board, const View& view);
    std::span<const SceneBatch> lying() const { return pen_.lying(); }
    std::span<const SceneBatch> standing() const { return pen_.standing(); }
    // The whole political map, to be drawn with a white picture. It changes with Board's politicalRevision
    // only.
    MapMesh DrawPoliticalMap(const Board& board) const;

    const LooseSheet& loose() const { return pen_.loose(); }
    void SetFont(const QFont& font) { pen_.SetFont(font); }

  private:
    struct InSight {
        std::vector<std::span<const TileGO>> columns;  // each as a whole
        int south = 0, north = -1;                     // the rows that are seen
    };

    void DrawAll(Board& board, const View& view);
    InSight FindHexes(Board& board) const;
    void GroundOfMods(const InSight& seen);
    std::vector<const TileGO*> GroundUnderFog(const InSight& seen);
    std::vector<const UnitGO*> FindCounters(const Board& board) const;
    void Counters(std::span<const UnitGO*> counters);
    void Highlight(const TileGO& hex);
    void Border(const TileGO& hex);
    void Ground(const TileGO& hex);
    void FogStrip(const QRectF& strip, QRgb colour);
    void Fog(std::span<const TileGO> column, int south, int north);
    void FogEdge(const TileGO& hex);  // soft, towards land in sight
    void FogToSheetsEdge(const TileGO& hex, int east);
    bool FogOnShore(const TileGO& hex);  // of all the hex, if it has a shore there

    std::vector<PlaceNames::Name> LayNames(const std::vector<const TileGO*>& hexes,
                                           const std::vector<const UnitGO*>& counters) const;
    QFont FontOf(int rank) const;
    void TownName(const PlaceNames::Name& name);
    void CountryNames(const Board& board);

    QRectF FlagSpace(const TileGO& hex) const;
    double FlagScale(const TileGO& hex) const;
    void Flags(const TileGO& hex, const std::vector<PlaceNames::Name>& names);
    void Flag(const VPFlag& flag, double enlarged);

    MapPen pen_;
    const View& view_ = pen_.view();
    DrawnCounters counters_{pen_};
    DrawnOverlays overlays_{pen_};
    QRectF near_;         // the view, with as much around it as things reach over their place
    float presence_ = 1;  // of counters, towns and flags: they step back behind countries' names
};
