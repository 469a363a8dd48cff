/*
 * Builds a staff map in two stages: a generated height field is coloured pixel by pixel, then one
 * painter lays the hex grid, river, ways, towns, front, arrows and unit signs over it, with the
 * shade of a lamp last. The order of the calls is the order of the layers, so moving one changes
 * what covers what. A second picture holds only the arrows, coloured by progress. Both take the
 * same list of ways and the same arrow outline, so they match pixel for pixel only if asked for at
 * the same size.
 */
#include "table.h"

#include "canvas.h"

#include <QPainterPath>

#include <vector>

namespace art {

namespace {

// Heights over the sheet, in steps of a contour line; below 0 lies the sea. Places are fractions of the
// sheet's height.
class Relief {
  public:
    // Fills the whole field at once, since slopes need the neighbours of a pixel. The size must be
    // at least one pixel each way, or the clamping in at() has no valid range.
    explicit Relief(QSize size) : size_(size), heights_(size_t(size.width()) * size.height()) {
        for (int y = 0; y < size.height(); ++y) {
            for (int x = 0; x < size.width(); ++x) {
                // Both are divided by the height, so a wider sheet shows more land to the east
                // instead of stretching the same land.
                const double u = double(x) / size.height(), v = double(y) / size.height();
                // Land rises from a coast in the north-west to mountains in the south-east.
                const double rise = (u * 0.62 + v * 0.55) - 0.52;
                // Before the clouds are added, (0, 0) lies at -0.52 * 9 = -4.68, deep in the sea,
                // and (1, 1) at 0.65 * 9 = 5.85. The clouds bend the coast and shape the hills;
                // the fine noise has a small weight and just roughens the lines.
                heights_[size_t(y) * size.width() + x] =
                    float(rise * 9 + Clouds(u * 2.6 + 3.1, v * 2.6 + 7.7, 1940) * 7.5 +
                          Noise(u * 22, v * 22, 7) * 0.22);
            }
        }
    }
    // Places off the sheet take the height of the nearest edge pixel, which lets slope() ask for x
    // = -1 or x = width.
    float at(int x, int y) const {
        return heights_[size_t(std::clamp(y, 0, size_.height() - 1)) * size_.width() +
                        std::clamp(x, 0, size_.width() - 1)];
    }
    // Steps of height per pixel, from the neighbours on both sides. At an edge one neighbour is
    // the pixel itself, so the slope there comes out at about half.
    QPointF slope(int x, int y) const {
        return {(at(x + 1, y) - at(x - 1, y)) / 2.0, (at(x, y + 1) - at(x, y - 1)) / 2.0};
    }

