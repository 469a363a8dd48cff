#include "brush.h"

#include <cmath>

namespace art {
namespace {

constexpr double kPixels = 48;
const QColor kInk("#15181a");
constexpr double kOutline = 0.045;

}  // namespace

UnitBrush::UnitBrush(const QColor& paint)
    : paint_(paint), image_(int(3 * kPixels), int(2 * kPixels), QImage::Format_ARGB32_Premultiplied) {
    image_.fill(Qt::transparent);
    painter_.begin(&image_);
    painter_.setRenderHint(QPainter::Antialiasing);
    painter_.translate(image_.width() / 2.0, image_.height() / 2.0);
    painter_.scale(kPixels, kPixels);
}

QColor UnitBrush::shade(double light) const {
    const QColor towards = light < 0 ? QColor("#101214") : QColor("#fbf7ea");
    const double share = std::abs(light);
    return QColor::fromRgbF(float(std::lerp(paint_.redF(), towards.redF(), share)),
                            float(std::lerp(paint_.greenF(), towards.greenF(), share)),
                            float(std::lerp(paint_.blueF(), towards.blueF(), share)));
}

void UnitBrush::body(const QPainterPath& path, double light) {
    const QRectF area = path.boundingRect();
    QLinearGradient sun(area.topLeft(), area.bottomLeft());
    sun.setColorAt(0, shade(std::min(1.0, light + 0.30)));
    sun.setColorAt(0.45, shade(light));
    sun.setColorAt(1, shade(std::max(-1.0, light - 0.32)));
    painter_.setBrush(sun);
    painter_.setPen(QPen(kInk, kOutline, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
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
    painter_.rotate(-angle);
    box(0, -thick / 2, length, thick / 2, -0.25, 0);
    if (brake) box(length - 0.03, -thick * 0.9, length + 0.09, thick * 0.9, -0.25, 0.02);
    painter_.restore();
}

void UnitBrush::line(QPointF from, QPointF to, double thick, double light) {
    painter_.setPen(QPen(shade(light), thick, Qt::SolidLine, Qt::RoundCap));
    painter_.drawLine(from, to);
}

QImage UnitBrush::finish() {
    painter_.end();
    return image_;
}

}  // namespace art
