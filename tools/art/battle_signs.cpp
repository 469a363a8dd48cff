/*
 * Draws signs for units, ranks, marks, weather and buildings in code and hands each out as an
 * image on a transparent ground. At the first request the Add functions fill a map from names to
 * sizes and drawing functions, which is then kept unchanged. DrawBattleSign looks up a name, puts
 * the painter's origin in the middle of a new image, makes one unit a hundredth of its side and
 * runs the function. Badge wraps a drawing in a steel disc. Pen, brush and transform pass from
 * step to step through the shared painter, so the order of calls matters.
 */
#include "battle_signs.h"

#include <QMap>
#include <QPainter>
#include <QPainterPath>
#include <QRandomGenerator>

#include <cmath>
#include <functional>

namespace art {
namespace {

// Everything is drawn around the middle, from -50 to 50.
using Draw = std::function<void(QPainter&)>;
struct BattleSign {
    int size;  // in pixels
    // May leave the painter moved, scaled or with another pen; whoever draws on afterwards has to
    // save and restore around it.
    Draw draw;
};

// Read by the drawings when they run. Since badges are filled with kSteel, painting kSteel over a
// sign looks like a hole in it.
const QColor kSteel("#2b3239"), kBrass("#d8b25c"), kPaper("#f3ecd8"), kInk("#14181c"), kSignal("#c8402f");

// Leaves the brush as it is. The round caps reach half the width past the end of a line, 3.5 units
// at width 7, which counts when a sign comes near the edge.
void Pen(QPainter& p, const QColor& colour, double width) {
    p.setPen(QPen(colour, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}

// Corners alternate between the radius and 0.42 of it, 180 / points degrees apart, beginning
// straight up since y grows downwards. Star(10) starts at (0, -10), and its next corner is 36
// degrees on at a reach of 4.2.
QPainterPath Star(double radius, int points = 5) {
    QPolygonF star;
    for (int i = 0; i < points * 2; ++i) {
        const double angle = M_PI * i / points - M_PI / 2, reach = i % 2 ? radius * 0.42 : radius;
        star << QPointF(std::cos(angle), std::sin(angle)) * reach;
    }
    QPainterPath path;
    path.addPolygon(star);
    path.closeSubpath();
    return path;
}

// A round steel badge with a pale sign.
BattleSign Badge(Draw sign) {
    // The disc's outer edge lies at 45 + 2.5 and the brass ring's inner edge at 40 - 2, so a sign
    // has about 38 units each way. It inherits a pale pen of 7 and a pale brush: solid shapes drop
    // the pen, or they would grow by 3.5 all round, and hollow ones drop the brush.
    return {56, [sign = std::move(sign)](QPainter& p) {
                Pen(p, kInk, 5);
                p.setBrush(kSteel);
                p.drawEllipse(QPointF(), 45, 45);
                Pen(p, kBrass, 4);
                p.setBrush(Qt::NoBrush);
                p.drawEllipse(QPointF(), 40, 40);
                Pen(p, kPaper, 7);
                p.setBrush(kPaper);
                sign(p);
            }};
}

// The brush stays off afterwards, and some signs count on it: the ring of Options/Anchor is hollow
// because lines were drawn before it.
void Lines(QPainter& p, std::initializer_list<QPointF> points) {
    p.setBrush(Qt::NoBrush);
    p.drawPolyline(QPolygonF(QList<QPointF>(points)));
}

void WheelRow(QPainter& p, std::initializer_list<double> places, double y, double radius) {
    for (const double x : places) p.drawEllipse(QPointF(x, y), radius, radius);
}

// Each name is the exact key by which DrawBattleSign finds the sign, and a second sign of the same
// name would replace the first.
void AddOptions(QMap<QString, BattleSign>& signs) {
    signs["Options/Horse"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawPolygon(QPolygonF({{-20, 26},
                                 {-14, 2},
                                 {-4, -14},
                                 {-2, -28},
                                 {6, -18},
                                 {24, -6},
                                 {20, 4},
                                 {6, 0},
                                 {4, 10},
                                 {12, 26}}));
    });
    signs["Options/Motorized"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawRect(QRectF(-28, -18, 32, 26));
        // Begins 3 units to the right of the rectangle, which ends at x 4, so steel shows between
        // them.
        p.drawPolygon(QPolygonF({{7, -10}, {18, -10}, {27, 0}, {27, 8}, {7, 8}}));
        WheelRow(p, {-18, 17}, 13, 7);
    });
    signs["Options/Mechanized"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawPolygon(QPolygonF({{-28, -8}, {-20, -18}, {12, -18}, {27, -4}, {27, 4}, {-28, 4}}));
        // Thinner than the badge's pen, so that the track, whose stroke reaches up to 7 - 2.5 =
        // 4.5, stays clear of the hull's lower edge at 4.
        Pen(p, kPaper, 5);
        p.setBrush(Qt::NoBrush);
        p.drawRoundedRect(QRectF(-28, 7, 40, 13), 6, 6);
        p.drawEllipse(QPointF(21, 13), 6, 6);
    });
    signs["Options/Recon"] = Badge([](QPainter& p) {
        p.setBrush(Qt::NoBrush);
        Pen(p, kPaper, 6);
        p.drawEllipse(QPointF(-13, 6), 12, 12);
        p.drawEllipse(QPointF(13, 6), 12, 12);
        Lines(p, {{-13, -8}, {-9, -20}});
        Lines(p, {{13, -8}, {9, -20}});
    });
    signs["Options/Flamethrower"] = Badge([](QPainter& p) {
        QPainterPath flame({0, 28});
        flame.cubicTo({-15, 28}, {-24, 18}, {-24, 4});
        flame.cubicTo({-24, -9}, {-9, -14}, {-9, -31});
        flame.cubicTo({3, -26}, {8, -17}, {7, -7});
        flame.cubicTo({11, -9}, {13, -12}, {13, -17});
        flame.cubicTo({20, -10}, {24, -3}, {24, 4});
        flame.cubicTo({24, 18}, {15, 28}, {0, 28});
        p.setPen(Qt::NoPen);
        p.drawPath(flame);
        p.setBrush(kSteel);
        p.drawEllipse(QPointF(0, 17), 8, 10);
    });
    signs["Options/Drop tank"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawEllipse(QPointF(0, 6), 28, 11);
        p.drawRect(QRectF(-12, -16, 6, 16));
        p.drawRect(QRectF(8, -16, 6, 16));
    });
    const auto bomb = [](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawEllipse(QPointF(0, 8), 12, 20);
        p.drawPolygon(QPolygonF({{-12, -28}, {12, -28}, {5, -8}, {-5, -8}}));
    };
    signs["Options/Bombs"] = Badge(bomb);
    signs["Options/Atomic bomb"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.setBrush(QColor("#f2c230"));
        // Qt counts pie angles in sixteenths of a degree, anticlockwise from three o'clock. The
        // blades run from 60 to 120, 180 to 240 and 300 to 360 degrees, so one points straight up.
        for (int i = 0; i < 3; ++i) p.drawPie(QRectF(-28, -28, 56, 56), (i * 120 + 60) * 16, 60 * 16);
        p.setBrush(kSteel);
        p.drawEllipse(QPointF(), 9, 9);
        p.setBrush(QColor("#f2c230"));
        p.drawEllipse(QPointF(), 5, 5);
    });
    signs["Options/Rockets"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        for (const double y : {-12.0, 12.0}) {
            p.drawRect(QRectF(-24, y - 4, 34, 8));
            p.drawPolygon(QPolygonF({{10, y - 7}, {26, y}, {10, y + 7}}));
        }
    });
    signs["Options/Torpedo"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawRoundedRect(QRectF(-20, -7, 48, 14), 7, 7);
        p.drawPolygon(QPolygonF({{-18, 0}, {-29, -12}, {-29, 12}}));
    });
    signs["Options/Winter"] = Badge([](QPainter& p) {
        // Three turns are enough for six arms, as each line runs through the middle. The angle is
        // absolute because restore undoes the last turn, and it also brings back the pen of 7 for
        // the next line.
        for (int i = 0; i < 3; ++i) {
            p.save();
            p.rotate(60 * i);
            Lines(p, {{0, -29}, {0, 29}});
            Pen(p, kPaper, 5);
            Lines(p, {{-8, -25}, {0, -16}, {8, -25}});
            Lines(p, {{-8, 25}, {0, 16}, {8, 25}});
            p.restore();
        }
    });
    signs["Options/Mountaineer"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawPolygon(QPolygonF({{-30, 18}, {-8, -22}, {4, 0}, {12, -10}, {29, 18}}));
    });
    signs["Options/Anchor"] = Badge([](QPainter& p) {
        Lines(p, {{0, -16}, {0, 26}});
        Lines(p, {{-11, -8}, {11, -8}});
        p.drawEllipse(QPointF(0, -22), 6, 6);
        // From 200 to 340 degrees by way of 270, which is the bottom. The box is centred on y 4
        // with a radius of 22, so the curve meets the shaft's end at 26.
        p.drawArc(QRectF(-22, -18, 44, 44), 200 * 16, 140 * 16);
    });
    signs["Options/Seaplane"] = Badge([](QPainter& p) {
        Lines(p, {{-28, -8}, {28, -8}});
        Lines(p, {{0, -22}, {0, 10}});
        Lines(p, {{-9, 10}, {9, 10}});
        Pen(p, kPaper, 5);
        Lines(p, {{-26, 23}, {-13, 18}, {0, 23}, {13, 18}, {26, 23}});
    });
}

