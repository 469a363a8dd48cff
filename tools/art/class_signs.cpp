/*
 * Draws each kind's sign as a few plain shapes in one colour, on a square from -50 to 50 around
 * the middle. A table leads from a sign's name to the function that draws it, and the list of
 * names comes from the same table. DrawClassSign sets a brush and no pen before it calls the
 * function; the shapes count on that, and helpers that need a pen put the old state back
 * afterwards.
 */
#include "class_signs.h"

#include "drawn.h"

#include <QMap>
#include <QPainter>
#include <QPainterPath>

#include <functional>

namespace art {
namespace {

const QColor kClassColour("#f0e9d6");

// A polygon around the middle, with coordinates from -50 to 50.
void Polygon(QPainter& p, std::initializer_list<QPointF> points) {
    p.drawPolygon(QPolygonF(QList<QPointF>(points)));
}
// Brings its own pen, as signs are filled without one, and restores the painter so that later
// shapes get no outline.
void Stroke(QPainter& p, double width, std::initializer_list<QPointF> points) {
    p.save();
    p.setPen(QPen(kClassColour, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    p.drawPolyline(QPolygonF(QList<QPointF>(points)));
    p.restore();
}
// The pen lies half on each side of the radius: a wheel of 15 covers the ring from 12 to 18.
void Wheel(QPainter& p, double x, double y, double radius) {
    p.save();
    p.setBrush(Qt::NoBrush);
    p.setPen(QPen(kClassColour, 6));
    p.drawEllipse(QPointF(x, y), radius, radius);
    p.restore();
}

void Infantry(QPainter& p) {
    for (const int side : {-1, 1}) {
        p.save();
        // Mirroring comes before the turn, so the same upright rifle leans once to each side and
        // the two cross.
        p.scale(side, 1);
        p.rotate(45);
        p.drawRoundedRect(QRectF(-3, -46, 6, 56), 3, 3);
        Polygon(p, {{-4, -6}, {5, -6}, {7, 16}, {13, 44}, {0, 46}, {-4, 16}});
        p.restore();
    }
}

void Tank(QPainter& p) {
    p.drawRoundedRect(QRectF(-42, 4, 84, 26), 13, 13);
    Polygon(p, {{-36, 2}, {-28, -10}, {34, -10}, {42, 2}});
    Polygon(p, {{-18, -12}, {-12, -28}, {14, -28}, {20, -12}});
    p.drawRect(QRectF(14, -24, 34, 6));
}

// A negative angle lifts the muzzle, since y points down: -32 with a length of 54 puts its end
// near (40, -25). The barrel turns around (-6, 4), just above the wheel's middle.
void Gun(QPainter& p, double angle, double length, bool hasShield) {
    Wheel(p, -4, 14, 15);
    Stroke(p, 7, {{-6, 14}, {-44, 30}});
    p.save();
    p.translate(-6, 4);
    p.rotate(angle);
    p.drawRoundedRect(QRectF(-14, -5, 24, 10), 3, 3);
    p.drawRect(QRectF(0, -3.5, length, 7));
    p.restore();
    if (hasShield) Stroke(p, 6, {{6, 14}, {10, -22}});
}

void AntiAircraft(QPainter& p) {
    Stroke(p, 7, {{-34, 34}, {0, 16}, {34, 34}});
    for (const int x : {-8, 8}) {
        p.save();
        p.translate(x, 10);
        // Both barrels turn the same way, each around its own foot, so they stay parallel.
        p.rotate(18);
        p.drawRect(QRectF(-3.5, -54, 7, 54));
        p.drawRect(QRectF(-7, -14, 14, 18));
        p.restore();
    }
}

// `engines` holds distances from the middle line, and each is drawn on both sides: {16, 32} gives
// four engines, {20} two. The wing is 1.5 chords deep at the middle and 0.6 at the tips.
void Plane(QPainter& p, double span, double chord, std::initializer_list<double> engines) {
    Polygon(p, {{0, -44}, {6, -34}, {7, 10}, {4, 40}, {-4, 40}, {-7, 10}, {-6, -34}});
    Polygon(p, {{0, -20},
                {span, -12},
                {span, -12 + chord * 0.6},
                {0, -20 + chord * 1.5},
                {-span, -12 + chord * 0.6},
                {-span, -12}});
    Polygon(p, {{0, 28}, {17, 34}, {17, 41}, {-17, 41}, {-17, 34}});
    for (const double x : engines) {
        for (const int side : {-1, 1}) p.drawRoundedRect(QRectF(side * x - 4, -28, 8, 24), 4, 4);
    }
}

void Ship(QPainter& p) {
    Polygon(p, {{-46, 8}, {48, 8}, {38, 28}, {-38, 28}});
    Polygon(p, {{-14, 6}, {-14, -8}, {-4, -8}, {-4, -22}, {8, -22}, {8, -8}, {18, -8}, {18, 6}});
    p.drawRect(QRectF(0, -36, 4, 16));
    Polygon(p, {{-36, 6}, {-36, -2}, {-22, -2}, {-20, 6}});
    Polygon(p, {{24, 6}, {26, -2}, {38, -2}, {38, 6}});
    Stroke(p, 4, {{-34, -1}, {-46, -7}});
    Stroke(p, 4, {{36, -1}, {47, -7}});
}

void Fortress(QPainter& p) {
    QPainterPath wall;
    wall.moveTo(-44, 30);
    wall.lineTo(-36, -6);
    wall.quadTo(0, -34, 36, -6);
    wall.lineTo(44, 30);
    wall.closeSubpath();
    wall.addRect(QRectF(-24, 2, 48, 9));  // the bunker's slit, left open by the odd-even rule
    p.drawPath(wall);
}

void Mine(QPainter& p) {
    for (int i = 0; i < 8; ++i) {
        p.save();
        p.rotate(i * 45);
        // Each spike ends at 24 from the middle, inside the body's radius of 28, so no gap shows.
        p.drawRoundedRect(QRectF(-4, -44, 8, 20), 4, 4);
        p.restore();
    }
    p.drawEllipse(QPointF(), 28, 28);
}

// Built at the first call and kept. The map sorts its keys, so names come in alphabetical order.
const QMap<QString, std::function<void(QPainter&)>>& ClassSigns() {
    static const QMap<QString, std::function<void(QPainter&)>> signs = {
        {"FilterInfantry", Infantry},
        {"FilterTank", Tank},
        {"FilterArtillery", [](QPainter& p) { Gun(p, -32, 54, false); }},
        {"FilterAntitank", [](QPainter& p) { Gun(p, -2, 52, true); }},
        {"FilterAA", AntiAircraft},
        {"FilterFighter", [](QPainter& p) { Plane(p, 40, 15, {}); }},
        {"FilterCAS", [](QPainter& p) { Plane(p, 44, 17, {20}); }},
        {"FilterBomber",
         [](QPainter& p) {
             Plane(p, 48, 15, {16, 32});
         }},
        {"FilterBoat", Ship},
        {"FilterBuilding", Fortress},
        {"Mine", Mine}};
    return signs;
}

}  // namespace

QStringList ClassSignNames() {
    return ClassSigns().keys();
}

QImage DrawClassSign(const QString& name) {
    return DrawnInSquare(64, [&](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.setBrush(kClassColour);
        // An unknown name yields an empty function, and calling that throws
        // std::bad_function_call: the name must be one of ClassSignNames().
        ClassSigns().value(name)(p);
    });
}

}  // namespace art
