// Units that are no vehicles: bunkers, mines, rockets, balloons.
#include "shapes.h"

#include <cmath>

namespace art {
namespace {

// Ties a kind of unit to its drawing. The lambdas in the table capture nothing, so they fit a
// plain function pointer.
struct Building {
    const char* kind;
    void (*draw)(UnitBrush& b);
};

// The ground at y = 0.62, where most things here have their foot. Drawn last it covers their lower
// edges, drawn first it lies behind them.
void DrawEarth(UnitBrush& b) {
    b.line({-1.2, 0.62}, {1.2, 0.62}, 0.07, -0.55);
}

// Barrels come first, so that the housing hides their rear ends and the earth in turn hides its
// foot. The heavy one has a second barrel, longer and thicker, above the first.
void DrawBattery(UnitBrush& b, bool isHeavy) {
    b.barrel({0.0, -0.12}, 1.05, 10, 0.12);
    if (isHeavy) b.barrel({-0.1, -0.3}, 1.2, 10, 0.16);
    b.body(QPolygonF({{-0.70, 0.22}, {-0.58, -0.30}, {0.20, -0.30}, {0.42, 0.22}}), 0.1);
    b.body(QPolygonF({{-1.2, 0.62}, {-0.95, 0.18}, {0.95, 0.18}, {1.2, 0.62}}), 0.35);
}

void DrawBunker(UnitBrush& b) {
    b.body(QPolygonF(
               {{-1.15, 0.60}, {-0.90, -0.12}, {-0.40, -0.38}, {0.40, -0.38}, {0.90, -0.12}, {1.15, 0.60}}),
           0.35);
    // Set by hand, as the slit has neither the nation's paint nor an outline. Nothing needs to be
    // restored: body() and line() choose their own pens.
    b.p().setPen(Qt::NoPen);
    b.p().setBrush(QColor("#15181a"));
    b.p().drawRect(QRectF(-0.55, -0.04, 1.1, 0.15));
    // Starts at the slit's middle height: -0.04 + 0.15 / 2 = 0.035.
    b.barrel({0.2, 0.035}, 0.62, 0, 0.05);
}

// The kinds are looked up by their exact text, and the first match counts, so a kind should stand
// here once.
const Building kBuildings[] = {
    {"depot",
     [](UnitBrush& b) {
         for (int row = 0; row < 3; ++row) {
             for (int column = 0; column < 3 - row; ++column) {
                 // Rows of three, two and one. Each row starts 0.28 further right, half the step
                 // of 0.56, so a crate rests on the joint between two below.
                 const double x = -0.84 + column * 0.56 + row * 0.28, y = 0.22 - row * 0.38;
                 b.box(x, y, x + 0.52, y + 0.36, 0.05 * row);
                 b.line({x + 0.08, y + 0.18}, {x + 0.44, y + 0.18}, 0.035, -0.4);
             }
         }
         DrawEarth(b);
     }},
    {"radar",
     [](UnitBrush& b) {
         DrawEarth(b);
         // The legs meet at (0, -0.35), behind the middle of the frame that is drawn over them.
         for (double x : {-0.34, 0.34}) b.line({x, 0.6}, {0, -0.35}, 0.06);
         b.line({-0.22, 0.25}, {0.22, 0.25}, 0.04);
         b.p().setBrush(Qt::NoBrush);
         for (int rung = 0; rung < 5; ++rung)
             b.line({-0.62, -0.78 + rung * 0.17}, {0.62, -0.78 + rung * 0.17}, 0.035, 0.15);
         // Seven posts over 6 * 0.207 = 1.242 reach from edge to edge of the rungs, and end at the
         // lowest rung: -0.78 + 4 * 0.17 = -0.10.
         for (int post = 0; post < 7; ++post)
             b.line({-0.62 + post * 0.207, -0.78}, {-0.62 + post * 0.207, -0.10}, 0.03, 0.05);
     }},
    {"balloon",
     [](UnitBrush& b) {
         b.line({-0.1, -0.1}, {0.1, 0.68}, 0.03);
         QPainterPath bag;
         bag.addEllipse(QPointF(0.05, -0.34), 0.86, 0.34);
         // The fins go under the bag: their root at x = -0.62 lies inside it, as the bag begins at
         // 0.05 - 0.86 = -0.81. The cable's upper end is hidden in the same way.
         b.body(QPolygonF({{-0.62, -0.34}, {-1.08, -0.66}, {-0.98, -0.34}, {-1.08, -0.02}}), -0.1);
         b.body(bag, 0.3);
         b.box(-0.12, 0.58, 0.32, 0.72, -0.3);
     }},
    {"mine",
     [](UnitBrush& b) {
         b.line({-1.0, 0.5}, {1.0, 0.5}, 0.06, -0.55);
         for (double x : {-0.62, 0.0, 0.62}) {
             b.box(x - 0.24, 0.28, x + 0.24, 0.46, -0.15, 0.06);
             // Reaches down to 0.31, past the case's upper edge at 0.28, so that the two touch.
             b.disc({x, 0.24}, 0.07, 0.2);
         }
     }},
    {"naval mine",
     [](UnitBrush& b) {
         b.disc({0, 0.04}, 0.46, -0.3);
         for (int horn = 0; horn < 8; ++horn) {
             // The extra 0.2 turns the ring of horns by about 11 degrees, so that none stands
             // quite upright or level.
             const double angle = horn * M_PI / 4 + 0.2;
             const QPointF out(std::cos(angle), std::sin(angle));
             b.line(QPointF(0, 0.04) + out * 0.46, QPointF(0, 0.04) + out * 0.62, 0.08, 0.1);
         }
         b.line({0, 0.5}, {0.06, 0.92}, 0.035);
     }},
    {"hedgehog",
     [](UnitBrush& b) {
         for (double x : {-0.62, 0.58}) {
             b.line({x - 0.42, 0.58}, {x + 0.40, -0.30}, 0.12, -0.3);
             b.line({x + 0.42, 0.58}, {x - 0.40, -0.30}, 0.12, -0.1);
             b.line({x - 0.05, 0.62}, {x + 0.06, -0.42}, 0.12, 0.05);
         }
     }},
    {"teeth",
     [](UnitBrush& b) {
         // The rear row comes first; the front one stands lower and to the right, and overlaps it.
         for (int row = 0; row < 2; ++row) {
             for (int tooth = 0; tooth < 4; ++tooth) {
                 const double x = -0.98 + tooth * 0.62 + row * 0.28, y = 0.28 + row * 0.34;
                 b.body(QPolygonF({{x - 0.26, y}, {x - 0.08, y - 0.52}, {x + 0.08, y - 0.52}, {x + 0.26, y}}),
                        0.35);
             }
         }
     }},
    {"pontoon",
     [](UnitBrush& b) {
         for (double x : {-0.95, -0.32, 0.32, 0.95}) {
             QPainterPath boat(QPointF(x - 0.26, 0.12));
             boat.lineTo(x + 0.26, 0.12);
             boat.quadTo({x + 0.18, 0.46}, {x, 0.46});
             boat.quadTo({x - 0.18, 0.46}, {x - 0.26, 0.12});
             b.body(boat, -0.15);
         }
         // The deck comes after the boats and reaches 0.02 below their upper edge, so that no gap
         // shows.
         b.box(-1.32, -0.02, 1.32, 0.14, 0.2, 0);
     }},
    {"ramp",
     [](UnitBrush& b) {
         b.body(QPolygonF({{-1.1, 0.6}, {1.0, -0.42}, {1.1, -0.28}, {-0.8, 0.66}}), 0);
         // The posts' tops follow the ramp, half a unit up for each unit to the right: 0.24 at x =
         // -0.3, but -0.31 at x = 0.8.
         for (double x : {-0.3, 0.25, 0.8}) b.line({x, 0.62}, {x, 0.24 - (x + 0.3) * 0.5}, 0.06);
         DrawEarth(b);
     }},
    {"rocket",
     [](UnitBrush& b) {
         b.body(QPolygonF({{-0.95, -0.22}, {-0.62, -0.10}, {-0.62, 0.10}, {-0.95, 0.22}}), -0.2);
         b.body(QPolygonF({{-0.22, -0.42}, {0.10, -0.06}, {0.10, 0.06}, {-0.22, 0.42}}), -0.1);
         QPainterPath hull(QPointF(-0.90, -0.11));
         hull.lineTo(0.55, -0.13);
         hull.quadTo({0.95, -0.08}, {1.12, 0});
         hull.quadTo({0.95, 0.08}, {0.55, 0.13});
         hull.lineTo(-0.90, 0.11);
         hull.closeSubpath();
         // Drawn after both pairs of fins, to cover their roots.
         b.body(hull, 0.15);
     }},
    {"battery", [](UnitBrush& b) { DrawBattery(b, false); }},
    {"heavy battery", [](UnitBrush& b) { DrawBattery(b, true); }},
    {"flying bomb",
     [](UnitBrush& b) {
         // The tube and its two struts come before the hull, which hides the struts' lower ends;
         // the wing comes last, as it is on the near side.
         b.box(-1.05, -0.34, -0.10, -0.18, -0.1, 0.06);
         b.line({-0.9, -0.2}, {-0.9, 0.05}, 0.06);
         b.line({-0.25, -0.2}, {-0.25, 0.05}, 0.06);
         QPainterPath hull(QPointF(-1.0, 0.02));
         hull.quadTo({-0.4, -0.12}, {0.5, -0.08});
         hull.quadTo({0.95, -0.04}, {1.1, 0.10});
         hull.quadTo({0.95, 0.26}, {0.5, 0.28});
         hull.quadTo({-0.4, 0.30}, {-1.0, 0.16});
         hull.closeSubpath();
         b.body(hull, 0.15);
         b.body(QPolygonF({{-0.25, 0.10}, {0.25, 0.10}, {0.05, 0.46}, {-0.35, 0.46}}), -0.1);
     }},
    {"factory",
     [](UnitBrush& b) {
         for (int hall = 0; hall < 3; ++hall) {
             // The step of 0.5 is the width of a hall, so that neighbours share a wall.
             const double x = -0.95 + hall * 0.5;
             b.body(QPolygonF({{x, 0.58}, {x, -0.05}, {x + 0.42, -0.32}, {x + 0.5, -0.05}, {x + 0.5, 0.58}}),
                    0.1);
         }
         b.box(0.66, -0.72, 0.84, 0.58, -0.2);
         DrawEarth(b);
     }},
    {"refinery",
     [](UnitBrush& b) {
         b.box(-1.0, 0.06, -0.42, 0.60, 0.3, 0.08);
         b.box(-0.32, 0.16, 0.22, 0.60, 0.2, 0.08);
         // The towers grow lower to the right: their tops lie at about -0.64, -0.56 and -0.47. The
         // pipes are drawn afterwards and cross in front of them.
         for (double x : {0.36, 0.64, 0.92}) b.box(x, -0.75 + x * 0.3, x + 0.17, 0.60, 0, 0.06);
         b.line({-0.1, 0.12}, {0.4, -0.15}, 0.05, -0.3);
         b.line({0.44, -0.2}, {1.0, -0.2}, 0.05, -0.3);
         DrawEarth(b);
     }},
    {"airfield",
     [](UnitBrush& b) {
         QPainterPath hangar(QPointF(-1.05, 0.60));
         hangar.lineTo(-1.05, 0.12);
         hangar.cubicTo({-0.95, -0.42}, {0.05, -0.42}, {0.15, 0.12});
         hangar.lineTo(0.15, 0.60);
         hangar.closeSubpath();
         b.body(hangar, 0.15);
         b.box(-0.80, 0.16, -0.10, 0.60, -0.55, 0.02);
         b.line({0.72, 0.60}, {0.72, -0.55}, 0.05);
         b.p().setPen(QPen(QColor("#15181a"), 0.035));
         // The sleeve on the mast is orange for every nation, so it is painted directly; body()
         // would give it the unit's paint.
         b.p().setBrush(QColor("#d97a2b"));
         b.p().drawPolygon(QPolygonF({{0.74, -0.55}, {1.18, -0.42}, {1.18, -0.30}, {0.74, -0.24}}));
         DrawEarth(b);
     }},
    {"trenches",
     [](UnitBrush& b) {
         b.body(QPolygonF({{-1.2, 0.2},
                           {-0.6, 0.05},
                           {-0.3, 0.25},
                           {0.3, 0.05},
                           {0.7, 0.25},
                           {1.2, 0.1},
                           {1.2, 0.6},
                           {-1.2, 0.6}}),
                0.15);
         for (double x : {-0.9, -0.45, 0.0, 0.45, 0.9}) b.line({x - 0.12, -0.25}, {x + 0.12, 0.0}, 0.05);
         // The wire crosses the slanting stakes near their middle.
         b.line({-1.1, -0.12}, {1.1, -0.12}, 0.03);
     }},
};

}  // namespace

// Draws one kind, with its ground if it has any. A kind that isn't in the table becomes a bunker,
// so a misspelt name still gives a picture.
void DrawBuilding(UnitBrush& b, const QString& kind) {
    for (const Building& building : kBuildings) {
        if (kind == building.kind) return building.draw(b);
    }
    DrawBunker(b);
}

}  // namespace art
