// Draws units in one style: one outline, light from above, a nation's paint.
#pragma once

#include <QColor>
#include <QImage>
#include <QPainter>
#include <QPainterPath>
#include <QPolygonF>

namespace art {

// A picture 3 wide and 2 high with (0, 0) in its middle; y points down, vehicles look to the right.
class UnitBrush {
  public:
    explicit UnitBrush(const QColor& paint, const QColor& blotches = {});

    QPainter& p() { return painter_; }
    QColor paint() const { return paint_; }
    QColor shade(double light) const;  // -1 black, 0 the paint, 1 white

    void body(const QPainterPath& path, double light = 0);
    void body(const QPolygonF& shape, double light = 0);
    void box(double left, double top, double right, double bottom, double light = 0, double round = 0.03);
    void disc(QPointF at, double size, double light = 0);
    // The angle is upwards, in degrees.
    void barrel(QPointF from, double length, double angle, double thick, bool brake = false);
    void line(QPointF from, QPointF to, double thick, double light = -0.6);
    void camouflage();  // puts the blotches on all that is drawn already; to be called once
    // `growth` is how much a small unit grows towards the size of large ones: 0 not at all, 1 until it fills
    // its share of the room.
    QImage finish(double growth);

  private:
    QColor paint_, blotches_;
    QImage image_;
    QPainter painter_;
};

}  // namespace art
