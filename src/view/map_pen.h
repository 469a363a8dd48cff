// Draws on the map with lines, hexes, pictures and texts, which become triangles for the renderer.
#pragma once

#include "host/assets.h"
#include "host/atlas.h"
#include "view/loose_sheet.h"
#include "view/map_mesh.h"

#include <algorithm>
#include <span>

// The colours of texts and counters: dark ones with a pale rim, pale ones with a dark rim.
constexpr QRgb kInk = 0xff1b2126, kPaper = 0xe6f3ecd8;
constexpr QRgb kPale = 0xfff7f2e4, kRim = 0xd0161a1e;

// Triangles that share a picture: that of a packed sheet, or the loose sheet's if `sheet` is empty.
struct SceneBatch {
    QString sheet;
    MapMesh mesh;
    bool operator==(const SceneBatch&) const = default;
};

struct SceneView {
    QRectF area;                      // of the map, from the south-west
    double pixels = 1;                // of the screen, for one unit of the map
    double scale = 1;                 // of texts, on fine screens; 0 for a map without names
    std::vector<QRectF> panels = {};  // parts of the area that lie behind panels
};

QRgb Tint(QRgb colour, float alpha);

class MapPen {
  public:
    struct Place {
        QPointF centre;
        double size = 0;  // a picture's width, a text's height; the other side follows
        double degrees = 0;
        float alpha = 1;
        QRgb tint = 0xffffffff;
        bool isMirrored = false;
    };

    void Begin(const SceneView& view);
    const SceneView& view() const { return view_; }
    double pixel() const { return 1 / view_.pixels; }  // a pixel's width on the map
    bool Sees(QPointF at, double around = 4) const {
        return view_.area.adjusted(-around, -around, around, around).contains(at);
    }

    void Picture(const Sprite& sprite, const Place& place);
    void Text(const QString& text, const Place& place, int pixels, QRgb ink, QRgb rim);
    void Hex(QPointF centre, double size, QRgb colour);
    void Line(QPointF from, QPointF to, double width, QRgb colour);
    void Knot(QPointF centre, double width, QRgb colour);
    void Shape(std::span<const QPointF> corners, QRgb colour);  // a convex one with soft edges
    // A text as large as it is written, from its lower left corner.
    std::optional<QRect> Write(const QString& text, const QFont& font, QRgb ink, QRgb rim);
    void Letters(const QRect& written, QPointF corner, float alpha = 1);

    // For a caller's own shapes: triangles with the pictures of a sheet, or plain ones in the loose sheet's
    // white.
    MapMesh& Sheet(const QString& sheet = {});
    QPointF white() const { return loose_.white(); }
    static void AddHex(MapMesh& mesh, QPointF centre, double size, QPointF texture, QRgb colour);

    // Draws things that lie beside each other, each with `draw`. All their pictures from
    // one sheet come first, then those of the next, since each change of sheets costs
    // the renderer a call and buffers of its own.
    template <typename Things>
    void Beside(const Things& things, const auto& draw);

    void Rise() { lying_ = batches_.size(); }  // what follows stands above the weather
    const std::vector<SceneBatch>& all() const { return batches_; }
    std::span<const SceneBatch> lying() const { return std::span(batches_).first(lying_); }
    std::span<const SceneBatch> standing() const { return std::span(batches_).subspan(lying_); }

    const LooseSheet& loose() const { return loose_; }
    // Whether the loose sheet had no room for a picture, which is missing now.
    bool isFull() const { return isFull_; }
    bool EmptySheet() { return loose_.BeginAnew(); }  // whether the loose sheet holds more now
    const QFont& font() const { return font_; }
    void SetFont(const QFont& font) { font_ = font; }

  private:
    struct Found {
        Atlas::Entry entry;
        QSize sheet;  // in which it lies
    };
    std::optional<Found> Find(const Sprite& sprite);

    SceneView view_;
    std::vector<SceneBatch> batches_;
    size_t lying_ = 0;  // how many of the batches lie on the ground
    LooseSheet loose_;
    QFont font_;
    bool isFull_ = false;
};

template <typename Things>
void MapPen::Beside(const Things& things, const auto& draw) {
    std::vector<SceneBatch> together;
    std::vector<SceneBatch> before = std::exchange(batches_, {});
    for (const auto& thing : things) {
        batches_.clear();
        draw(thing);
        auto above = together.begin();  // where the thing's next picture may lie
        for (SceneBatch& batch : batches_) {
            auto layer = std::find_if(above, together.end(),
                                      [&](const SceneBatch& one) { return one.sheet == batch.sheet; });
            if (layer != together.end()) {
                layer->mesh.add(batch.mesh);
            } else {  // as low as it can, so that what follows finds its layers
                layer = together.insert(above, std::move(batch));
            }
            above = layer + 1;
        }
    }
    batches_ = std::move(before);
    std::ranges::move(together, std::back_inserter(batches_));
}