  private:
    QSize size_;
    // Row by row, one value a pixel: (x, y) lies at y * width + x.
    std::vector<float> heights_;
};

// How much of a contour line of that width a pixel holds; the lines run where the value passes a whole
// multiple of the step.
double Line(double value, double step, double slope, double width) {
    // The distance to the nearest line, still in height. With value 2.6 and step 0.5 the nearest
    // multiple is 2.5, so this gives 0.1.
    const double off = std::abs(value / step - std::round(value / step)) * step;
    // Dividing by the slope turns height into pixels: 0.1 at a slope of 0.05 is 2 pixels away. So
    // a line keeps its width on steep and gentle ground alike. The lower bound avoids a division
    // by zero on level ground, and half a pixel either way softens the edge.
    return 1 - Smooth(width / 2 - 0.5, width / 2 + 0.5, off / std::max(slope, 1e-5));
}

// The colour of one pixel. `unit` is the sheet's height in pixels; line widths are parts of it, so
// the map looks alike at any size.
QColor Ground(const Relief& relief, int x, int y, double unit) {
    const double height = relief.at(x, y);
    const QPointF slope = relief.slope(x, y);
    const double steep = std::hypot(slope.x(), slope.y());
    const double u = x / unit, v = y / unit;
    if (height < 0) {
        QColor sea = Mix("#8fa9a6", "#47687a", Smooth(0, -4.5, height));
        // The sea's lines run along the coast, as on an engraved chart.
        const double near = Smooth(-1.3, 0, height);
        // `near` fades these lines out until they are gone 1.3 steps below the coast.
        sea = Mix(sea, "#3f5f6d", Line(height, 0.3, steep, unit / 900) * near * 0.55);
        // Depth over slope is roughly the distance to the coast in pixels, here counted in parts
        // of unit / 900. The coastline is darkest within 0.7 of these and ends at 1.7.
        return Mix(sea, "#2e434c", 1 - Smooth(0.7, 1.7, -height / std::max(steep, 1e-5) / (unit / 900)));
    }
    QColor land = Mix("#dcd5ae", "#d3b98a", Smooth(1, 8, height));
    const double bend = Noise(u * 9, v * 9, 5) * 0.03;  // hides the noise's own straight lines
    // The factors 0.8 and 0.6 turn the axes without stretching them (0.64 + 0.36 = 1), so the
    // woods don't follow the grain of the relief. Height counts against woods: at 8 steps it takes
    // off 0.096. The narrow range in the next statement gives them a clear edge.
    const double woods =
        Clouds((u * 0.8 + v * 0.6 + bend) * 5 + 40, (v * 0.8 - u * 0.6 + bend) * 5 + 2, 77) - height * 0.012;
    land = Mix(land, "#aebd88", Smooth(0.13, 0.15, woods) * 0.75);
    // Light from the north-west.
    const double light = -(slope.x() + slope.y()) * unit / 60;
    // A negative value is the lit side: ground that rises to the south-east faces the light and
    // gets the pale colour. The factor `unit` above makes the slope independent of the sheet's
    // size. The cap of 0.3 is reached at about 0.86 and keeps steep slopes from hiding the map's
    // colours.
    land = Mix(land, light > 0 ? "#6b4f2c" : "#fff6dc", std::min(0.3, std::abs(light) * 0.35));
    // Every fifth line is twice as thick, as 2.5 / 0.5 = 5. Both kinds meet there, so the stronger
    // of the two is taken rather than their sum.
    const double main = Line(height, 2.5, steep, unit / 600), thin = Line(height, 0.5, steep, unit / 1200);
    return Mix(land, "#8f6236", std::max(main * 0.7, thin * 0.42));
}

// Hexes with flat tops. On a sheet 1440 high a side is 48 pixels, columns stand 72 apart and rows
// about 83. Both loops begin at -1 to cover the left and upper edges.
void Hexes(QPainter& p, QSize size, double unit) {
    const double side = unit / 30, half = side * std::sqrt(3.0) / 2;
    QPainterPath grid;
    for (int column = -1; column * side * 1.5 < size.width() + side; ++column) {
        for (int row = -1; row * half * 2 < size.height() + side; ++row) {
            // Odd columns sit half a hex lower. For column -1 the remainder is -1, which still
            // counts as true, so the pattern holds there too.
            const QPointF at(column * side * 1.5, row * half * 2 + (column % 2 ? half : 0));
            grid.moveTo(at + QPointF(side, 0));  // three sides; the neighbours draw the others
            grid.lineTo(at + QPointF(side / 2, half));
            grid.lineTo(at + QPointF(-side / 2, half));
            grid.lineTo(at + QPointF(-side, 0));
        }
    }
    // Stroked as one path, so the translucent lines don't grow darker where they meet.
    p.strokePath(grid, QPen(Clear("#3b3022", 0.16), unit / 1300));
}

// Draws with places as fractions of the sheet's height.
class Pencil {
  public:
    Pencil(QPainter& painter, double unit) : p_(painter), unit_(unit) {}

