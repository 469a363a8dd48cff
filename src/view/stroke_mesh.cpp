#include "view/stroke_mesh.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kChord = 5;         // pixels between the corners of a curve
constexpr int kMostChords = 24;      // between two points
constexpr double kClosest = 1.5;     // pixels: nearer points add nothing to see
constexpr double kStep = 1;          // on the map: points as near as this may be steps
constexpr double kSharpTurn = 0.55;  // cosine from which on a bend is drawn as a corner

double LengthOf(QPointF way) {
    return std::hypot(way.x(), way.y());
}
double Dot(QPointF a, QPointF b) {
    return a.x() * b.x() + a.y() * b.y();
}

// Between the middle two of four points, on a curve that goes through all of them. Its speed follows the root
// of their distances, so that it makes no loops where the pen slowed down.
QPointF OnCurve(const QPointF (&p)[4], double share) {
    double t[4] = {0};
    for (int i = 1; i < 4; ++i) t[i] = t[i - 1] + std::max(1e-6, std::sqrt(LengthOf(p[i] - p[i - 1])));
    const double at = std::lerp(t[1], t[2], share);
    const auto mix = [at](QPointF a, QPointF b, double from, double to) {
        return a * ((to - at) / (to - from)) + b * ((at - from) / (to - from));
    };
    const QPointF a = mix(p[0], p[1], t[0], t[1]), b = mix(p[1], p[2], t[1], t[2]),
                  c = mix(p[2], p[3], t[2], t[3]);
    return mix(mix(a, b, t[0], t[2]), mix(b, c, t[1], t[3]), t[1], t[2]);
}

// A line that was drawn from afar follows the screen's pixels of that time in small steps, which show from
// nearby.
std::vector<QPointF> WithoutSteps(std::vector<QPointF> points) {
    for (int pass = 0; pass < 2; ++pass) {
        QPointF before = points.front();
        for (size_t i = 1; i + 1 < points.size(); ++i) {
            const QPointF here = points[i], after = points[i + 1];
            const bool isDense = LengthOf(here - before) < kStep && LengthOf(after - here) < kStep;
            if (isDense) points[i] = (before + here * 2 + after) / 4;
            before = here;
        }
    }
    return points;
}

std::vector<QPointF> Smooth(const std::vector<QPointF>& points, double pixels) {
    std::vector<QPointF> way{points.front()};
    const auto last = points.size() - 1;
    for (size_t i = 0; i < last; ++i) {
        // Beyond its ends the line goes on in the same direction.
        const QPointF before = i > 0 ? points[i - 1] : points[i] * 2 - points[i + 1];
        const QPointF after = i + 1 < last ? points[i + 2] : points[i + 1] * 2 - points[i];
        const QPointF four[] = {before, points[i], points[i + 1], after};
        const double length = LengthOf(points[i + 1] - points[i]) * pixels;
        const int chords = int(std::clamp(std::ceil(length / kChord), 1.0, double(kMostChords)));
        for (int chord = 1; chord <= chords; ++chord) {
            const QPointF next = chord == chords ? points[i + 1] : OnCurve(four, double(chord) / chords);
            const bool isEnd = i + 1 == last && chord == chords;
            if (isEnd || LengthOf(next - way.back()) * pixels >= kClosest) way.push_back(next);
        }
    }
    return way;
}

class Pen {
  public:
    Pen(MapMesh& mesh, const StrokeLook& look) : mesh_(mesh), look_(look) {
        const double wide = std::max(look.width, (1.5 + 1.5 * look.width) / look.pixels);
        core_ = (wide - 1 / look.pixels) / 2;
        edge_ = (wide + 1 / look.pixels) / 2;
    }

    // A part of the line without sharp corners.
    void Run(const QPointF* first, const QPointF* last) {
        const QPointF start = Direction(first[0], first[1]), end = Direction(last[-1], last[0]);
        RoundEnd(*first, -start);
        uint32_t before = 0;
        for (const QPointF* at = first; at <= last; ++at) {
            const QPointF from = at == first ? start : Direction(at[-1], at[0]);
            const QPointF to = at == last ? end : Direction(at[0], at[1]);
            // Longer in a bend, so that the line's width stays the same.
            const QPointF middle = (from + to) / (1 + Dot(from, to));
            const QPointF side(-middle.y(), middle.x());
            const uint32_t now = Corner(*at + side * edge_, false);
            Corner(*at + side * core_, true);
            Corner(*at - side * core_, true);
            Corner(*at - side * edge_, false);
            for (uint32_t i = 0; at != first && i < 3; ++i) {
                mesh_.triangle(before + i, before + i + 1, now + i);
                mesh_.triangle(before + i + 1, now + i + 1, now + i);
            }
            before = now;
        }
        RoundEnd(*last, end);
    }

  private:
    static QPointF Direction(QPointF from, QPointF to) {
        const double length = LengthOf(to - from);
        return length > 0 ? (to - from) / length : QPointF(1, 0);
    }
    uint32_t Corner(QPointF at, bool isCore) {
        return mesh_.vertex(at, look_.white, isCore ? look_.colour : 0);
    }

    void RoundEnd(QPointF centre, QPointF outwards) {
        const int parts = std::clamp(int(edge_ * look_.pixels), 3, 12);
        const QPointF side(-outwards.y(), outwards.x());
        const uint32_t middle = Corner(centre, true);
        for (int i = 0; i <= parts; ++i) {
            const double angle = M_PI * i / parts;
            const QPointF ray = side * std::cos(angle) + outwards * std::sin(angle);
            const uint32_t now = Corner(centre + ray * core_, true);
            Corner(centre + ray * edge_, false);
            if (i == 0) continue;
            mesh_.triangle(middle, now - 2, now);
            mesh_.triangle(now - 2, now - 1, now);
            mesh_.triangle(now - 1, now + 1, now);
        }
    }

    MapMesh& mesh_;
    const StrokeLook& look_;
    double core_, edge_;  // from the middle to where the colour is full, and to where it ends
};

}  // namespace

void AddStroke(MapMesh& mesh, const std::vector<QPointF>& points, const StrokeLook& look) {
    if (points.size() < 2) return;
    const std::vector<QPointF> way = Smooth(WithoutSteps(points), look.pixels);
    Pen pen(mesh, look);
    size_t first = 0;
    for (size_t i = 1; i < way.size(); ++i) {
        const bool isEnd = i + 1 == way.size();
        const QPointF in = way[i] - way[i - 1], out = isEnd ? in : way[i + 1] - way[i];
        if (!isEnd && Dot(in, out) >= kSharpTurn * LengthOf(in) * LengthOf(out)) continue;
        pen.Run(&way[first], &way[i]);
        first = i;
    }
}