// Stacks upwards from y 24 in steps of 19, with whatever pen is set. Three chevrons sit at 24, 5
// and -14; at a width of 9 the step leaves gaps between them.
void Chevrons(QPainter& p, int count) {
    for (int i = 0; i < count; ++i) {
        const double y = 24 - i * 19;
        Lines(p, {{-30, y + 12}, {0, y - 4}, {30, y + 12}});
    }
}

void AddRanks(QMap<QString, BattleSign>& signs) {
    for (int level = 1; level <= 5; ++level) {
        // level is captured by value, since the drawing runs after the loop has ended. Level 1 is
        // a bar, 2 to 4 have one to three chevrons, and 5 is a star.
        signs["Ranks/" + QString::number(level)] = {48, [level](QPainter& p) {
                                                        Pen(p, kBrass, 9);
                                                        if (level == 1) {
                                                            Lines(p, {{-24, 0}, {24, 0}});
                                                        } else if (level < 5) {
                                                            Chevrons(p, level - 1);
                                                        } else {
                                                            p.setBrush(kBrass);
                                                            Pen(p, kBrass, 4);
                                                            p.drawPath(Star(38));
                                                        }
                                                    }};
        signs["Ranks/Outline/" + QString::number(level)] = {
            48, [level](QPainter& p) {
                // All the ink goes down before any brass: chevrons 17 apart with strokes of 17 run
                // into one dark shape, and 4.5 units of it stay visible on either side of the
                // brass. Level 1 has no chevron here and its image stays transparent; level 5 has
                // four.
                for (const auto& [colour, width] : {std::pair(kInk, 17.0), std::pair(kBrass, 8.0)}) {
                    Pen(p, colour, width);
                    for (int i = 1; i < std::min(level, 5); ++i) {
                        const double y = 40 - i * 17;
                        Lines(p, {{-28, y + 10}, {0, y - 4}, {28, y + 10}});
                    }
                }
                if (level < 5) return;
                Pen(p, kInk, 5);
                p.setBrush(kBrass);
                p.drawPath(Star(16).translated(0, 36));
            }};
    }
}