    // The wide dark stroke must come first; the narrower pale one leaves a rim of (5 - 2.4) / 2 =
    // 1.3 on both sides. Roads are made the same way.
    void river(const QList<QPointF>& way) {
        p_.strokePath(curve(way), pen("#4f7482", 1, 5));
        p_.strokePath(curve(way), pen("#8fb0b2", 1, 2.4));
    }
    void road(const QList<QPointF>& way) {
        p_.strokePath(curve(way), pen("#6d4a35", 1, 5));
        p_.strokePath(curve(way), pen("#f0dfb4", 1, 2.6));
    }
    void railway(const QList<QPointF>& way) {
        QPen sleepers = pen("#2f2a24", 0.9, 8);
        // Round caps would lengthen each dash by half the pen's width at both ends and so close up
        // the sleepers.
        sleepers.setCapStyle(Qt::FlatCap);
        // Counted in widths of the pen: at width 8 a dash is 1.6 long and the gap 12.8.
        sleepers.setDashPattern({0.2, 1.6});
        p_.strokePath(curve(way), sleepers);
        p_.strokePath(curve(way), pen("#2f2a24", 0.9, 2));
    }
    void town(QPointF at, int blocks) {
        // The seed comes from the town's place, so a town keeps its blocks from run to run, and
        // moving it east or west deals new ones.
        Random dice(uint32_t(at.x() * 1000));
        p_.setPen(Qt::NoPen);
        p_.setBrush(QColor("#4b3527"));
        for (int block = 0; block < blocks; ++block) {
            // The root of the random number spreads blocks evenly over the disc instead of
            // crowding the middle. The root of the count keeps towns equally dense: 34 blocks
            // reach 0.021 of the sheet's height, 14 reach 0.013.
            const double away = std::sqrt(dice.unitDouble()) * std::sqrt(double(blocks)) / 280,
                         angle = dice.unitDouble() * 2 * M_PI;
            const QPointF place = (at + QPointF(std::cos(angle), std::sin(angle)) * away) * unit_;
            p_.save();
            p_.translate(place);
            p_.rotate(at.x() * 90);
            p_.drawRect(QRectF(-unit_ / 380, -unit_ / 480, unit_ / 190, unit_ / 240));
            p_.restore();
        }
        p_.setBrush(Qt::NoBrush);
    }

    void attack(const QList<QPointF>& way) {
        const QPainterPath shape = arrow(curve(way));
        p_.fillPath(shape, Clear("#c8452a", 0.5));
        p_.strokePath(shape, pen("#b0351c", 0.85, 2.2));
    }
    void progress(const QList<QPointF>& way) {
        const QPainterPath line = curve(way);
        // The stripes below are wider than the arrow, 1.3 against 1.15 at its head, and this trims
        // them to its outline.
        p_.setClipPath(arrow(line));
        for (int step = 0; step < 255; ++step) {
            const double angle = line.angleAtPercent(step / 255.0) * M_PI / 180;
            const QPointF at = line.pointAtPercent(step / 255.0),
                          across = QPointF(std::sin(angle), std::cos(angle)) * unit_ * kAttack * 1.3;
            // Red counts from 0 at the tail to 254 at the tip. The stripes overlap, and the later
            // one wins, so no gaps stay between them.
            p_.setPen(QPen(QColor(step, 255, 0), unit_ / 60));
            p_.drawLine(at - across, at + across);
        }
        p_.setClipping(false);
    }

    // A line that is held; its teeth point at the enemy.
    void front(const QList<QPointF>& way, const QColor& colour) {
        const QPainterPath line = curve(way);
        p_.strokePath(line, pen(colour, 0.85, 4.5));
        const double length = line.length();
        // Teeth are spaced by length and then turned into percents, because percents don't run
        // evenly along a curve.
        for (double at = unit_ / 60; at < length; at += unit_ / 30) {
            const double t = line.percentAtLength(at), angle = line.angleAtPercent(t) * M_PI / 180;
            // Points to the left of the way's direction. A front listed from north to south has an
            // angle of 270 degrees, which gives (1, 0): its teeth look east. Listing the places in
            // reverse would turn them round.
            const QPointF across(-std::sin(angle), -std::cos(angle));
            p_.setPen(pen(colour, 0.85, 3));
            p_.drawLine(line.pointAtPercent(t), line.pointAtPercent(t) + across * (unit_ / 75));
        }
    }

