// Planes from above, ships from the side.
#include "shapes.h"

#include <cmath>

namespace art {
namespace {

QPainterPath Wing(double side, const PlaneShape& s, double x) {
    const double tip = side * s.span / 2, root = side * s.width * 0.4;
    QPainterPath wing(QPointF(x + s.chord / 2, root));
    if (s.ellipse) {
        wing.cubicTo({x + s.chord * 0.55, tip * 0.6}, {x + s.chord * 0.3, tip}, {x - s.sweep, tip});
        wing.cubicTo({x - s.chord * 0.5, tip}, {x - s.chord * 0.65, tip * 0.6}, {x - s.chord / 2, root});
    } else {
        const double back = s.sweep + s.chord * (1 - s.taper) * 0.4;
        wing.lineTo(x + s.chord / 2 - back, tip * 0.97);
        wing.quadTo({x + s.chord / 2 - back - s.chord * s.taper * 0.4, tip * 1.03},
                    {x + s.chord / 2 - back - s.chord * s.taper, tip * 0.96});
        wing.lineTo(x - s.chord / 2, root);
    }
    wing.closeSubpath();
    return wing;
}

}  // namespace

void DrawPlane(UnitBrush& b, const PlaneShape& s, const QColor& mark) {
    QPainter& p = b.p();
    p.save();
    p.rotate(-90);  // the nose looks up
    p.scale(0.98, 0.98);
    const double nose = s.length / 2, tail = -nose, wing = nose * 0.22;
    PlaneShape stabiliser = s;
    stabiliser.span = s.span * 0.34;
    stabiliser.chord = s.chord * 0.55;
    for (double side : {-1.0, 1.0}) b.body(Wing(side, stabiliser, tail + 0.12), -0.05);
    if (s.booms) {
        for (double side : {-1.0, 1.0})
            b.box(tail + 0.02, side * 0.30 - 0.05, nose * 0.72, side * 0.30 + 0.05, -0.05, 0.05);
    }
    for (double side : {-1.0, 1.0}) b.body(Wing(side, s, wing));
    const int perSide = s.engines / 2;
    for (int engine = 0; engine < perSide; ++engine) {
        for (double side : {-1.0, 1.0}) {
            const double y = side * (0.30 + engine * 0.26),
                         front = wing + s.chord / 2 + (s.jet ? 0.02 : 0.16);
            b.box(wing - s.chord * 0.3, y - 0.06, front, y + 0.06, -0.18, 0.05);
            if (!s.jet) b.line({front + 0.02, y - 0.12}, {front + 0.02, y + 0.12}, 0.025, -0.5);
        }
    }
    QPainterPath hull(QPointF(nose, 0));
    hull.cubicTo({nose, s.width * 0.62}, {nose * 0.4, s.width * 0.55}, {tail * 0.6, s.width * 0.22});
    hull.lineTo(tail, 0.02);
    hull.lineTo(tail, -0.02);
    hull.lineTo(tail * 0.6, -s.width * 0.22);
    hull.cubicTo({nose * 0.4, -s.width * 0.55}, {nose, -s.width * 0.62}, {nose, 0});
    if (!s.booms || s.engines != 2) b.body(hull, 0.08);
    if (s.booms) b.box(-0.10, -0.08, nose * 0.75, 0.08, 0.08, 0.08);
    QPainterPath glass;
    glass.addEllipse(QPointF(nose * (s.engines > 1 ? 0.72 : 0.16), 0), s.engines > 1 ? 0.10 : 0.13,
                     s.width * 0.26);
    b.p().setBrush(QColor("#b9d3dc"));
    b.p().setPen(QPen(QColor("#15181a"), 0.03));
    b.p().drawPath(glass);
    if (s.engines % 2 && !s.jet) b.line({nose + 0.03, -0.20}, {nose + 0.03, 0.20}, 0.03, -0.5);
    if (s.biplane) b.line({wing + 0.02, -s.span * 0.42}, {wing + 0.02, s.span * 0.42}, 0.035, 0.35);
    if (s.floats) {
        for (double side : {-1.0, 1.0})
            b.box(tail * 0.2, side * 0.20 - 0.04, nose * 0.9, side * 0.20 + 0.04, 0.2, 0.04);
    }
    for (double side : {-1.0, 1.0}) {
        const QPointF at(wing - s.chord * 0.02, side * s.span * 0.36);
        p.setPen(Qt::NoPen);
        p.setBrush(QColor("#f4efe2"));
        p.drawEllipse(at, 0.085, 0.085);
        p.setBrush(mark);
        p.drawEllipse(at, 0.055, 0.055);
    }
    p.restore();
}

void DrawShip(UnitBrush& b, const ShipShape& s) {
    const double half = s.length / 2, deck = 0.22;
    const auto turret = [&](double x, double y, double direction) {
        for (double up : {0.0, 0.045}) {
            b.line({x, y - s.turretSize * 0.4 - up},
                   {x + direction * s.turretSize * 1.9, y - s.turretSize * 0.55 - up}, 0.035, -0.5);
        }
        b.box(x - s.turretSize * 0.7, y - s.turretSize * 0.85, x + s.turretSize * 0.7, y, 0.05, 0.04);
    };
    if (s.flatDeck) {
        b.box(half * 0.05, deck - 0.62, half * 0.30, deck - 0.12, 0.08);
        b.line({half * 0.16, deck - 0.62}, {half * 0.16, deck - 0.88}, 0.035);
        b.body(
            QPolygonF({{-half, deck - 0.12}, {half, deck - 0.12}, {half * 0.95, deck}, {-half * 0.97, deck}}),
            0.15);
    } else {
        const double room = half * 0.78;
        for (int k = 0; k < s.turretsFore; ++k)
            turret(room - k * s.turretSize * 2.1, deck - (k % 2) * s.turretSize * 0.8, 1);
        for (int k = 0; k < s.turretsAft; ++k)
            turret(-room + k * s.turretSize * 2.1, deck - (k % 2) * s.turretSize * 0.8, -1);
        const double fore = half * 0.34, aft = -half * 0.34;
        b.box(aft, deck - 0.22, fore, deck, -0.05);
        for (int k = 0; k < s.funnels; ++k) {
            const double x = aft + 0.12 + (k + 0.5) * (fore - aft - 0.36) / s.funnels;
            b.body(QPolygonF({{x - 0.09, deck - 0.2},
                              {x - 0.12, deck - s.tower * 0.86},
                              {x + 0.05, deck - s.tower * 0.86},
                              {x + 0.08, deck - 0.2}}),
                   -0.2);
        }
        b.body(QPolygonF({{fore - 0.22, deck - 0.15},
                          {fore - 0.16, deck - s.tower},
                          {fore + 0.02, deck - s.tower},
                          {fore + 0.08, deck - 0.15}}),
               0.1);
        b.line({fore - 0.10, deck - s.tower}, {fore - 0.10, deck - s.tower - 0.26}, 0.03);
        b.line({aft + 0.06, deck - 0.2}, {aft + 0.06, deck - s.tower * 0.95}, 0.03);
    }
    QPainterPath hull(QPointF(-half * 0.98, deck));
    hull.lineTo(half, deck - 0.05);
    hull.quadTo({half * 0.93, deck + s.height * 0.7}, {half * 0.86, deck + s.height});
    hull.lineTo(-half * 0.86, deck + s.height);
    hull.quadTo({-half * 0.97, deck + s.height * 0.6}, {-half * 0.98, deck});
    b.body(hull, -0.05);
    b.line({-half * 0.9, deck + s.height * 0.8}, {half * 0.88, deck + s.height * 0.8}, 0.035, -0.45);
}

void DrawSubmarine(UnitBrush& b, double length) {
    const double half = length / 2;
    b.line({0.06, -0.2}, {0.06, -0.58}, 0.035);
    b.body(QPolygonF({{-0.26, 0.14}, {-0.20, -0.20}, {0.22, -0.20}, {0.30, 0.14}}), 0.05);
    b.line({half * 0.42, 0.05}, {half * 0.66, -0.02}, 0.045);
    b.box(half * 0.34, 0.0, half * 0.46, 0.14, 0);
    QPainterPath hull(QPointF(-half, 0.24));
    hull.cubicTo({-half * 0.6, 0.10}, {half * 0.6, 0.08}, {half, 0.16});
    hull.cubicTo({half * 0.92, 0.46}, {half * 0.4, 0.48}, {0, 0.48});
    hull.cubicTo({-half * 0.5, 0.48}, {-half * 0.8, 0.42}, {-half, 0.24});
    b.body(hull, -0.15);
}

void DrawBoat(UnitBrush& b, bool landing) {
    if (landing) {
        b.body(QPolygonF({{-1.15, -0.05}, {0.85, -0.05}, {1.20, -0.30}, {1.05, 0.42}, {-1.0, 0.42}}), 0.05);
        b.box(-1.05, -0.36, -0.60, -0.02, -0.05);
        return;
    }
    b.line({-0.1, -0.3}, {-0.1, -0.66}, 0.03);
    b.body(QPolygonF({{-0.42, 0.06}, {-0.34, -0.28}, {0.10, -0.28}, {0.34, 0.06}}), 0.1);
    b.box(-0.95, -0.08, -0.55, 0.04, -0.3);
    b.line({0.52, 0.0}, {0.80, -0.10}, 0.05);
    QPainterPath hull(QPointF(-1.15, 0.04));
    hull.lineTo(1.22, -0.02);
    hull.quadTo({0.95, 0.34}, {0.72, 0.40});
    hull.lineTo(-1.10, 0.40);
    hull.closeSubpath();
    b.body(hull, -0.05);
}

void DrawFreighter(UnitBrush& b) {
    for (double x : {-0.75, 0.72}) {
        b.line({x, 0.08}, {x, -0.62}, 0.035);
        b.line({x, -0.5}, {x + 0.32, 0.0}, 0.025);
    }
    b.box(-0.28, -0.36, 0.20, 0.10, 0.35);
    b.body(QPolygonF({{-0.18, -0.36}, {-0.16, -0.66}, {0.04, -0.66}, {0.06, -0.36}}), -0.3);
    for (double x : {-1.05, -0.58, 0.40, 0.86}) b.box(x, -0.04, x + 0.26, 0.10, -0.1);
    QPainterPath hull(QPointF(-1.30, 0.06));
    hull.lineTo(1.34, 0.02);
    hull.quadTo({1.2, 0.36}, {1.12, 0.48});
    hull.lineTo(-1.14, 0.48);
    hull.closeSubpath();
    b.body(hull, -0.15);
}

}  // namespace art