void AddSecondUnits(QMap<QString, BattleSign>& signs) {
    const std::pair<const char*, QColor> sides[] = {
        {"Own", "#2e6f40"}, {"Ally", "#2f5f9f"}, {"Enemy", "#b3261e"}, {"Neutral", "#6d7278"}};
    for (const auto& [side, colour] : sides) {
        // The disc is copied into both drawings of a side, so they do not refer to the loop's
        // variables later. colour gets a copy of its own because C++17 does not let a lambda
        // capture a structured binding directly.
        const auto disc = [colour = colour](QPainter& p) {
            Pen(p, kInk, 6);
            p.setBrush(colour);
            p.drawEllipse(QPointF(), 44, 44);
            p.setPen(Qt::NoPen);
            p.setBrush(kPaper);
        };
        signs[QString("Two units indicator/%1 air").arg(side)] = {40, [disc](QPainter& p) {
                                                                      disc(p);
                                                                      p.drawPolygon(QPolygonF({{0, -30},
                                                                                               {6, -8},
                                                                                               {32, 4},
                                                                                               {32, 11},
                                                                                               {5, 8},
                                                                                               {4, 22},
                                                                                               {12, 29},
                                                                                               {-12, 29},
                                                                                               {-4, 22},
                                                                                               {-5, 8},
                                                                                               {-32, 11},
                                                                                               {-32, 4},
                                                                                               {-6, -8}}));
                                                                  }};
        signs[QString("Two units indicator/%1 ground").arg(side)] = {40, [disc](QPainter& p) {
                                                                         disc(p);
                                                                         p.drawRoundedRect(
                                                                             QRectF(-28, 2, 56, 18), 9, 9);
                                                                         p.drawRect(QRectF(-14, -14, 24, 14));
                                                                         p.drawRect(QRectF(8, -10, 24, 5));
                                                                     }};
    }
}