    enum Arm { Infantry, Armour, Artillery };
    void unit(QPointF at, const QColor& colour, Arm arm, int size) {
        const QRectF box(at.x() * unit_ - unit_ / 38, at.y() * unit_ - unit_ / 58, unit_ / 19, unit_ / 29);
        p_.setPen(pen(colour, 0.95, 3.2));
        p_.setBrush(Clear("#f2ead2", 0.85));
        p_.drawRect(box);
        p_.setBrush(Qt::NoBrush);
        if (arm == Infantry) {
            p_.drawLine(box.topLeft(), box.bottomRight());
            p_.drawLine(box.topRight(), box.bottomLeft());
        } else if (arm == Armour) {
            p_.drawRoundedRect(box.adjusted(unit_ / 150, unit_ / 150, -unit_ / 150, -unit_ / 150),
                               unit_ / 140, unit_ / 140);
        } else {
            p_.setBrush(colour);
            p_.drawEllipse(box.center(), unit_ / 260, unit_ / 260);
            p_.setBrush(Qt::NoBrush);
        }
        for (int mark = 0; mark < size; ++mark) {  // a cross for each step above a regiment
            // Centres the row of crosses over the box: two stand half a space left and right of
            // the middle, three at -1, 0 and 1.
            const QPointF middle(box.center().x() + (mark - (size - 1) / 2.0) * unit_ / 90,
                                 box.top() - unit_ / 110);
            const double arm = unit_ / 320;
            p_.drawLine(middle + QPointF(-arm, -arm), middle + QPointF(arm, arm));
            p_.drawLine(middle + QPointF(-arm, arm), middle + QPointF(arm, -arm));
        }
    }

  private:
    static constexpr double kAttack = 0.035;  // the width of an arrow

