/*
 * Holds the geometry of the hex, the noise and colour helpers, and the canvas on which one hex is
 * painted. The constructor opens a painter on a transparent image and sets its scale to map units;
 * drawing then goes through that painter or through shade, and finish closes it and hands the
 * image out, so it comes last. Chance comes from dice seeded with a checksum of the name: the same
 * name and the same order of calls give the same places.
 */
#include "canvas.h"

#include <algorithm>
#include <cmath>

namespace art {

// The angle runs clockwise from north: side 1 lies at 60 degrees, at about (2.21, -1.28).
QPointF SideMiddle(int side) {
    const double angle = side * M_PI / 3;
    return {kApothem * std::sin(angle), -kApothem * std::cos(angle)};
}

QPointF Corner(int corner) {
    const double angle = corner * M_PI / 3 + M_PI / 6;
    return {kSide * std::sin(angle), -kSide * std::cos(angle)};
}

// Scaling by 1 + grow / kApothem moves each side outwards by exactly `grow`; the corners move a
// little farther. A negative value shrinks the hex.
QPainterPath HexPath(double grow) {
    QPolygonF hex;
    for (int corner = 0; corner < 6; ++corner) hex << Corner(corner) * (1 + grow / kApothem);
    QPainterPath path;
    path.addPolygon(hex);
    path.closeSubpath();
    return path;
}

// The nearest side decides: for (0, -2) the north side leaves 2.55 - 2 = 0.55, and the others
// leave more.
double Inside(QPointF at) {
    double least = kApothem;
    for (int side = 0; side < 6; ++side) {
        const QPointF out = SideMiddle(side) / kApothem;
        least = std::min(least, kApothem - QPointF::dotProduct(at, out));
    }
    return least;
}

namespace {

// Halving before rounding up and doubling afterwards makes both sizes even, here 162 by 144, so
// the hex's centre falls between pixels.
QSize PictureSize() {
    return {int(std::ceil(2 * (kSide + kBleed) * kPixels / 2) * 2),
            int(std::ceil(2 * (kApothem + kBleed) * kPixels / 2) * 2)};
}

}  // namespace

Canvas::Canvas(Season season, const QString& name)
    : season_(season),
      dice_(qChecksum(name.toUtf8())),
      image_(PictureSize(), QImage::Format_ARGB32_Premultiplied) {
    image_.fill(Qt::transparent);
    painter_.begin(&image_);
    painter_.setRenderHint(QPainter::Antialiasing);
    painter_.translate(image_.width() / 2.0, image_.height() / 2.0);
    painter_.scale(kPixels, kPixels);
}

// Throws again until a point fits, so the number of dice used varies, and an inset larger than
// kApothem would never end.
QPointF Canvas::somewhere(double inset) {
    for (;;) {
        const QPointF at(chance(-kSide, kSide), chance(-kApothem, kApothem));
        if (Inside(at) >= inset) return at;
    }
}

// Gives up after 30 tries for each point wanted, so a crowded hex returns fewer than `count`.
QList<QPointF> Canvas::scatter(int count, double apart, double inset) {
    QList<QPointF> points;
    for (int tries = count * 30; tries > 0 && points.size() < count; --tries) {
        const QPointF at = somewhere(inset);
        const bool free = std::all_of(points.begin(), points.end(), [&](QPointF other) {
            const QPointF way = other - at;
            return QPointF::dotProduct(way, way) >= apart * apart;
        });
        if (free) points << at;
    }
    std::sort(points.begin(), points.end(), [](QPointF a, QPointF b) { return a.y() < b.y(); });
    return points;
}

// Asks for the colour at the middle of each pixel, hence the 0.5. The layer isn't premultiplied,
// because rgba() isn't either.
void Canvas::shade(const std::function<QColor(QPointF)>& colour) {
    QImage layer(image_.size(), QImage::Format_ARGB32);
    for (int y = 0; y < layer.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(layer.scanLine(y));
        for (int x = 0; x < layer.width(); ++x) {
            const QPointF at((x + 0.5 - layer.width() / 2.0) / kPixels,
                             (y + 0.5 - layer.height() / 2.0) / kPixels);
            line[x] = colour(at).rgba();
        }
    }
    painter_.save();
    // The layer is already in pixels; under the map's scale it would be drawn 24 times too large.
    painter_.resetTransform();
    painter_.drawImage(0, 0, layer);
    painter_.restore();
}

QImage Canvas::finish() {
    painter_.end();
    return image_;
}

double Noise(double x, double y, uint32_t seed) {
    const auto corner = [seed](int64_t cx, int64_t cy) {
        uint64_t h = uint64_t(cx) * 0x9E3779B97F4A7C15 ^ uint64_t(cy) * 0xC2B2AE3D27D4EB4F ^
                     uint64_t(seed) * 0x165667B19E3779F9;
        h = (h ^ (h >> 29)) * 0xBF58476D1CE4E5B9;
        return double((h ^ (h >> 32)) & 0xFFFFFF) / 0x7FFFFF - 1;
    };
    const double fx = std::floor(x), fy = std::floor(y);
    const double tx = (x - fx) * (x - fx) * (3 - 2 * (x - fx)), ty = (y - fy) * (y - fy) * (3 - 2 * (y - fy));
    const auto cx = int64_t(fx), cy = int64_t(fy);
    const double top = std::lerp(corner(cx, cy), corner(cx + 1, cy), tx);
    return std::lerp(top, std::lerp(corner(cx, cy + 1), corner(cx + 1, cy + 1), tx), ty);
}

double Clouds(double x, double y, uint32_t seed) {
    double sum = 0, weight = 0.5;
    for (int octave = 0; octave < 4; ++octave, weight /= 2, x *= 2.03, y *= 2.03) {
        sum += weight * Noise(x + octave * 17.3, y - octave * 9.1, seed);
    }
    return sum;
}

// The ends must differ. With `from` above `to` the curve falls instead of rising.
double Smooth(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return t * t * (3 - 2 * t);
}

QColor Mix(const QColor& a, const QColor& b, double share) {
    share = std::clamp(share, 0.0, 1.0);
    return QColor::fromRgbF(
        float(std::lerp(a.redF(), b.redF(), share)), float(std::lerp(a.greenF(), b.greenF(), share)),
        float(std::lerp(a.blueF(), b.blueF(), share)), float(std::lerp(a.alphaF(), b.alphaF(), share)));
}

QColor Clear(const QColor& colour, double opacity) {
    QColor clear = colour;
    clear.setAlphaF(float(std::clamp(opacity, 0.0, 1.0)));
    return clear;
}

}  // namespace art
