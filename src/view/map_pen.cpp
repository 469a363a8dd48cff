/*
 * Gathers what is drawn on the map into batches of triangles, each with one sheet as its texture.
 * Begin has to come first, as it takes the view and drops the former batches. Pictures are looked
 * up in a packed atlas or in the loose sheet, texts in the loose sheet alone; then their corners
 * go into the batch that Sheet() gives. What finds no room in the loose sheet is left out and
 * noted in `isFull_`. Lines and shapes are built directly, with soft edges.
 */
#include "view/map_pen.h"

#include "core/world/hex_layout.h"

#include <cmath>

namespace {

// A turned rectangle around a point. Texture places count from the upper left.
void Quad(MapMesh& mesh, QPointF centre, QRectF part, double degrees, const QRectF& texture, QRgb tint) {
    // `part` is measured from the centre, which is thus the point it turns around; positive
    // degrees turn it anticlockwise, as north is up.
    const double angle = degrees * M_PI / 180, c = std::cos(angle), s = std::sin(angle);
    const auto corner = [&](QPointF at, QPointF on) {
        return mesh.vertex(centre + QPointF(at.x() * c - at.y() * s, at.x() * s + at.y() * c), on, tint);
    };
    // The top of `part` is its south edge and so takes the bottom of the texture.
    const uint32_t a = corner(part.topLeft(), texture.bottomLeft());
    const uint32_t b = corner(part.topRight(), texture.bottomRight());
    const uint32_t d = corner(part.bottomRight(), texture.topRight());
    const uint32_t e = corner(part.bottomLeft(), texture.topLeft());
    mesh.triangle(a, b, d);
    mesh.triangle(a, d, e);
}

// Pixels become shares of the sheet: 512 of 2048 is 0.25. Shares are bound to the sheet's size and
// don't hold once it has grown.
QRectF Share(const QRect& place, const QSize& sheet) {
    return {double(place.x()) / sheet.width(), double(place.y()) / sheet.height(),
            double(place.width()) / sheet.width(), double(place.height()) / sheet.height()};
}

QRgb White(float alpha) {
    return qRgba(255, 255, 255, int(std::lround(std::clamp(alpha, 0.0f, 1.0f) * 255)));
}

}  // namespace

// `alpha` replaces the colour's own instead of multiplying it: 0x80ff0000 with 1 gives 0xffff0000.
QRgb Tint(QRgb colour, float alpha) {
    return (colour & 0xffffffu) | (White(alpha) & 0xff000000u);
}

void MapPen::Begin(const SceneView& view) {
    view_ = view;
    batches_.clear();
    lying_ = 0;
    isFull_ = false;
}

std::optional<QRect> MapPen::Write(const QString& text, const QFont& font, QRgb ink, QRgb rim) {
    const auto found = loose_.FindText(text, font, ink, rim);
    // Once set, it stays so until the next Begin, even if later texts find room.
    isFull_ |= !found;
    return found;
}

// Letters keep the size at which they were drawn and stand on whole pixels, or they blur.
void MapPen::Letters(const QRect& inSheet, QPointF corner, float alpha) {
    // Rounds the distance from the view's edge. At 50 pixels a unit, 1.013 is 50.65 pixels,
    // becomes 51 and so 1.02.
    const auto whole = [&](double place, double from) {
        return from + std::round((place - from) * view_.pixels) / view_.pixels;
    };
    const QPointF from(whole(corner.x(), view_.area.left()), whole(corner.y(), view_.area.top()));
    Sheet().picture(QRectF(from, QSizeF(inSheet.size()) / view_.pixels),
                    Share(inSheet, loose_.picture().size()), White(alpha));
}

MapMesh& MapPen::Sheet(const QString& sheet) {
    // Only the last batch is continued, and not if it is among the first `lying_`; reaching back
    // to an older one would change the order of drawing. Sheets A, B, A therefore make three
    // batches. Use the mesh before asking for another, since a new batch may move it.
    if (batches_.empty() || batches_.size() == lying_ || batches_.back().sheet != sheet)
        batches_.push_back({sheet, {}});
    return batches_.back().mesh;
}

std::optional<MapPen::Found> MapPen::Find(const Sprite& sprite) {
    // Without a name in a sheet, the file itself is the picture and goes to the loose sheet,
    // untrimmed. An entry missing from an atlas doesn't set `isFull_`, as more room would not
    // help.
    if (sprite.inSheet.isEmpty()) {
        const auto place = loose_.Find(sprite.file);
        isFull_ |= !place;
        if (!place) return {};
        return Found{{*place, {}, place->size()}, loose_.picture().size()};
    }
    const auto atlas = Assets::Sheet(sprite.file);
    const Atlas::Entry* const entry = atlas ? atlas->find(sprite.inSheet) : nullptr;
    return entry ? std::optional(Found{*entry, atlas->sheet().size()}) : std::nullopt;
}