    // The arrow grows wider from its tail, as a hand draws an attack.
    QPainterPath arrow(const QPainterPath& line) const {
        QPolygonF left, right;
        for (int i = 0; i <= 40; ++i) {
            // The shaft ends at nine tenths of the way; the head takes the rest.
            const double t = i / 40.0 * 0.9;
            const double angle = line.angleAtPercent(t) * M_PI / 180;
            const QPointF across(std::sin(angle) * unit_, std::cos(angle) * unit_);
            // Half the width: about 0.006 of the sheet's height at the tail and 0.016 where the
            // head begins. The head itself reaches 0.040 to either side.
            const double w = kAttack * (0.35 + 0.65 * t) / 2;
            left << line.pointAtPercent(t) + across * w;
            // Put in front, so that this side runs from head to tail and `left + right` goes once
            // round the arrow without crossing itself.
            right.prepend(line.pointAtPercent(t) - across * w);
        }
        const double angle = line.angleAtPercent(0.9) * M_PI / 180;
        const QPointF across(std::sin(angle) * unit_ * kAttack, std::cos(angle) * unit_ * kAttack);
        left << line.pointAtPercent(0.9) + across * 1.15 << line.pointAtPercent(1)
             << line.pointAtPercent(0.9) - across * 1.15;
        QPainterPath shape;
        shape.addPolygon(left + right);
        shape.closeSubpath();
        return shape;
    }
    QPen pen(const QColor& colour, double opacity, double width) const {
        // Widths are pixels on a sheet 1440 high; on one of 2160 a width of 5 becomes 7.5.
        return QPen(Clear(colour, opacity), width * unit_ / 1440, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    }
    // A smooth curve through all places.
    QPainterPath curve(const QList<QPointF>& way) const {
        // A way needs at least one place.
        QPainterPath path(way[0] * unit_);
        for (int i = 0; i + 1 < way.size(); ++i) {
            const QPointF before = way[std::max(0, i - 1)], from = way[i], to = way[i + 1],
                          after = way[std::min(int(way.size()) - 1, i + 2)];
            // Each inner place gets a tangent along the line between its neighbours, so the curve
            // has no kinks; at the ends the place stands in for its missing neighbour. For places
            // at 0, 1 and 2 on a line, the first piece has its control points at 1/6 and 2/3.
            path.cubicTo((from + (to - before) / 6) * unit_, (to - (after - from) / 6) * unit_, to * unit_);
        }
        return path;
    }

    QPainter& p_;
    double unit_;
};

// The order of the places is the direction of the attack; the last one is the tip.
const QList<QPointF> kAttacks[] = {{{1.70, 0.36}, {1.50, 0.33}, {1.30, 0.24}, {1.12, 0.20}, {0.96, 0.22}},
                                   {{1.68, 0.86}, {1.42, 0.84}, {1.16, 0.70}, {0.88, 0.60}, {0.62, 0.58}}};

}  // namespace

// Antialiasing stays off: a blended edge would hold a red that stands for another place on the
// way.
QImage DrawAttacks(QSize size) {
    QImage plan(size, QImage::Format_RGB32);
    plan.fill(Qt::black);
    QPainter p(&plan);
    Pencil pencil(p, size.height());
    for (const auto& way : kAttacks) pencil.progress(way);
    return plan;
}

QImage DrawTable(QSize size) {
    const double unit = size.height();
    const Relief relief(size);
    QImage sheet(size, QImage::Format_RGB32);
    for (int y = 0; y < size.height(); ++y) {
        // Format_RGB32 holds one QRgb a pixel, so a row can be written directly.
        auto* line = reinterpret_cast<QRgb*>(sheet.scanLine(y));
        for (int x = 0; x < size.width(); ++x) line[x] = Ground(relief, x, y, unit).rgb();
    }
    QPainter p(&sheet);
    p.setRenderHint(QPainter::Antialiasing);
    Hexes(p, size, unit);

    Pencil pencil(p, unit);
    // Shared by the ways and the towns, so that roads and rails meet exactly in a town. Places
    // beyond the edge, such as x = 1.80 on a sheet of 16:9, let a way run off the map.
    const QPointF port(0.905, 0.205), harbour(0.475, 0.565), junction(1.19, 0.40), south(0.80, 0.83),
        north(1.50, 0.17), east(1.47, 0.63);
    pencil.river({{1.80, 0.50},
                  {1.60, 0.53},
                  {1.42, 0.47},
                  {1.25, 0.56},
                  {1.08, 0.62},
                  {0.93, 0.60},
                  {0.78, 0.68},
                  {0.60, 0.70},
                  {0.50, 0.77},
                  {0.375, 0.80}});
    pencil.road(
        {port, {1.00, 0.28}, {1.08, 0.33}, junction, {1.32, 0.32}, {1.42, 0.20}, north, {1.80, 0.12}});
    pencil.road({harbour, {0.58, 0.62}, {0.66, 0.74}, south, {0.98, 0.86}, {1.22, 0.74}, east, {1.80, 0.68}});
    pencil.road({south, {0.76, 0.93}, {0.70, 1.02}});
    pencil.railway({harbour,
                    {0.62, 0.50},
                    {0.82, 0.47},
                    {1.02, 0.46},
                    junction,
                    {1.33, 0.48},
                    east,
                    {1.58, 0.80},
                    {1.62, 1.02}});
    // After the ways, so that the blocks cover their ends.
    for (const QPointF& town : {port, harbour, junction, east}) pencil.town(town, 34);
    for (const QPointF& town : {south, north}) pencil.town(town, 14);

    const QColor blue("#1f4e79"), red("#a8321b");
    pencil.front({{1.10, -0.03},
                  {1.06, 0.12},
                  {1.07, 0.30},
                  {1.02, 0.42},
                  {0.90, 0.54},
                  {0.86, 0.68},
                  {0.92, 0.84},
                  {0.88, 1.03}},
                 blue);
    for (const auto& way : kAttacks) pencil.attack(way);
    pencil.unit({0.985, 0.12}, blue, Pencil::Infantry, 2);
    pencil.unit({0.97, 0.35}, blue, Pencil::Infantry, 2);
    pencil.unit({0.77, 0.54}, blue, Pencil::Artillery, 1);
    pencil.unit({0.80, 0.745}, blue, Pencil::Infantry, 2);
    pencil.unit({1.65, 0.27}, red, Pencil::Armour, 2);
    pencil.unit({1.62, 0.93}, red, Pencil::Armour, 3);
    pencil.unit({1.27, 0.86}, red, Pencil::Infantry, 2);
    pencil.unit({1.40, 0.41}, red, Pencil::Artillery, 1);

    // A lamp hangs over the table.
    QRadialGradient lamp(QPointF(1.08, 0.45) * unit, unit * 1.25);
    lamp.setColorAt(0, Clear("#14181c", 0));
    lamp.setColorAt(0.45, Clear("#14181c", 0.12));
    lamp.setColorAt(1, Clear("#0c1013", 0.82));
    // Covers the signs as well, so that everything on the table darkens towards the edges
    // together.
    p.fillRect(sheet.rect(), lamp);
    return sheet;
}

}  // namespace art
