#include "marks.h"

#include "drawn.h"

#include <QMap>
#include <QPainter>
#include <QPainterPath>
#include <QRandomGenerator>

#include <cmath>
#include <functional>

namespace art {
namespace {

constexpr int kMarkWide = 192;

struct Mark {
    int high;
    std::function<void(QPainter&)> draw;
};

// Ten corners, alternately at the full radius and at 0.42 of it. Starting at -pi / 2 puts the
// first point at the top.
QPolygonF MarkStar(QPointF centre, double radius) {
    QPolygonF star;
    for (int i = 0; i < 10; ++i) {
        const double angle = M_PI * i / 5 - M_PI / 2, reach = i % 2 ? radius * 0.42 : radius;
        star << centre + QPointF(std::cos(angle), std::sin(angle)) * reach;
    }
    return star;
}

// A staff with a frame for a town's flag; the richer the metal, the more the town is worth.
void Holder(QPainter& p, const QColor& metal, int stars) {
    const QRectF cloth(24, 33, 144, 97);
    p.setPen(QPen(QColor(20, 24, 28, 150), 13, Qt::SolidLine, Qt::RoundCap));
    // The wide dark stroke goes first, so that the metal one, 5 narrower, keeps an outline that
    // shows on any ground.
    p.drawLine(QPointF(25, 26), QPointF(25, 156));
    p.setPen(QPen(metal, 8, Qt::SolidLine, Qt::RoundCap));
    p.drawLine(QPointF(25, 26), QPointF(25, 156));
    p.setPen(QPen(QColor(20, 24, 28, 170), stars ? 13 : 8));
    // The frame stays hollow, so that the flag can be seen through it.
    p.setBrush(Qt::NoBrush);
    p.drawRoundedRect(cloth, 5, 5);
    // With no stars the frame stays dark and thin and the staff has no top. One star means a ball
    // on the staff, more mean a star over the frame.
    if (!stars) return;
    p.setPen(QPen(metal, 7));
    p.drawRoundedRect(cloth, 5, 5);
    p.setPen(QPen(QColor(20, 24, 28), 4));
    p.setBrush(metal);
    if (stars == 1) {
        p.drawEllipse(QPointF(25, 22), 13, 13);
    } else {
        p.drawPolygon(MarkStar({96, 26}, 25));
    }
}

void SmokeMark(QPainter& p) {
    // A fixed seed gives the same smoke on every run.
    QRandomGenerator dice(7);
    p.setPen(Qt::NoPen);
    for (int i = 0; i < 46; ++i) {
        // Runs from 0 at the bottom to almost 1 at the top. With it the puffs grow, spread, turn
        // paler and thin out, from alpha 120 down to about 51.
        const double up = i / 46.0, radius = 10 + up * 30 + dice.bounded(10.0);
        const QPointF at(70 + up * 50 + dice.bounded(44.0) * (0.4 + up) - 12, 170 - up * 130);
        QRadialGradient puff(at, radius);
        const int grey = int(40 + up * 75 + dice.bounded(20.0));
        puff.setColorAt(0, QColor(grey, grey, grey, int(120 - up * 70)));
        puff.setColorAt(1, QColor(grey, grey, grey, 0));
        p.setBrush(puff);
        p.drawEllipse(at, radius, radius);
    }
}

// Rings around a plane or ship that was heard but not seen, with its outline.
void Echo(QPainter& p, const QColor& colour, const QPainterPath& shape) {
    p.setBrush(Qt::NoBrush);
    for (int ring = 0; ring < 3; ++ring) {
        QColor faded = colour;
        // The rings fade outwards: alpha 230, 165 and 100 at radius 56, 72 and 88. The last one,
        // with its pen, just fits into the 192 pixels.
        faded.setAlpha(230 - ring * 65);
        p.setPen(QPen(faded, 6 - ring));
        p.drawEllipse(QPointF(96, 96), 56 + ring * 16, 56 + ring * 16);
    }
    p.setPen(QPen(QColor(18, 24, 28), 5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    p.setBrush(colour);
    p.drawPath(shape);
}

// The first point is repeated at the end, since addPolygon does not close the outline and the pen
// would leave a gap. Ship does the same.
QPainterPath Plane() {
    QPainterPath plane;
    plane.addPolygon(QPolygonF({{96, 52},
                                {103, 74},
                                {140, 96},
                                {140, 106},
                                {103, 98},
                                {101, 124},
                                {114, 134},
                                {114, 141},
                                {96, 136},
                                {78, 141},
                                {78, 134},
                                {91, 124},
                                {89, 98},
                                {52, 106},
                                {52, 96},
                                {89, 74},
                                {96, 52}}));
    return plane;
}

QPainterPath Ship() {
    QPainterPath ship;
    ship.addPolygon(QPolygonF({{48, 104}, {144, 104}, {132, 124}, {62, 124}, {48, 104}}));
    ship.addPolygon(QPolygonF(
        {{78, 102}, {78, 88}, {92, 88}, {92, 70}, {104, 70}, {104, 88}, {118, 88}, {118, 102}, {78, 102}}));
    return ship;
}

void Ring(QPainter& p) {
    p.setBrush(Qt::NoBrush);
    p.setPen(QPen(QColor(20, 24, 28, 190), 22));
    p.drawEllipse(QPointF(96, 96), 76, 76);
    // Six ever narrower strokes lie on each other, each more opaque than the last, so the light is
    // brightest along the middle of the band.
    for (int glow = 0; glow < 6; ++glow) {
        p.setPen(QPen(QColor(255, 208, 112, 60 + glow * 34), 16 - glow * 2));
        p.drawEllipse(QPointF(96, 96), 76, 76);
    }
}

// The same ring in pieces, so that it can be seen to turn.
void BrokenRing(QPainter& p) {
    p.setBrush(Qt::NoBrush);
    for (const auto& [colour, width] :
         {std::pair(QColor(20, 24, 28, 200), 17), {QColor(255, 208, 112), 10}}) {
        QPen pen(colour, width, Qt::SolidLine, Qt::RoundCap);
        p.setPen(pen);
        // drawArc counts in sixteenths of a degree. Pieces start every 60 degrees and span 36, and
        // the round caps narrow the gaps of 24 a little.
        for (int piece = 0; piece < 6; ++piece) p.drawArc(QRectF(20, 20, 152, 152), piece * 60 * 16, 36 * 16);
    }
}

// Stands for a hex without a picture, so that authors of maps notice it.
void Missing(QPainter& p) {
    const QPolygonF hex({{48, 13}, {144, 13}, {191, 96}, {144, 179}, {48, 179}, {1, 96}});
    p.setPen(QPen(QColor("#7a1f16"), 5));
    p.setBrush(QColor("#d8cfb8"));
    p.drawPolygon(hex);
    QFont font("Roboto Slab");
    font.setPixelSize(110);
    font.setBold(true);
    p.setFont(font);
    // The text takes the pen set for the border, so both have the same red.
    p.drawText(QRectF(0, 0, kMarkWide, 188), Qt::AlignCenter, "?");
}

// Stands for a unit without any picture.
void Unknown(QPainter& p) {
    // The cross is centred on (96, 72), the middle of this mark, which is only 144 high.
    p.setPen(QPen(QColor("#1b2126"), 12, Qt::SolidLine, Qt::RoundCap));
    p.drawLine(QPointF(56, 40), QPointF(136, 104));
    p.drawLine(QPointF(136, 40), QPointF(56, 104));
}

// Built on the first call and kept until the program ends, so the reference stays valid. The map
// is sorted, and MarkNames returns the names in that order.
const QMap<QString, Mark>& Marks() {
    static const QMap<QString, Mark> marks = {
        {"Flags/Major VP", {160, [](QPainter& p) { Holder(p, QColor("#e0b458"), 2); }}},
        {"Flags/Secondary VP", {160, [](QPainter& p) { Holder(p, QColor("#d9dfe2"), 1); }}},
        {"Flags/Normal VP", {160, [](QPainter& p) { Holder(p, QColor("#8d979c"), 0); }}},
        {"Destruction/Smoke", {192, SmokeMark}},
        {"Prefabs/RADAR spot plane", {192, [](QPainter& p) { Echo(p, QColor("#f0a33a"), Plane()); }}},
        {"Prefabs/Sonar spot ship", {192, [](QPainter& p) { Echo(p, QColor("#6fc3d8"), Ship()); }}},
        {"Prefabs/Highlight ring", {192, Ring}},
        {"Prefabs/Highlight ring 2", {192, BrokenRing}},
        {"Tile no graphics", {192, Missing}},
        {"Units/Null", {144, Unknown}},
    };
    return marks;
}

}  // namespace

QStringList MarkNames() {
    return Marks().keys();
}

// The name must be one of MarkNames. Any other yields an empty entry with height 0 and no function
// to call.
QImage DrawMark(const QString& name) {
    const Mark mark = Marks().value(name);
    return Drawn({kMarkWide, mark.high}, mark.draw);
}

}  // namespace art