// The signs of x and y give the four corners, drawn with the caller's pen; the frame is 0.8 as
// high as it is wide. With reach 44 and length 16 a corner sits at (44, 35.2), with arms to (28,
// 35.2) and (44, 19.2).
void Corners(QPainter& p, double reach, double length) {
    for (const double x : {-1.0, 1.0}) {
        for (const double y : {-1.0, 1.0}) {
            Lines(p, {{x * (reach - length), y * reach * 0.8},
                      {x * reach, y * reach * 0.8},
                      {x * reach, y * (reach * 0.8 - length)}});
        }
    }
}

// A dark pass under a narrower coloured one keeps an edge of (8 - 4.5) / 2 = 1.75 on both sides.
// The dashes across the ring end at 46, and with a round cap of 4 they just reach the image's edge
// at 50.
void RingAround(QPainter& p, const QColor& colour) {
    for (const auto& [tint, width] : {std::pair(QColor(20, 24, 28, 190), 8.0), std::pair(colour, 4.5)}) {
        Pen(p, tint, width);
        p.setBrush(Qt::NoBrush);
        p.drawEllipse(QPointF(), 43, 43);
        for (int i = 0; i < 4; ++i) {
            p.save();
            p.rotate(90 * i);
            Lines(p, {{0, -46}, {0, -38}});
            p.restore();
        }
    }
}

// Its point is in the middle, so that it stands on what it marks.
void Pin(QPainter& p, const QColor& colour, const QPainterPath& sign) {
    QPainterPath pin;
    pin.moveTo(0, 0);
    pin.cubicTo(-3, -10, -17, -15, -17, -28);
    // The negative sweep goes clockwise over the top of the head; a positive one would pass
    // underneath.
    pin.arcTo(QRectF(-17, -45, 34, 34), 180, -180);
    pin.cubicTo(17, -15, 3, -10, 0, 0);
    p.setPen(Qt::NoPen);
    p.setBrush(QColor(10, 12, 14, 90));
    p.drawEllipse(QPointF(0, 0), 7, 3);
    Pen(p, kInk, 3);
    p.setBrush(colour);
    p.drawPath(pin);
    Pen(p, QColor(255, 255, 255, 90), 1.5);
    p.setBrush(Qt::NoBrush);
    p.drawEllipse(QPointF(0, -28), 14, 14);
    p.setPen(Qt::NoPen);
    p.setBrush(QColor("#fff8e6"));
    // The sign is made around the origin and moved to the centre of the head, where the pale ring
    // leaves it a radius of a little under 14.
    p.drawPath(sign.translated(0, -28));
}