void MapPen::Picture(const Sprite& sprite, const Place& place) {
    if (!sprite || place.alpha <= 0) return;
    const std::optional<Found> found = Find(sprite);
    if (!found) return;
    // `in` is the part that the sheet holds, `offset` its place within the `whole` picture.
    // `place.size` is the width of the whole, so trimmed margins change neither size nor centre.
    const auto& [in, offset, whole] = found->entry;
    const double scale = place.size / whole.width();
    // Mirroring swaps the margins: in a whole of 100, a part 60 wide at offset 10 moves to 30.
    const double left = place.isMirrored ? whole.width() - offset.x() - in.width() : offset.x();
    const QRectF part((left - whole.width() / 2.0) * scale,
                      (whole.height() / 2.0 - offset.y() - in.height()) * scale, in.width() * scale,
                      in.height() * scale);
    QRectF texture = Share(in, found->sheet);
    // The negative width runs the texture from right to left, while the rectangle itself stays as
    // it is.
    if (place.isMirrored)
        texture = QRectF(texture.right(), texture.top(), -texture.width(), texture.height());
    Quad(Sheet(sprite.inSheet.isEmpty() ? QString() : sprite.file), place.centre, part, place.degrees,
         texture, Tint(place.tint, place.alpha));
}

void MapPen::Text(const QString& text, const Place& place, int pixels, QRgb ink, QRgb rim) {
    if (text.isEmpty() || place.alpha <= 0) return;
    QFont font = font_;
    font.setPixelSize(pixels);
    const auto found = Write(text, font, ink, rim);
    if (!found) return;
    // The height is given and the width follows the drawn picture: 90 by 30 pixels at size 2
    // become 6 wide.
    const double high = place.size, wide = high * found->width() / found->height();
    Quad(Sheet(), place.centre, QRectF(-wide / 2, -high / 2, wide, high), 0,
         Share(*found, loose_.picture().size()), White(place.alpha));
}

void MapPen::Hex(QPointF centre, double size, QRgb colour) {
    AddHex(Sheet(), centre, size, white(), colour);
}

void MapPen::Line(QPointF from, QPointF to, double width, QRgb colour) {
    const QPointF way = to - from;
    const double length = std::hypot(way.x(), way.y());
    // A line without length has no direction, and the division below would fail.
    if (length <= 0) return;
    const QPointF side = QPointF(-way.y(), way.x()) / length;
    MapMesh& mesh = Sheet();
    // The line's edges fade over a pixel.
    const double full = std::max(0.0, (width - pixel()) / 2), end = (width + pixel()) / 2;
    const QRgb clear = colour & 0xffffffu;
    const std::pair<double, QRgb> across[] = {{end, clear}, {full, colour}, {-full, colour}, {-end, clear}};
    uint32_t before = 0;
    for (const auto& [away, tint] : across) {
        const uint32_t first = mesh.vertex(from + side * away, white(), tint);
        mesh.vertex(to + side * away, white(), tint);
        // Four rows of two vertices make three strips; the first row has none before it to join.
        if (away != end) {
            mesh.triangle(before, before + 1, first + 1);
            mesh.triangle(before, first + 1, first);
        }
        before = first;
    }
}

// The corners must go round a convex shape in order, since the inside is a fan from the first one.
// None may lie on their mean, from which the direction of the soft edge is taken.
void MapPen::Shape(std::span<const QPointF> corners, QRgb colour) {
    QPointF centre;
    for (const QPointF& corner : corners) centre += corner / double(corners.size());
    MapMesh& mesh = Sheet();
    const auto count = uint32_t(corners.size());
    const auto first = uint32_t(mesh.vertices.size());
    for (const QPointF& corner : corners) {
        // Each corner becomes two vertices, half a pixel inwards in full colour and half a pixel
        // outwards in a clear one.
        const QPointF out = corner - centre, half = out / std::hypot(out.x(), out.y()) * pixel() / 2;
        mesh.vertex(corner - half, white(), colour);
        mesh.vertex(corner + half, white(), colour & 0xffffffu);
    }
    for (uint32_t i = 0; i < count; ++i) {
        // Inner vertices have even offsets, outer ones odd: corner 2 is at first + 4 and first +
        // 5. A hexagon gets 4 triangles inside and 12 along its edge.
        const uint32_t here = first + 2 * i, next = first + 2 * ((i + 1) % count);
        if (i > 0 && i + 1 < count) mesh.triangle(first, here, next);
        mesh.triangle(here, here + 1, next + 1);
        mesh.triangle(here, next + 1, next);
    }
}

// A dot: round enough for the joints and ends of lines.
void MapPen::Knot(QPointF centre, double width, QRgb colour) {
    QPointF corners[6];
    for (int i = 0; i < 6; ++i) {
        // Divided by the hex's half width, so that `width` is the dot's whole width and fits a
        // line of the same width.
        corners[i] = centre + HexLayout::kCorners[i] * (width / 2 / HexLayout::kHalfWidth);
    }
    Shape(corners, colour);
}

void MapPen::AddHex(MapMesh& mesh, QPointF centre, double size, QPointF texture, QRgb colour) {
    uint32_t corners[6];
    for (int i = 0; i < 6; ++i)
        corners[i] = mesh.vertex(centre + HexLayout::kCorners[i] * size, texture, colour);
    // Four triangles from the first corner cover the hex without a vertex in its middle.
    for (int i = 1; i < 5; ++i) mesh.triangle(corners[0], corners[i], corners[i + 1]);
}
