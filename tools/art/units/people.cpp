// Soldiers and riders.
#include "shapes.h"

#include <cmath>

namespace art {
namespace {

// Paints one figure around its own origin, from back to front, so that later parts cover earlier
// ones: legs, pack, coat, weapon, arm, head. The kind changes only a few parts, and a marine
// differs from a rifleman just in the tone of his helmet.
void Soldier(UnitBrush& b, QPointF at, double size, Trooper kind) {
    QPainter& p = b.p();
    p.save();
    // Moving before scaling keeps `at` in the units of the picture. The other way round, a size of
    // 0.92 would pull a soldier meant for -0.72 in to -0.66.
    p.translate(at);
    p.scale(size, size);
    // A soldier who marches to the right: legs, coat, pack, arms with the weapon, head.
    b.body(QPolygonF({{-0.05, 0.30}, {0.10, 0.30}, {0.32, 0.86}, {0.16, 0.90}, {0.0, 0.52}}), -0.25);
    b.body(
        QPolygonF({{-0.14, 0.30}, {0.04, 0.30}, {-0.06, 0.60}, {-0.22, 0.92}, {-0.38, 0.88}, {-0.20, 0.58}}),
        -0.2);
    const bool civil = kind == Trooper::Partisan || kind == Trooper::Militia;
    // Painted before the coat, which overlaps its front edge so that the pack seems to hang on the
    // back.
    if (!civil && kind != Trooper::Officer) b.box(-0.40, -0.22, -0.16, 0.14, -0.3, 0.06);
    QPainterPath coat(QPointF(-0.20, -0.28));
    coat.quadTo({0.02, -0.38}, {0.20, -0.26});
    coat.lineTo(0.20, 0.18);
    coat.lineTo(kind == Trooper::Officer ? 0.26 : 0.18, 0.40);
    coat.lineTo(-0.22, 0.40);
    coat.closeSubpath();
    b.body(coat);
    b.line({-0.20, 0.12}, {0.18, 0.12}, 0.05, -0.5);
    if (kind == Trooper::Ski) {
        // Two skis, one slightly lower than the other. As y grows downwards, subtracting 0.10
        // bends their tips up.
        for (double y : {0.90, 0.97}) {
            b.line({-0.62, y}, {0.50, y}, 0.05, 0.6);
            b.line({0.50, y}, {0.64, y - 0.10}, 0.05, 0.6);
        }
    }
    // The default is a rifle with a bayonet, so a new kind of trooper gets one without any change
    // here.
    switch (kind) {
        case Trooper::Engineer:
            b.line({0.52, -0.62}, {0.02, 0.30}, 0.055, -0.45);
            b.body(QPolygonF({{0.44, -0.60}, {0.62, -0.52}, {0.70, -0.78}, {0.56, -0.88}}), 0.35);
            break;
        case Trooper::AntiTank:
            b.line({-0.62, -0.44}, {0.78, -0.20}, 0.11, -0.45);
            b.disc({0.80, -0.19}, 0.10, -0.2);
            break;
        case Trooper::Guard:
        case Trooper::Heavy:
            b.line({-0.24, 0.02}, {0.82, -0.16}, 0.085, -0.5);
            b.line({0.22, -0.02}, {0.28, 0.20}, 0.06, -0.5);
            break;
        case Trooper::Officer:
            b.line({0.22, 0.02}, {0.62, -0.30}, 0.05, 0.4);
            break;
        default:
            b.line({-0.26, 0.16}, {0.74, -0.30}, 0.06, -0.5);
            b.line({0.62, -0.25}, {0.84, -0.35}, 0.025, 0.5);
    }
    // The arm comes after the weapon so that it lies over it and seems to hold it.
    b.line({0.10, -0.20}, {0.36, 0.00}, 0.10, -0.08);
    // The face, then what the head wears.
    p.setPen(QPen(QColor("#15181a"), 0.03));
    p.setBrush(QColor("#d9b48f"));
    p.drawEllipse(QPointF(0.05, -0.48), 0.135, 0.16);
    QPainterPath hat;
    // Partisans and militia wear a flat cap, officers and mountain troops have their own hats, and
    // all other kinds get the helmet of the last branch.
    if (civil) {
        hat.addRoundedRect(QRectF(-0.14, -0.72, 0.36, 0.15), 0.06, 0.06);
    } else if (kind == Trooper::Officer) {
        hat.moveTo(-0.16, -0.58);
        hat.cubicTo({-0.22, -0.80}, {0.30, -0.80}, {0.24, -0.58});
        hat.lineTo(0.34, -0.55);
        hat.closeSubpath();
    } else if (kind == Trooper::Mountain) {
        hat.moveTo(-0.14, -0.56);
        hat.lineTo(-0.10, -0.76);
        hat.lineTo(0.20, -0.76);
        hat.lineTo(0.36, -0.56);
        hat.closeSubpath();
    } else {
        hat.moveTo(-0.20, -0.50);
        hat.cubicTo({-0.20, -0.80}, {0.28, -0.82}, {0.28, -0.56});
        hat.lineTo(0.33, -0.50);
        hat.closeSubpath();
    }
    b.body(hat, kind == Trooper::Marine ? 0.25 : -0.05);
    // Puts back the position, scale, pen and brush, so that the next soldier is placed from the
    // picture's origin and not from this one's.
    p.restore();
}

// The horse has a fixed brown instead of the unit's paint. Body, head and legs are a single
// outline, so moving one point can bend its neighbours. The pen and brush set here stay on the
// painter afterwards.
void Horse(UnitBrush& b) {
    const QColor coat("#6b4a30");
    QPainter& p = b.p();
    QPainterPath horse(QPointF(-0.72, -0.06));
    horse.cubicTo({-0.30, -0.22}, {0.20, -0.16}, {0.40, -0.14});
    horse.lineTo(0.66, -0.56);
    horse.lineTo(0.80, -0.60);
    horse.lineTo(1.06, -0.34);
    horse.lineTo(0.98, -0.24);
    horse.lineTo(0.82, -0.28);
    horse.cubicTo({0.70, 0.02}, {0.60, 0.16}, {0.48, 0.24});
    horse.lineTo(0.78, 0.52);
    horse.lineTo(0.62, 0.80);
    horse.lineTo(0.54, 0.76);
    horse.lineTo(0.62, 0.54);
    horse.lineTo(0.30, 0.30);
    horse.lineTo(0.22, 0.86);
    horse.lineTo(0.12, 0.86);
    horse.lineTo(0.12, 0.28);
    horse.lineTo(-0.40, 0.26);
    horse.lineTo(-0.66, 0.56);
    horse.lineTo(-0.86, 0.84);
    horse.lineTo(-0.95, 0.80);
    horse.lineTo(-0.78, 0.50);
    horse.lineTo(-0.74, 0.26);
    horse.closeSubpath();
    // The tail is drawn first so that the body hides where it begins.
    p.setPen(QPen(coat.darker(160), 0.10, Qt::SolidLine, Qt::RoundCap));
    p.drawLine(QPointF(-0.74, -0.02), QPointF(-1.02, 0.34));
    QLinearGradient sun(QPointF(0, -0.6), QPointF(0, 0.8));
    sun.setColorAt(0, coat.lighter(150));
    sun.setColorAt(1, coat.darker(140));
    p.setBrush(sun);
    p.setPen(QPen(QColor("#15181a"), 0.045, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    p.drawPath(horse);
}

// What stands behind the soldiers: the post of a garrison, the woods of partisans.
void Ground(UnitBrush& b, Trooper kind) {
    if (kind == Trooper::Garrison) {
        b.box(-0.98, -0.52, -0.38, 0.86, 0.35, 0.02);
        // Each stripe lies 0.30 below the last and climbs 0.18 to the right. The left ends run
        // from -0.20 to 0.70, which keeps all four inside the box of the post.
        for (int stripe = 0; stripe < 4; ++stripe)
            b.line({-0.92, -0.20 + stripe * 0.30}, {-0.44, -0.38 + stripe * 0.30}, 0.09, -0.3);
        b.body(QPolygonF({{-1.08, -0.50}, {-0.68, -0.82}, {-0.28, -0.50}}), -0.2);
        // Two sacks side by side, overlapping by 0.02, with a third laid over the joint between
        // them.
        for (double x : {0.62, 0.98}) b.box(x - 0.20, 0.62, x + 0.18, 0.86, 0.3, 0.09);
        b.box(0.60, 0.40, 0.98, 0.63, 0.35, 0.09);
    } else if (kind == Trooper::Partisan) {
        b.p().setPen(QPen(QColor("#15181a"), 0.04));
        b.p().setBrush(QColor("#3f6b3a"));
        // Each tree is two triangles; the upper one is narrower and painted second, so it covers
        // the tip of the lower.
        for (double x : {-1.02, 0.02, 1.02}) {
            b.p().drawPolygon(QPolygonF({{x - 0.34, 0.72}, {x, -0.10}, {x + 0.34, 0.72}}));
            b.p().drawPolygon(QPolygonF({{x - 0.27, 0.20}, {x, -0.62}, {x + 0.27, 0.20}}));
        }
    }
}

}  // namespace

// Draws the background first and the soldiers over it. A count other than 1 or 2 gives three
// soldiers.
void DrawTroopers(UnitBrush& b, Trooper kind, int count) {
    Ground(b, kind);
    // The places run from back to front: the last one is the lowest in the picture and is painted
    // over the others, so the middle soldier of three stands in front.
    const QList<QPointF> places = count == 1   ? QList<QPointF>{{0, -0.02}}
                                  : count == 2 ? QList<QPointF>{{-0.42, -0.10}, {0.40, 0.02}}
                                               : QList<QPointF>{{-0.72, -0.08}, {0.70, -0.08}, {0, 0.06}};
    // The banner is painted before the soldiers so that they stand in front of its pole. The point
    // at 0.32 between the two at 0.5 cuts the notch into the flag's end.
    if (kind == Trooper::Guard) {
        b.line({-0.3, 0.5}, {-0.3, -0.95}, 0.06, -0.5);
        b.p().setPen(QPen(QColor("#15181a"), 0.04));
        b.p().setBrush(QColor("#e2b73a"));
        b.p().drawPolygon(
            QPolygonF({{-0.28, -0.95}, {0.5, -0.86}, {0.32, -0.7}, {0.5, -0.52}, {-0.28, -0.5}}));
    }
    // Three soldiers are drawn a little smaller, as they have to share the width.
    for (QPointF at : places) Soldier(b, at, count == 3 ? 0.92 : 1.0, kind);
}

void DrawRider(UnitBrush& b) {
    Horse(b);
    // Saved only after the horse is drawn, so the shift moves just the rider into the saddle and
    // is undone at the end.
    b.p().save();
    b.p().translate(-0.06, -0.30);
    b.body(QPolygonF({{-0.06, 0.14}, {0.12, 0.10}, {0.26, 0.44}, {0.16, 0.62}, {0.06, 0.58}}), -0.2);
    b.box(-0.16, -0.28, 0.16, 0.20, 0, 0.08);
    b.line({0.06, -0.14}, {0.46, 0.06}, 0.09, -0.05);
    b.line({-0.22, 0.20}, {0.28, -0.62}, 0.05, -0.5);
    b.p().setBrush(QColor("#d9b48f"));
    b.p().setPen(QPen(QColor("#15181a"), 0.03));
    b.p().drawEllipse(QPointF(0.03, -0.40), 0.12, 0.13);
    // Closed along its lower edge and painted after the face, so it covers the top of the head and
    // leaves the rest visible.
    QPainterPath helmet(QPointF(-0.14, -0.42));
    helmet.cubicTo({-0.14, -0.66}, {0.22, -0.66}, {0.22, -0.44});
    helmet.closeSubpath();
    b.body(helmet, -0.05);
    b.p().restore();
}

// Both machines share the frame and the rider; a bicycle has thinner tyres and no engine block.
void DrawMotorcycle(UnitBrush& b, bool bicycle) {
    for (double x : {-0.62, 0.62}) {
        // Without this the wheels would be filled with whatever brush was used last.
        b.p().setBrush(Qt::NoBrush);
        b.p().setPen(QPen(QColor("#15181a"), bicycle ? 0.05 : 0.13));
        b.p().drawEllipse(QPointF(x, 0.46), 0.32, 0.32);
    }
    b.line({-0.62, 0.46}, {-0.05, 0.40}, 0.06, -0.3);
    b.line({-0.05, 0.40}, {0.42, -0.02}, 0.06, -0.3);
    b.line({0.62, 0.46}, {0.40, -0.12}, 0.06, -0.3);
    if (!bicycle) b.box(-0.30, 0.10, 0.26, 0.44, -0.2, 0.08);
    b.body(QPolygonF({{-0.28, -0.46}, {0.02, -0.50}, {0.06, 0.02}, {-0.32, 0.04}}));
    b.line({-0.04, -0.36}, {0.38, -0.14}, 0.10, -0.05);
    // Thigh and shin are two lines that meet at the knee, (0.12, 0.22); move that point in both or
    // the leg breaks.
    b.line({-0.16, 0.04}, {0.12, 0.22}, 0.12, -0.25);
    b.line({0.12, 0.22}, {0.02, 0.52}, 0.11, -0.25);
    b.line({-0.40, -0.48}, {0.06, 0.10}, 0.05, -0.5);
    b.p().setBrush(QColor("#d9b48f"));
    b.p().setPen(QPen(QColor("#15181a"), 0.03));
    b.p().drawEllipse(QPointF(-0.06, -0.62), 0.12, 0.13);
    QPainterPath helmet(QPointF(-0.24, -0.62));
    helmet.cubicTo({-0.24, -0.86}, {0.14, -0.86}, {0.14, -0.64});
    helmet.closeSubpath();
    b.body(helmet, -0.05);
}

// Takes its centre in the picture's units and leaves its own pen and brush on the painter.
void DrawStar(UnitBrush& b, QPointF at) {
    QPolygonF star;
    for (int corner = 0; corner < 10; ++corner) {
        // Ten corners, 36 degrees apart, alternate between the tips at 0.32 and the notches at
        // 0.13. Subtracting a quarter turn puts corner 0 at (0, -0.32), straight up, and corner 5
        // is the notch straight below.
        const double angle = corner * M_PI / 5 - M_PI / 2, out = corner % 2 ? 0.13 : 0.32;
        star << at + QPointF(std::cos(angle), std::sin(angle)) * out;
    }
    b.p().setBrush(QColor("#e6b93c"));
    b.p().setPen(QPen(QColor("#15181a"), 0.045));
    b.p().drawPolygon(star);
}

}  // namespace art