void AddMarks(QMap<QString, BattleSign>& signs) {
    signs["Marks/Major VP indicator"] = {224, [](QPainter& p) { Pin(p, kSignal, Star(12)); }};
    signs["Marks/Secondary VP indicator"] = {224, [](QPainter& p) {
                                                 QPainterPath dot;
                                                 dot.addEllipse(QPointF(), 6, 6);
                                                 Pin(p, QColor("#3f6c93"), dot);
                                             }};
    signs["Marks/Selected unit"] = {160, [](QPainter& p) {
                                        Pen(p, QColor(20, 24, 28, 200), 8);
                                        Corners(p, 44, 16);
                                        Pen(p, QColor("#f4efe2"), 4.5);
                                        Corners(p, 44, 16);
                                    }};
    signs["Marks/Selected unit more contrast"] = {160, [](QPainter& p) {
                                                      Pen(p, kInk, 11);
                                                      Corners(p, 44, 20);
                                                      Pen(p, QColor("#4fd02c"), 6.5);
                                                      Corners(p, 44, 20);
                                                  }};
    // Rings around a counter, which stays free.
    signs["Marks/Target"] = {160, [](QPainter& p) { RingAround(p, kSignal); }};
    signs["Marks/Supply"] = {160, [](QPainter& p) { RingAround(p, QColor("#4f9a5f")); }};
    signs["Marks/Can move"] = {48, [](QPainter& p) {
                                   // Half of the 14 falls inside the arrow. The second fill,
                                   // without a pen, covers that half, which leaves the arrow its
                                   // full size and 7 units of ink outside. Marks/Asleep does the
                                   // same with 12.
                                   Pen(p, kInk, 14);
                                   p.setBrush(QColor("#8fd07a"));
                                   const QPolygonF arrow({{-26, -32}, {36, 0}, {-26, 32}});
                                   p.drawPolygon(arrow);
                                   p.setPen(Qt::NoPen);
                                   p.drawPolygon(arrow);
                               }};
    signs["Marks/Can attack"] = {
        48, [](QPainter& p) {
            p.rotate(45);  // one sword: two would be a cross at this size
            // Both strokes are inked before either is coloured; otherwise the ink of the guard
            // would cut through the blade.
            for (const auto& [colour, width] : {std::pair(kInk, 24.0), std::pair(QColor("#ff7454"), 12.0)}) {
                Pen(p, colour, width);
                Lines(p, {{0, -46}, {0, 44}});
                Lines(p, {{-21, 18}, {21, 18}});
            }
        }};
    signs["Marks/Asleep"] = {48, [](QPainter& p) {
                                 QPainterPath moon, dark;
                                 moon.addEllipse(QPointF(-2, 2), 34, 34);
                                 // Taking this shifted circle out of the moon leaves a crescent
                                 // that is open to the upper right.
                                 dark.addEllipse(QPointF(14, -12), 29, 29);
                                 Pen(p, kInk, 12);
                                 p.setBrush(QColor("#e8dfc4"));
                                 p.drawPath(moon.subtracted(dark));
                                 p.setPen(Qt::NoPen);
                                 p.drawPath(moon.subtracted(dark));
                             }};
    signs["Marks/Waypoint"] = {64, [](QPainter& p) {
                                   Pen(p, kInk, 7);
                                   p.setBrush(kBrass);
                                   p.drawEllipse(QPointF(), 40, 40);
                                   p.setPen(Qt::NoPen);
                                   p.setBrush(QColor("#f7e7bd"));
                                   p.drawEllipse(QPointF(), 30, 30);
                               }};
    // What an author has said of a hex or a unit
    signs["Marks/Freezes"] = Badge([](QPainter& p) {
        for (int arm = 0; arm < 6; ++arm) {
            p.save();
            p.rotate(60 * arm);
            Lines(p, {{0, 0}, {0, -27}});
            Lines(p, {{-8, -26}, {0, -16}, {8, -26}});
            p.restore();
        }
    });
    signs["Marks/Season lock"] = Badge([](QPainter& p) {
        p.drawRoundedRect(QRectF(-18, -4, 36, 26), 4, 4);
        p.setBrush(Qt::NoBrush);
        // The upper half of an oval centred on y -9. Its ends are 5 above the body's edge, and the
        // two strokes of 7 close that gap.
        p.drawArc(QRectF(-12, -26, 24, 34), 0, 180 * 16);
    });
    signs["Marks/Defends"] = Badge([](QPainter& p) {
        QPainterPath shield(QPointF(0, -27));
        shield.quadTo(12, -18, 22, -19);
        shield.quadTo(24, 14, 0, 27);
        shield.quadTo(-24, 14, -22, -19);
        shield.quadTo(-12, -18, 0, -27);
        p.drawPath(shield);
    });
    signs["Marks/To destroy"] = Badge([](QPainter& p) {
        Pen(p, kSignal, 7);
        // Without this the circle would be filled with the paper colour that Badge left in the
        // brush.
        p.setBrush(Qt::NoBrush);
        p.drawEllipse(QPointF(), 19, 19);
        for (int arm = 0; arm < 4; ++arm) {
            p.save();
            p.rotate(90 * arm);
            Lines(p, {{0, -29}, {0, -12}});
            p.restore();
        }
    });
    signs["Marks/To hold"] = Badge([](QPainter& p) {
        p.setPen(Qt::NoPen);
        p.drawPath(Star(29));
    });
    signs["Marks/Surrender"] = {96, [](QPainter& p) {
                                    Pen(p, kInk, 11);
                                    Lines(p, {{-26, -42}, {-26, 44}});
                                    Pen(p, QColor("#8a6b3f"), 6);
                                    Lines(p, {{-26, -42}, {-26, 44}});
                                    Pen(p, kInk, 4);
                                    p.setBrush(Qt::white);
                                    // The cloth starts at the brown pole's right edge, -26 + 3 =
                                    // -23, and is drawn last so that it lies over the ink there.
                                    QPainterPath cloth(QPointF(-23, -40));
                                    cloth.cubicTo(-4, -52, 10, -26, 40, -38);
                                    cloth.lineTo(40, 2);
                                    cloth.cubicTo(10, 14, -4, -12, -23, 0);
                                    cloth.closeSubpath();
                                    p.drawPath(cloth);
                                }};
    signs["Marks/Explosion"] = {
        192, [](QPainter& p) {
            // The fixed seed gives the same explosion at every drawing. Another order or number of
            // draws from dice would change the picture.
            QRandomGenerator dice(3);
            p.setPen(Qt::NoPen);
            const QColor fires[] = {QColor(40, 34, 30, 130), QColor(190, 70, 20, 170),
                                    QColor(245, 150, 40, 190), QColor(255, 232, 160, 230)};
            // From dark smoke outside to a pale heart: the reach falls from 34 to 10 and the
            // puffs' radius from 15 to 9. The outermost point is 34 + 15 = 49, just inside the
            // image.
            for (int layer = 0; layer < 4; ++layer) {
                const double reach = 34 - layer * 8;
                for (int i = 0; i < 26; ++i) {
                    // The root spreads the puffs evenly over the disc; without it they would crowd
                    // in the middle. A draw of 0.25 lands at half the reach.
                    const double angle = dice.bounded(2 * M_PI), far = std::sqrt(dice.bounded(1.0)) * reach;
                    const QPointF at(std::cos(angle) * far, std::sin(angle) * far);
                    QRadialGradient puff(at, 15 - layer * 2);
                    puff.setColorAt(0, fires[layer]);
                    puff.setColorAt(1,
                                    QColor(fires[layer].red(), fires[layer].green(), fires[layer].blue(), 0));
                    p.setBrush(puff);
                    p.drawEllipse(at, 15 - layer * 2, 15 - layer * 2);
                }
            }
        }};
    const auto core = [](bool isRound) {
        return [isRound](QPainter& p) {
            p.setBrush(Qt::NoBrush);
            for (const auto& [colour, width] : {std::pair(kInk, 8.0), std::pair(kBrass, 4.0)}) {
                Pen(p, colour, width);
                isRound ? p.drawEllipse(QRectF(-45, -34, 90, 68))
                        : p.drawRoundedRect(QRectF(-45, -34, 90, 68), 4, 4);
            }
        };
    };
    signs["Core round"] = {160, core(true)};
    signs["Core square"] = {160, core(false)};
}

