// What stands on the ground of the map, as triangles for the renderer: borders, names, flags, counters, the
// political map. Only what lies in view is looked at.
#pragma once

#include "host/assets.h"
#include "view/loose_sheet.h"
#include "view/map_mesh.h"
#include "view/place_names.h"

#include <QHash>
#include <QPoint>
#include <QSet>

#include <span>

class Board;
class TileGO;
class UnitGO;
struct CounterLook;
struct FloatingText;
struct SupplyLine;
struct VPFlag;

constexpr QRgb kInk = 0xff1b2126, kPaper = 0xe6f3ecd8;  // of texts and counters

// Triangles that share a picture: a packed sheet's file, or the loose one's when it is empty.
struct SceneBatch {
    QString sheet;
    MapMesh mesh;
    bool operator==(const SceneBatch&) const = default;
};

double CounterWidth();  // on the map, as large as the player wants it

class MapScene {
  public:
    struct View {
        QRectF area;        // of the map, from the south-west
        double pixels = 1;  // of the screen, for one unit of the map
        double scale = 1;   // of texts, on fine screens; 0 for a map without names
    };
    // From the lowest to the highest: first what lies on the ground, then what stands above the weather. The
    // answers hold until the next call.
    const std::vector<SceneBatch>& Draw(Board& board, const View& view);
    std::span<const SceneBatch> lying() const { return std::span(batches_).first(lying_); }
    std::span<const SceneBatch> standing() const { return std::span(batches_).subspan(lying_); }
    // The whole political map, to be drawn with a white picture. It changes with Board's politicalRevision
    // only.
    MapMesh DrawPoliticalMap(const Board& board) const;

    const LooseSheet& loose() const { return loose_; }
    void SetFont(const QFont& font) { font_ = font; }

  private:
    struct Place {
        QPointF centre;
        double size = 0;  // a whole picture's width, a text's height; the other follows
        double degrees = 0;
        float alpha = 1;
        QRgb tint = 0xffffffff;
        bool isMirrored = false;
    };
    void DrawAll(Board& board, const View& view);
    MapMesh& MeshOf(const QString& sheet);
    // Things that lie beside each other, `draw` draws one: sheet by sheet, since each change of sheets costs
    // the renderer a call and buffers of its own.
    template <typename Things>
    void DrawBeside(const Things& things, const auto& draw);
    void Picture(const Sprite& sprite, const Place& place);
    void Text(const QString& text, const Place& place, int pixels, QRgb ink, QRgb rim);
    void Letters(const QRect& inSheet, QPointF corner, const View& view, float alpha = 1);
    void Border(const TileGO& hex, const View& view);
    void Ground(const TileGO& hex);
    void Fog(std::span<const TileGO> column, int south, int north, const View& view);
    void FogEdge(const TileGO& hex);  // soft, towards land in sight
    void CountryNames(const Board& board, const View& view);

    std::vector<PlaceNames::Name> LayNames(const std::vector<const TileGO*>& hexes,
                                           const std::vector<const UnitGO*>& counters,
                                           const View& view) const;
    QFont FontOf(int rank, const View& view) const;
    void TownName(const PlaceNames::Name& name, const View& view);

    static QRectF FlagSpace(const TileGO& hex, const View& view);
    static double FlagScale(const TileGO& hex, const View& view);
    void Flags(const TileGO& hex, const std::vector<PlaceNames::Name>& names, const View& view);
    void Flag(const VPFlag& flag, double enlarged);
    static QRectF CounterSpace(const UnitGO& unitGO);
    void Counter(const UnitGO& unitGO, const View& view);

    // counter_plates.cpp
    void SmallCounter(const UnitGO& unitGO, const View& view, float fade);
    void CounterOutline(const UnitGO& unitGO, QRgb colour);
    QRgb PlateColour(const Sprite& background);

    // overlay_scene.cpp
    void Hex(QPointF centre, double size, QRgb colour);
    void Line(QPointF from, QPointF to, double width, QRgb colour);
    void Knot(QPointF centre, double width, QRgb colour);
    void Shape(std::span<const QPointF> corners, QRgb colour);  // a convex one with soft edges
    void ReachOutline(const Board& board, const View& view);
    void Surround(const QSet<QPoint>& inside, double strength, QRgb colour, const View& view);
    void AreaOutline(const QSet<QPoint>& inside, const View& view);  // hexes by column and row
    void Supplies(const View& view);
    void Hatch(QPointF centre, int lack);
    void Overlays(const Board& board, const View& view);
    void Ways(const Board& board, const View& view);
    void SupplyWay(const SupplyLine& line, const View& view);
    void Way(const std::vector<TileGO*>& path, const View& view);
    void Buildings(const View& view);
    void Orders(const UnitGO& unitGO, const View& view, double width, float alpha);
    void Strength(const UnitGO& unitGO, const View& view, double width, float alpha);
    void CounterDetails(const UnitGO& unitGO, const View& view, double width, float alpha);
    void SmallObjectives();
    void Marks(const Board& board, const View& view);
    void Waypoints(const UnitGO& walker);
    void Rising(const FloatingText& text, const View& view);

    std::vector<SceneBatch> batches_;
    size_t lying_ = 0;  // how many of them lie on the ground
    LooseSheet loose_;
    QFont font_;
    bool isFull_ = false;
    double pixel_ = 1;             // its width on the map
    float fades_ = 1;              // steps of a blink
    bool isStill_ = false;         // nothing blinks on the minimap
    float presence_ = 1;           // of counters, towns and flags: they step back behind countries' names
    QHash<QString, QRgb> plates_;  // the middle of each counter's picture
};
