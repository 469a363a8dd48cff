/*
 * Draws a unit from simple shapes on an enlarged transparent canvas, then crops it, brings it to
 * its size and sets it on a pale rim. The constructor opens the painter and finish() closes it, so
 * shapes and blotches must come between the two. Filled shapes all end in the body() that takes a
 * path, which gives them the same light and outline. Blotches cover only what is drawn before
 * them.
 */
#include "brush.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

// Pixels for one unit of length in the finished picture, which is thus 108 by 72; the canvas is
// 432 by 288.
constexpr double kBrushPixels = 36;
constexpr int kFine = 4;  // drawn larger, then brought to its size
const QColor kOutlineColour("#15181a");
constexpr double kOutline = 0.045;

}  // namespace

UnitBrush::UnitBrush(const QColor& paint, const QColor& blotches)
    : paint_(paint),
      blotches_(blotches),
      image_(int(3 * kBrushPixels * kFine), int(2 * kBrushPixels * kFine),
             QImage::Format_ARGB32_Premultiplied) {
    // A new QImage holds arbitrary data, and finish() finds the unit by its alpha.
    image_.fill(Qt::transparent);
    painter_.begin(&image_);
    painter_.setRenderHint(QPainter::Antialiasing);
    painter_.translate(image_.width() / 2.0, image_.height() / 2.0);
    painter_.scale(kBrushPixels * kFine, kBrushPixels * kFine);
}

// Moves the paint towards near-black or cream by the size of `light`: -0.5 is halfway to the dark.
// It must stay within -1 and 1, which body() ensures for its brightest and darkest shade.
QColor UnitBrush::shade(double light) const {
    const QColor towards = light < 0 ? QColor("#101214") : QColor("#fbf7ea");
    const double share = std::abs(light);
    return QColor::fromRgbF(float(std::lerp(paint_.redF(), towards.redF(), share)),
                            float(std::lerp(paint_.greenF(), towards.greenF(), share)),
                            float(std::lerp(paint_.blueF(), towards.blueF(), share)));
}

void UnitBrush::body(const QPainterPath& path, double light) {
    const QRectF area = path.boundingRect();
    // Spans the shape's own bounds, so every part has a bright top and a dark foot, however small
    // it is.
    QLinearGradient sun(area.topLeft(), area.bottomLeft());
    sun.setColorAt(0, shade(std::min(1.0, light + 0.30)));
    sun.setColorAt(0.45, shade(light));
    sun.setColorAt(1, shade(std::max(-1.0, light - 0.32)));
    painter_.setBrush(sun);
    painter_.setPen(QPen(kOutlineColour, kOutline, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter_.drawPath(path);
}

void UnitBrush::body(const QPolygonF& shape, double light) {
    QPainterPath path;
    path.addPolygon(shape);
    path.closeSubpath();
    body(path, light);
}

void UnitBrush::box(double left, double top, double right, double bottom, double light, double round) {
    QPainterPath path;
    path.addRoundedRect(QRectF(QPointF(left, top), QPointF(right, bottom)), round, round);
    body(path, light);
}

void UnitBrush::disc(QPointF at, double size, double light) {
    QPainterPath path;
    path.addEllipse(at, size, size);
    body(path, light);
}

void UnitBrush::barrel(QPointF from, double length, double angle, double thick, bool brake) {
    painter_.save();
    painter_.translate(from);
    // Qt turns clockwise for positive angles, as y points down. The light turns along with the
    // barrel.
    painter_.rotate(-angle);
    box(0, -thick / 2, length, thick / 2, -0.45, 0);
    if (brake) box(length - 0.03, -thick * 0.9, length + 0.09, thick * 0.9, -0.45, 0.02);
    painter_.restore();
}

void UnitBrush::line(QPointF from, QPointF to, double thick, double light) {
    painter_.setPen(QPen(shade(light), thick, Qt::SolidLine, Qt::RoundCap));
    painter_.drawLine(from, to);
}

void UnitBrush::camouflage() {
    if (!blotches_.isValid()) return;
    painter_.save();
    // From here on places count from the upper left corner, 0 to 3 and 0 to 2, whatever transform
    // the caller had set.
    painter_.resetTransform();
    painter_.scale(kBrushPixels * kFine, kBrushPixels * kFine);
    // Paints only where something is drawn already and leaves its alpha as it is, so the stripes
    // end at the unit's outline.
    painter_.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    painter_.setPen(Qt::NoPen);
    blotches_.setAlphaF(0.55f);
    painter_.setBrush(blotches_);
    for (int stripe = 0; stripe < 6; ++stripe) {
        const double x = 0.15 + stripe * 0.56;
        painter_.drawPolygon(
            QPolygonF({{x, 0}, {x + 0.24, 0}, {x - 0.02, 0.9}, {x + 0.2, 2}, {x - 0.1, 2}, {x - 0.26, 0.9}}));
    }
    painter_.restore();
    // An invalid colour makes a second call return at once.
    blotches_ = QColor();
}

// Small units are enlarged too, so that they fill their counter, though less than large ones. A pale rim sets
// all of them off from any colour below.
QImage UnitBrush::finish(double growth) {
    painter_.end();
    // Grows to the bounds of what is drawn, leaving out nearly invisible edge pixels. Something
    // must be drawn, as the sizes are divided by below.
    QRect drawn;
    for (int y = 0; y < image_.height(); ++y) {
        const auto* line = reinterpret_cast<const QRgb*>(image_.constScanLine(y));
        for (int x = 0; x < image_.width(); ++x)
            if (qAlpha(line[x]) > 8) drawn |= QRect(x, y, 1, 1);
    }
    const QSize size = image_.size() / kFine;
    constexpr double rim = 2.0;
    // How much the unit could grow within the rim. At 208 by 136 canvas pixels it is 104 * 4 / 208
    // = 2; with a growth of 0.5 the factor is 1.5, so it ends 78 by 51 pixels large. A unit too
    // large for the room is shrunk to fit, whatever the growth.
    const double fits = std::min((size.width() - 2 * rim) * kFine / drawn.width(),
                                 (size.height() - 2 * rim) * kFine / drawn.height());
    const double scale = (fits > 1 ? 1 + (fits - 1) * growth : fits) / kFine;
    const QImage small =
        image_.copy(drawn).scaled(QSize(qRound(drawn.width() * scale), qRound(drawn.height() * scale)),
                                  Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    QImage shadow = small;
    QPainter pale(&shadow);
    // Keeps the alpha and replaces the colour, which leaves a pale silhouette.
    pale.setCompositionMode(QPainter::CompositionMode_SourceIn);
    pale.fillRect(shadow.rect(), QColor("#f6efdc"));
    pale.end();

    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const QPointF corner((size.width() - small.width()) / 2.0, (size.height() - small.height()) / 2.0);
    // Sixteen silhouettes in a circle of 1.6 pixels join into an even rim, within the 2 pixels
    // kept free above. The unit itself must come last, to cover their middle.
    for (int side = 0; side < 16; ++side) {
        const double angle = side * M_PI / 8;
        painter.drawImage(corner + QPointF(std::cos(angle), std::sin(angle)) * rim * 0.8, shadow);
    }
    painter.drawImage(corner, small);
    return picture;
}

}  // namespace art