// The three shapes overlap in one opaque colour and so read as one. The pen is off afterwards,
// which the snowflakes use and the raindrops have to undo.
void Cloud(QPainter& p, const QColor& colour) {
    p.setPen(Qt::NoPen);
    p.setBrush(colour);
    p.drawEllipse(QPointF(-18, -6), 17, 17);
    p.drawEllipse(QPointF(6, -16), 23, 23);
    p.drawRoundedRect(QRectF(-38, -8, 78, 24), 12, 12);
}

void AddWeather(QMap<QString, BattleSign>& signs) {
    signs["Weather/Clear"] = {48, [](QPainter& p) {
                                  Pen(p, "#f2c14e", 7);
                                  // These turns add up, with no restore: eight of 45 degrees make
                                  // a full circle.
                                  for (int i = 0; i < 8; ++i) {
                                      p.rotate(45);
                                      p.drawLine(QPointF(0, -34), QPointF(0, -43));
                                  }
                                  p.setBrush(QColor("#f2c14e"));
                                  p.drawEllipse(QPointF(), 19, 19);
                              }};
    signs["Weather/Rain"] = {48, [](QPainter& p) {
                                 Cloud(p, "#aebbc4");
                                 Pen(p, "#6fb1e0", 6);
                                 for (const int x : {-22, 0, 22})
                                     p.drawLine(QPointF(x, 25), QPointF(x - 7, 41));
                             }};
    signs["Weather/Snow"] = {48, [](QPainter& p) {
                                 Cloud(p, "#aebbc4");
                                 p.setBrush(QColor("#f4f8fb"));
                                 for (const int x : {-22, 0, 22})
                                     p.drawEllipse(QPointF(x, x ? 29 : 37), 6, 6);
                             }};
    signs["Weather/Unpredictable"] = {48, [](QPainter& p) {
                                          Cloud(p, "#7f8b93");
                                          Pen(p, kPaper, 8);
                                          p.setBrush(Qt::NoBrush);
                                          QPainterPath question(QPointF(-11, -16));
                                          question.cubicTo({-8, -34}, {18, -30}, {13, -12});
                                          question.cubicTo({10, -3}, {0, -3}, {0, 10});
                                          p.drawPath(question);
                                          // A point drawn with a round pen is a dot of the pen's
                                          // width, here 8.
                                          p.drawPoint(QPointF(0, 26));
                                      }};
}

