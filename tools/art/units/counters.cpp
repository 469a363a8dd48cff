/*
 * Paints the small pictures that go with a unit's picture: counters, staff-map symbols and badges.
 * Three static tables, built on first use and unchanged afterwards, tie a name to a path, to a
 * list of strokes or to a colour and a sign. The keys of a table are what its listing function
 * returns, so a new row is listed and drawable at once. The Draw functions look a name up and hand
 * Drawn a lambda that paints the picture. Strokes of one symbol share a painter and run in list
 * order, so a change one makes reaches the next.
 */
#include "counters.h"

#include "drawn.h"

#include <QMap>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <functional>

namespace art {
namespace {

// Shapes are written in these pixels and leave at least 3 free at each edge. The shadow in
// DrawCounter needs that room: a shape that ends at y = 69 has a shadow down to 71.5 of 72.
constexpr int kCounterWide = 96, kCounterTall = 72;

// Takes two corners, not a corner and a size: (4, 3, 92, 69) is 88 wide and 66 high.
QPainterPath Rounded(double left, double top, double right, double bottom, double radius) {
    QPainterPath path;
    path.addRoundedRect(QRectF(QPointF(left, top), QPointF(right, bottom)), radius, radius);
    return path;
}

QPainterPath Polygon(const QPolygonF& shape) {
    QPainterPath path;
    path.addPolygon(shape);
    // addPolygon leaves the path open. A fill would close it by itself, but the outline would lack
    // its last edge.
    path.closeSubpath();
    return path;
}

// The shape of a counter tells the kind of unit before its picture can be made out.
const QMap<QString, QPainterPath>& Shapes() {
    // The lambda runs once, on the first call. QMap sorts its keys, so CounterNames comes out in
    // alphabetical order, whatever the order here.
    static const QMap<QString, QPainterPath> shapes = [] {
        QMap<QString, QPainterPath> all;
        QPainterPath round;
        round.addEllipse(QPointF(48, 36), 44, 33);
        all["Counter full round"] = round;
        all["Counter full square"] = Rounded(4, 3, 92, 69, 4);
        all["Counter ground"] = Rounded(4, 6, 92, 66, 9);
        all["Counter infantry"] = Rounded(6, 5, 90, 67, 14);
        all["Counter navy"] = Polygon({{3, 20}, {14, 8}, {82, 8}, {93, 20}, {82, 64}, {14, 64}});
        all["Counter marines"] = Polygon({{6, 6}, {90, 6}, {90, 54}, {48, 69}, {6, 54}});
        all["Counter engineers"] =
            Polygon({{14, 5}, {82, 5}, {92, 17}, {92, 55}, {82, 67}, {14, 67}, {4, 55}, {4, 17}});
        all["Counter recon"] = Polygon({{18, 5}, {92, 5}, {78, 67}, {4, 67}});
        QPainterPath para(QPointF(5, 40));
        // The control points lie above the picture, but the curve doesn't: halfway it reaches y =
        // 40 * 0.25 - 6 * 0.75 = 5.5.
        para.cubicTo({5, -6}, {91, -6}, {91, 40});
        para.lineTo(84, 67);
        para.lineTo(12, 67);
        para.closeSubpath();
        all["Counter paratroopers"] = para;
        all["Counter Fighter"] = Polygon({{48, 3}, {92, 28}, {92, 52}, {48, 69}, {4, 52}, {4, 28}});
        all["Counter CAS"] = Polygon({{20, 4}, {76, 4}, {93, 36}, {76, 68}, {20, 68}, {3, 36}});
        all["Counter Bomber"] = Polygon({{12, 5}, {84, 5}, {93, 40}, {70, 68}, {26, 68}, {3, 40}});
        return all;
    }();
    return shapes;
}

// Symbols are drawn in a frame 60 wide and 40 high around (0, 0).
using Strokes = std::function<void(QPainter&)>;

void Line(QPainter& p, double x1, double y1, double x2, double y2) {
    p.drawLine(QPointF(x1, y1), QPointF(x2, y2));
}
void Cross(QPainter& p) {
    Line(p, -30, -20, 30, 20);
    Line(p, -30, 20, 30, -20);
}
void Track(QPainter& p) {
    p.drawRoundedRect(QRectF(-20, -9, 40, 18), 9, 9);
}
void Dot(QPainter& p) {
    // Without save and restore the filled brush would stay for the next stroke, and in "Armoured
    // artillery" the track would be filled as well.
    p.save();
    p.setBrush(p.pen().color());
    p.drawEllipse(QPointF(0, 0), 5, 5);
    p.restore();
}
void Dome(QPainter& p) {
    // Qt counts angles in sixteenths of a degree, anticlockwise from the right. This is the upper
    // half of an ellipse around (0, 20), so the arch stands on the two lower corners of the frame
    // and peaks at y = 2.
    p.drawArc(QRectF(-30, 2, 60, 36), 0, 180 * 16);
}
void Wedge(QPainter& p) {
    Line(p, -30, 20, 0, -20);
    Line(p, 30, 20, 0, -20);
}
void Wheels(QPainter& p) {
    // These hang below the frame, whose lower edge is at y = 20, so they can be joined with any
    // stroke inside it.
    for (double x : {-18.0, 18.0}) p.drawEllipse(QPointF(x, 25), 3.2, 3.2);
}
void Hoof(QPainter& p) {
    // The lower half of the ellipse, from y = 26 down to 31: the lowest point of the symbols,
    // which the shift in DrawSymbol has to leave room for.
    p.drawArc(QRectF(-7, 21, 14, 10), 180 * 16, 180 * 16);
}
void Works(QPainter& p) {
    Line(p, -13, -6, 13, -6);
    for (double x : {-13.0, 0.0, 13.0}) Line(p, x, -6, x, 7);
}
void Wings(QPainter& p) {
    p.drawArc(QRectF(-15, 8, 15, 10), 0, 180 * 16);
    p.drawArc(QRectF(0, 8, 15, 10), 0, 180 * 16);
}
void Propeller(QPainter& p) {
    p.save();
    p.setBrush(p.pen().color());
    p.drawEllipse(QPointF(-10, 0), 10, 5);
    p.drawEllipse(QPointF(10, 0), 10, 5);
    p.restore();
}
void Hull(QPainter& p, int masts) {
    p.drawPolyline(QPolygonF({{-24, 2}, {24, 2}, {17, 14}, {-17, 14}, {-24, 2}}));
    for (int mast = 0; mast < masts; ++mast) {
        // Centres the row on x = 0 with 12 between masts: three stand at -12, 0 and 12, four at
        // -18, -6, 6 and 18. The division has to be by 2.0, as whole numbers would push an even
        // row to one side. With no masts the loop does nothing.
        const double x = (mast - (masts - 1) / 2.0) * 12;
        Line(p, x, 2, x, -14);
    }
}
void Word(QPainter& p, const char* text) {
    QFont font("Roboto Condensed");
    font.setPixelSize(19);
    font.setBold(true);
    // The font stays set on the painter afterwards; the letters take their colour from the pen
    // that DrawSymbol sets.
    p.setFont(font);
    p.drawText(QRectF(-30, -20, 60, 40), Qt::AlignCenter, QString::fromUtf8(text));
}

const QMap<QString, QList<Strokes>>& Symbols() {
    // The strokes outlive this call inside the static table, so they capture by value. The text is
    // kept as a bare pointer and has to be a literal.
    const auto word = [](const char* text) { return Strokes([text](QPainter& p) { Word(p, text); }); };
    const auto hull = [](int masts) { return Strokes([masts](QPainter& p) { Hull(p, masts); }); };
    const Strokes slash = [](QPainter& p) { Line(p, -30, 20, 30, -20); };
    const Strokes heavy = [](QPainter& p) { Line(p, -25, -20, -25, 20); };
    // DrawSymbol finds a name only if it is spelled exactly like this. Several names may share a
    // picture, as "Boat" and "Destroyer" do with one mast.
    static const QMap<QString, QList<Strokes>> symbols = {
        {"Infantry", {Cross}},
        {"Motorized infantry", {Cross, Wheels}},
        {"Armoured infantry", {Cross, Track}},
        {"Engineers infantry", {Works}},
        {"Motorized engineers infantry", {Works, Wheels}},
        {"Armoured engineers infantry", {Works, Track}},
        {"Armoured engineers", {Works, Track}},
        {"Marines", {Cross, word("⚓")}},
        {"Paratroopers", {Cross, Wings}},
        {"Droppable", {Wings, Propeller}},
        {"Infantry recon", {slash}},
        {"Cavalry", {slash, Hoof}},
        {"Armoured recon", {slash, Track}},
        {"Garrison", {Cross, [](QPainter& p) { Line(p, -30, 13, 30, 13); }}},
        {"Partisans", {Cross, word("P")}},
        {"Tank", {Track}},
        {"Heavy tank", {Track, heavy}},
        {"Flamethrower tank", {Track, word("F")}},
        {"Artillery", {Dot}},
        {"Horse artillery", {Dot, Hoof}},
        {"Motorized artillery", {Dot, Wheels}},
        {"Armoured artillery", {Dot, Track}},
        {"AA", {Dome}},
        {"Horse AA", {Dome, Hoof}},
        {"Motorized AA", {Dome, Wheels}},
        {"Armoured AA", {Dome, Track}},
        {"AT", {Wedge}},
        {"Horse AT", {Wedge, Hoof}},
        {"Motorized AT", {Wedge, Wheels}},
        {"Armoured AT", {Wedge, Track}},
        {"Fighter", {Propeller, word("")}},
        {"CAS", {Propeller, [](QPainter& p) { Line(p, 0, 8, 0, 17); }}},
        {"Bomber",
         {Propeller,
          [](QPainter& p) {
              Line(p, -8, 8, -8, 16);
              Line(p, 0, 8, 0, 16);
              Line(p, 8, 8, 8, 16);
          }}},
        {"Plane recon", {Propeller, slash}},
        {"Supply plane", {Propeller, [](QPainter& p) { Line(p, -30, 13, 30, 13); }}},
        {"Boat", {hull(1)}},
        {"Gunboat", {hull(0)}},
        {"Destroyer", {hull(1)}},
        {"Light cruiser", {hull(2)}},
        {"Heavy cruiser", {hull(3)}},
        {"Battlecruiser", {hull(3), word("")}},
        {"Battleship", {hull(4)}},
        {"Dreadnought", {hull(4)}},
        {"Carrier",
         {hull(0),
          [](QPainter& p) {
              // The long line runs 6 above the top of the hull, which Hull draws at y = 2, and
              // juts out 2 beyond it at both ends.
              Line(p, -26, -4, 26, -4);
              Line(p, 8, -4, 8, -13);
          }}},
        {"Submarine", {[](QPainter& p) {
             p.drawEllipse(QPointF(0, 4), 24, 7);
             Line(p, 0, -3, 0, -13);
         }}},
        {"Supply ship", {hull(1), [](QPainter& p) { Line(p, -30, 17, 30, 17); }}},
        {"Supply depot", {[](QPainter& p) { Line(p, -30, 11, 30, 11); }}},
        {"Naval mines", {[](QPainter& p) {
             p.drawEllipse(QPointF(0, 0), 9, 9);
             Line(p, 0, -9, 0, -16);
             Line(p, -8, -5, -14, -10);
             Line(p, 8, -5, 14, -10);
         }}},
        {"Land mines", {[](QPainter& p) {
             for (double x : {-15.0, 0.0, 15.0}) p.drawEllipse(QPointF(x, 0), 5, 5);
         }}},
        {"RADAR", {[](QPainter& p) {
             // From 200 degrees on through 140 more, by way of the bottom: a bowl open at the top.
             // Its lowest point is (0, 12), where the last line takes over as the foot.
             p.drawArc(QRectF(-15, -14, 30, 26), 200 * 16, 140 * 16);
             Line(p, 0, -2, 12, -14);
             Line(p, 0, 12, 0, 17);
         }}},
        {"Armour obstacle", {[](QPainter& p) {
             p.drawPolyline(
                 QPolygonF({{-24, 12}, {-16, -10}, {-8, 12}, {0, -10}, {8, 12}, {16, -10}, {24, 12}}));
         }}},
        {"Bridge", {[](QPainter& p) {
             // The sign mirrors one bank of the bridge into the other.
             for (double s : {-1.0, 1.0})
                 p.drawPolyline(QPolygonF({{-24, s * 13}, {-15, s * 6}, {15, s * 6}, {24, s * 13}}));
         }}},
        {"Bunker", {[](QPainter& p) {
             p.drawPolyline(QPolygonF({{-20, 12}, {-20, -10}, {20, -10}, {20, 12}}));
         }}},
        {"Train", {[](QPainter& p) {
             p.drawRect(QRectF(-20, -9, 40, 16));
             for (double x : {-13.0, 0.0, 13.0}) p.drawEllipse(QPointF(x, 12), 3.5, 3.5);
         }}},
        {"Commander", {[](QPainter& p) {
             Line(p, -16, -18, -16, 18);
             p.drawRect(QRectF(-16, -16, 32, 18));
         }}},
    };
    return symbols;
}

const QMap<QString, std::pair<const char*, const char*>>& Badges() {  // ground, sign
    static const QMap<QString, std::pair<const char*, const char*>> badges = {
        {"Hero icons/Axis", {"#4a4f55", "✚"}},        {"Hero icons/Allies", {"#3f5f8f", "★"}},
        {"Hero icons/Communism", {"#a3312b", "★"}},   {"Hero icons/Neutral", {"#7d7663", "◆"}},
        {"Political units/Guards", {"#a3312b", "★"}}, {"Political units/Censored SS", {"#26282b", "●"}},
        {"Political units/SS", {"#26282b", "■"}},
    };
    return badges;
}

}  // namespace

QStringList CounterNames() {
    return Shapes().keys();
}

QImage DrawCounter(const QString& name, const QColor& colour) {
    QImage image = Drawn({kCounterWide, kCounterTall}, [&](QPainter& p) {
        // An unknown name gives an empty path, and then nothing but the centre pixel gets painted
        // here.
        const QPainterPath shape = Shapes().value(name);
        p.setPen(Qt::NoPen);
        p.setBrush(QColor(0, 0, 0, 80));
        p.drawPath(shape.translated(1.5, 2.5));
        p.setBrush(colour);
        p.setPen(QPen(QColor("#14171a"), 2.4));
        p.drawPath(shape);
        // From here on nothing may leave the shape. Without the clip, the light and the shifted
        // bevel lines would spill over the rim and onto the shadow.
        p.setClipPath(shape);
        // Units of nations with a dark colour get a lighter ground, or nobody would see them.
        if (colour.lightnessF() < 0.4) {
            // The radius is 96 * 0.46, about 44, so the light fades to nothing just at the left
            // and right rims of the widest shapes.
            QRadialGradient light(QPointF(kCounterWide / 2, kCounterTall / 2), kCounterWide * 0.46);
            light.setColorAt(0, QColor(255, 255, 255, 105));
            light.setColorAt(0.55, QColor(255, 255, 255, 80));
            light.setColorAt(1, QColor(255, 255, 255, 0));
            p.fillRect(QRectF(0, 0, kCounterWide, kCounterTall), light);
        }
        // A bevel along the rim; the middle keeps the plain colour.
        p.setBrush(Qt::NoBrush);
        // Moved right and down, the white line stays visible along the upper left rim, while the
        // dark one, moved the other way, shows along the lower right.
        p.setPen(QPen(QColor(255, 255, 255, 95), 3));
        p.drawPath(shape.translated(1.6, 2.2));
        p.setPen(QPen(QColor(0, 0, 0, 70), 3));
        p.drawPath(shape.translated(-1.4, -2.0));
    });
    // The light is strongest at this very point, so a dark colour would be read back too pale. It
    // has to be set after all the painting.
    image.setPixelColor(kCounterWide / 2, kCounterTall / 2, colour);
    return image;
}

QStringList SymbolNames() {
    return Symbols().keys();
}

QImage DrawSymbol(const QString& name) {
    return Drawn({kCounterWide, kCounterTall}, [&](QPainter& p) {
        // Puts (0, 0) at (48, 34), so the frame covers y = 14 to 54. The 2 pixels upwards give
        // more room to wheels and hooves below it; a hoof ends at 34 + 31 = 65, plus half the pen.
        p.translate(kCounterWide / 2, kCounterTall / 2 - 2);
        p.fillRect(QRectF(-30, -20, 60, 40), QColor("#f3ecd8"));
        // Flat caps stop the diagonals at the frame's corners instead of beyond them.
        p.setPen(QPen(QColor("#1a1d20"), 2.6, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
        p.drawRect(QRectF(-30, -20, 60, 40));
        // value() returns an empty list for an unknown name, which leaves the bare frame.
        for (const Strokes& draw : Symbols().value(name)) draw(p);
    });
}

QStringList BadgeNames() {
    return Badges().keys();
}

QImage DrawBadge(const QString& name) {
    constexpr int size = 48;
    const auto [ground, sign] = Badges().value(name);
    // A lambda can't portably capture structured bindings by reference before C++20, hence the two
    // copies by name.
    return Drawn({size, size}, [&, ground = ground, sign = sign](QPainter& p) {
        p.setBrush(QColor(ground));
        p.setPen(QPen(QColor("#c9a75a"), 3));
        if (name.startsWith("Hero")) {
            p.drawEllipse(QRectF(3, 3, size - 6, size - 6));
        } else {
            p.drawPath(Polygon({{5, 5}, {43, 5}, {43, 28}, {24, 45}, {5, 28}}));
        }
        QFont font("DejaVu Sans");
        font.setPixelSize(24);
        p.setFont(font);
        p.setPen(QColor("#f3e3b4"));
        // The sign is centred in a box shorter than the badge. In a round badge its middle is at y
        // = 23, in a shield at 20, because the shield narrows towards its point at y = 45.
        p.drawText(QRectF(0, 0, size, size - (name.startsWith("Hero") ? 2 : 8)), Qt::AlignCenter,
                   QString::fromUtf8(sign));
    });
}

}  // namespace art
