#include "terrain.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

constexpr int kMaskSides[] = {0, 3, 5, 1, 4, 2};  // the side of each bit
constexpr double kStrip = 0.62;                   // how far the land reaches into a coast hex

double ToSegment(QPointF at, QPointF a, QPointF b) {
    const QPointF way = b - a;
    const double t = std::clamp(QPointF::dotProduct(at - a, way) / QPointF::dotProduct(way, way), 0.0, 1.0);
    const QPointF gap = at - a - way * t;
    return std::hypot(gap.x(), gap.y());
}

// Water that enters a hex by one side and leaves it by another is a channel: it keeps the width that it has
// between two hexes.
class Channel {
  public:
    explicit Channel(int landMask) {
        QList<int> open;
        for (int bit = 0; bit < 6; ++bit) {
            if (!(landMask & (1 << bit))) open << kMaskSides[bit];
        }
        if (open.size() != 2 || std::abs(open[0] - open[1]) % 4 == 1) return;  // neighbours open into a bay
        const QPointF from = SideMiddle(open[0]), to = SideMiddle(open[1]);
        constexpr int kParts = 8;
        for (int i = 0; i <= kParts; ++i) {
            const double t = double(i) / kParts;
            way_ << from * (1 - t) * (1 - t) + to * t * t;  // bends around the centre
        }
    }

    // How far inside the water a place lies; far outside where there is no channel.
    double depthAt(QPointF at) const {
        double away = way_.isEmpty() ? -9 : 9;
        for (qsizetype i = 1; i < way_.size(); ++i)
            away = std::min(away, ToSegment(at, way_[i - 1], way_[i]));
        return kHalfWidth - away;
    }

  private:
    static constexpr double kHalfWidth = 0.95;
    QList<QPointF> way_;
};

}  // namespace

void DrawWater(Canvas& canvas, int landMask, bool frozen) {
    const QColor deep = frozen ? QColor("#c9d9e1") : QColor("#456a80");
    const QColor shallow = frozen ? QColor("#dfe9ee") : QColor("#8fb3b2");
    const QColor foam = frozen ? QColor("#ffffff") : QColor("#e6ecdc");
    const uint32_t seed = canvas.dice().next();
    QList<QLineF> shores;
    for (int bit = 0; bit < 6; ++bit) {
        if (landMask & (1 << bit)) shores << QLineF(Corner(kMaskSides[bit] + 5), Corner(kMaskSides[bit]));
    }
    const Channel channel(landMask);
    canvas.shade([&](QPointF at) {
        const double inside = Inside(at);
        // Neighbouring pictures must meet, so the differences between them fade out towards the edge.
        const double own = Smooth(0.05, 0.8, inside);
        double shore = 9;
        for (const QLineF& line : shores) shore = std::min(shore, ToSegment(at, line.p1(), line.p2()));
        const double bend =
            (Clouds(at.x() * 0.8, at.y() * 0.8, seed) * 0.75 + Noise(at.x() * 3, at.y() * 3, seed) * 0.08) *
            own;
        const double depth = std::min(shore - kStrip, channel.depthAt(at)) + bend;
        const double swell = Clouds(at.x() * 0.55, at.y() * 1.1, seed + 3) * own;
        QColor water = Mix(shallow, deep, Smooth(0.0, 1.75, depth));
        water = swell > 0 ? Mix(water, QColor("#ffffff"), swell * (frozen ? 0.5 : 0.10))
                          : Mix(water, QColor("#10202c"), -swell * 0.12);
        if (frozen) {
            const double crack = std::abs(Clouds(at.x() * 0.9, at.y() * 0.9, seed + 11));
            water = Mix(QColor("#8fa9b8"), water, Smooth(0.0, 0.035, crack + (1 - own)));
        }
        water = Mix(foam, water, Smooth(0.0, 0.13, std::abs(depth - 0.05)));
        // The water reaches over the hex's edge only so far that no gap shows between two pictures.
        const double cover = Smooth(-0.045, 0.045, depth) * Smooth(-0.10, -0.02, inside);
        return Clear(water, cover);
    });
    if (frozen) return;
    QPainter& p = canvas.painter();
    for (QPointF at : canvas.scatter(5, 1.2, 0.8)) {
        const bool open = std::all_of(shores.begin(), shores.end(), [&](const QLineF& line) {
            return ToSegment(at, line.p1(), line.p2()) > 1.7;
        });
        if (!open) continue;
        QPainterPath wave(at);
        wave.quadTo(at + QPointF(0.14, -0.12), at + QPointF(0.28, 0));
        wave.quadTo(at + QPointF(0.42, -0.12), at + QPointF(0.56, 0));
        p.setPen(QPen(QColor(255, 255, 255, 46), 0.05, Qt::SolidLine, Qt::RoundCap));
        p.setBrush(Qt::NoBrush);
        p.drawPath(wave);
    }
}

void DrawShore(Canvas& canvas, int waterSides) {
    const uint32_t seed = canvas.dice().next();
    QList<QLineF> banks;
    for (int side = 0; side < 6; ++side) {
        if (waterSides & (1 << side)) banks << QLineF(Corner(side + 5), Corner(side));
    }
    canvas.shade([&](QPointF at) {
        const double inside = Inside(at);
        double bank = 9;
        for (const QLineF& line : banks) bank = std::min(bank, ToSegment(at, line.p1(), line.p2()));
        // Where a side without water begins, the shore runs out to the corner.
        const double bend = Clouds(at.x() * 1.1, at.y() * 1.1, seed) * 0.3 * Smooth(0, 0.5, inside);
        const double depth = 0.45 - bank + bend;
        const QColor water = Mix(QColor("#e6ecdc"), QColor("#8fb3b2"), Smooth(0.0, 0.16, depth - 0.04));
        return Clear(water, Smooth(-0.045, 0.045, depth) * Smooth(-0.10, -0.02, inside));
    });
}

}  // namespace art