// What stands on a hex, for the layer of buildings. Struck through while it is destroyed.
void AddBuildings(QMap<QString, BattleSign>& signs) {
    // The scale acts on strokes as well: at 0.72 the pen of 7 becomes about 5. It is not undone
    // here, so whoever draws on afterwards must restore the painter.
    const auto anchor = [](double size) {
        return [size](QPainter& p) {
            p.scale(size, size);
            Lines(p, {{0, -16}, {0, 26}});
            Lines(p, {{-12, -6}, {12, -6}});
            p.drawEllipse(QPointF(0, -22), 6, 6);
            // From -170 to -10 degrees the arc passes the bottom at -90, where it meets the
            // shaft's end at y 26.
            p.drawArc(QRectF(-24, -18, 48, 44), -170 * 16, 160 * 16);
        };
    };
    const std::pair<const char*, Draw> buildings[] = {
        {"City",
         [](QPainter& p) {
             p.setPen(Qt::NoPen);
             // The houses differ in height but share a ground line: each top and height add up to
             // 22.
             for (const QRectF& house :
                  {QRectF(-27, -4, 16, 26), QRectF(-8, -26, 16, 48), QRectF(11, -12, 16, 34)})
                 p.drawRect(house);
         }},
        {"Big Harbour", anchor(1)},
        {"Small Harbour", anchor(0.72)},
        {"Airport",
         [](QPainter& p) {
             Lines(p, {{0, -27}, {0, 24}});
             Lines(p, {{-28, 3}, {0, -9}, {28, 3}});
             Lines(p, {{-10, 25}, {0, 20}, {10, 25}});
         }},
        {"Factory",
         [](QPainter& p) {
             p.setPen(Qt::NoPen);
             p.drawPolygon(QPolygonF(QList<QPointF>{{-27, 22},
                                                    {-27, -26},
                                                    {-17, -26},
                                                    {-15, -2},
                                                    {0, -12},
                                                    {0, -2},
                                                    {14, -12},
                                                    {14, -2},
                                                    {27, -2},
                                                    {27, 22}}));
         }},
        {"Refinery",
         [](QPainter& p) {
             Lines(p, {{-18, 24}, {0, -26}, {18, 24}});
             Lines(p, {{-11, 6}, {11, 6}});
             Lines(p, {{-5, -10}, {5, -10}});
         }},
        {"Bridge",
         [](QPainter& p) {
             Lines(p, {{-30, -8}, {30, -8}});
             p.drawArc(QRectF(-22, -6, 44, 40), 0, 180 * 16);
         }},
    };
    for (const auto& [name, draw] : buildings) {
        BattleSign sign = Badge(draw);
        // Set before the destroyed version copies the sign and its size; Badge gave 56.
        sign.size = 96;
        const QString path = QString("Buildings/") + name;
        signs[path] = sign;
        signs[path + " destroyed"] = {sign.size, [sign](QPainter& p) {
                                          // Small Harbour leaves the painter at scale 0.72;
                                          // without the restore its strike would be shorter and
                                          // thinner than the others.
                                          p.save();
                                          sign.draw(p);
                                          p.restore();
                                          Pen(p, kInk, 13);
                                          Lines(p, {{-29, 29}, {29, -29}});
                                          Pen(p, kSignal, 8);
                                          Lines(p, {{-29, 29}, {29, -29}});
                                      }};
    }
}

// Built at the first call and then kept, so references to it stay valid. The groups use different
// names, so the order of the Add calls does not matter.
const QMap<QString, BattleSign>& BattleSigns() {
    static const QMap<QString, BattleSign> signs = [] {
        QMap<QString, BattleSign> made;
        AddOptions(made);
        AddRanks(made);
        AddSecondUnits(made);
        AddMarks(made);
        AddWeather(made);
        AddBuildings(made);
        return made;
    }();
    return signs;
}

}  // namespace

// In ascending order, as QMap keeps its keys sorted.
QStringList BattleSignNames() {
    return BattleSigns().keys();
}

// The name has to be one that BattleSignNames lists. For another one value() returns an entry with
// an empty draw, and calling that throws std::bad_function_call.
QImage DrawBattleSign(const QString& name) {
    const BattleSign sign = BattleSigns().value(name);
    QImage image(sign.size, sign.size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels, and the drawings leave parts of it untouched.
    image.fill(Qt::transparent);
    QPainter p(&image);
    p.setRenderHint(QPainter::Antialiasing);
    // Moving comes before scaling, so that the shift counts in pixels: size 48 puts the origin at
    // 24 and makes a unit 0.48 pixels. The other way round the shift would be scaled, too.
    p.translate(sign.size / 2.0, sign.size / 2.0);
    p.scale(sign.size / 100.0, sign.size / 100.0);
    sign.draw(p);
    return image;
}

}  // namespace art
