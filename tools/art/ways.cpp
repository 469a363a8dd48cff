// Roads, railways, rivers and their bridges. Every way leaves the hex at the middle of a side, straight
// outwards, so that two neighbours always join.
#include "terrain.h"

#include <cmath>

namespace art {
namespace {

// How far a way reaches over the hex's edge, so that no gap shows. Its dark rim would show there, so that
// ends before the edge.
constexpr double kOver = 0.06;

// A side's middle divided by the apothem is one unit straight outwards, so the path starts and
// ends `over` beyond the edge. Both control points lie between their side's middle and the centre,
// which makes the curve cross each side at a right angle.
QPainterPath Between(int from, int to, double over = kOver) {
    const QPointF a = SideMiddle(from), b = SideMiddle(to);
    const QPointF outA = a / kApothem, outB = b / kApothem;
    const bool straight = (from + 3) % 6 == to;
    QPainterPath path(a + outA * over);
    path.lineTo(a);
    // Opposite sides, such as 1 and 4, have their control points in line with the centre, so that
    // way is straight. For others 0.62 puts the middle of the curve at 0.2675 * (a + b): about
    // 0.27 apothems from the centre for sides 0 and 2, and 0.46 for sides 0 and 1.
    const double pull = straight ? 0.5 : 0.62;
    path.cubicTo(a * (1 - pull), b * (1 - pull), b);
    path.lineTo(b + outB * over);
    return path;
}

// A river swings from bank to bank on its way; at the sides it runs straight.
QPainterPath Meander(Canvas& canvas, const QPainterPath& path) {
    QPainterPath bent(path.pointAtPercent(0));
    const double phase = canvas.chance(0, 1) > 0.5 ? 1 : -1, depth = canvas.chance(0.16, 0.30);
    for (int step = 1; step <= 40; ++step) {
        const double t = step / 40.0;
        const double angle = path.angleAtPercent(std::min(t, 0.999)) * M_PI / 180;
        // One sine wave over the whole way: no swing at the start, half way and at the end, and
        // opposite swings at t = 0.25 and 0.75. The two Smooth factors hold it back near both
        // ends.
        const double swing =
            std::sin(t * 2 * M_PI) * depth * phase * Smooth(0, 0.18, t) * Smooth(0, 0.18, 1 - t);
        // Qt counts angles counter-clockwise while y grows downwards, so the way runs along (cos,
        // -sin) and (sin, cos) is square to it.
        bent.lineTo(path.pointAtPercent(t) + QPointF(std::sin(angle), std::cos(angle)) * swing);
    }
    return bent;
}

void Stroke(QPainter& p, const QPainterPath& path, const QColor& colour, double width,
            Qt::PenCapStyle cap = Qt::FlatCap) {
    // drawPath also fills with the painter's brush, so one left by an earlier drawing would fill
    // the inside of a bend.
    p.setBrush(Qt::NoBrush);
    p.setPen(QPen(colour, width, Qt::SolidLine, cap, Qt::RoundJoin));
    p.drawPath(path);
}

void Sleepers(QPainter& p, const QPainterPath& path, const QColor& colour) {
    const double length = path.length();
    p.setPen(QPen(colour, 0.075, Qt::SolidLine, Qt::FlatCap));
    // A length of 1 gets sleepers at 0.14, 0.425, 0.71 and 0.995. Percentages do not grow evenly
    // with the length of a curve, so each place goes through percentAtLength to keep the spacing
    // even.
    for (double along = 0.14; along < length; along += 0.285) {
        const double t = path.percentAtLength(along), angle = path.angleAtPercent(t) * M_PI / 180;
        const QPointF across(std::sin(angle) * 0.17, std::cos(angle) * 0.17), at = path.pointAtPercent(t);
        p.drawLine(at - across, at + across);
    }
}

QList<QPainterPath> PathsOf(const QList<int>& sides, double over = kOver) {
    QList<QPainterPath> paths;
    if (sides.size() == 1) {
        QPainterPath path(SideMiddle(sides[0]) * (1 + over / kApothem));
        path.lineTo(QPointF(0, 0));
        return {path};
    }
    for (qsizetype i = 0; i < sides.size(); ++i) {
        for (qsizetype k = i + 1; k < sides.size(); ++k) {
            const int apart = std::abs(sides[i] - sides[k]);
            // Sides 0 and 5 touch where the count wraps round, hence the 5. Two sides alone are
            // joined even as neighbours, or nothing would be drawn.
            if (sides.size() > 2 && (apart == 1 || apart == 5))
                continue;  // the ways of two neighbouring sides meet in the third way
            paths << Between(sides[i], sides[k], over);
        }
    }
    return paths;
}

}  // namespace

void DrawWay(Canvas& canvas, Way way, const QList<int>& sides) {
    QPainter& p = canvas.painter();
    QList<QPainterPath> paths = PathsOf(sides);
    if (way == Way::River) {
        // Bent once before the strokes: Meander takes new chances on each call, and bank, water
        // and gleam must follow the same bends.
        for (QPainterPath& path : paths) path = Meander(canvas, path);
        const QColor bank = canvas.winter()   ? QColor("#8b979c")
                            : canvas.desert() ? QColor("#8d7a48")
                                              : QColor("#5f7150");
        const auto cap = sides.size() == 1 ? Qt::RoundCap : Qt::FlatCap;
        // Each layer covers all paths before the next begins, so that at a fork the bank of one
        // arm does not cut across the water of another. Water of 0.46 on a bank of 0.62 leaves
        // 0.08 on each side.
        for (const auto& path : paths) Stroke(p, path, Clear(bank, 0.75), 0.62, cap);
        for (const auto& path : paths)
            Stroke(p, path, canvas.winter() ? QColor("#7c9fb2") : QColor("#5b8597"), 0.46, cap);
        for (const auto& path : paths) Stroke(p, path, Clear(QColor("#a9c8cf"), 0.55), 0.12, cap);
    } else if (way == Way::Road) {
        const QColor edge = canvas.winter() ? QColor("#75716a") : QColor("#6b5636");
        const QColor bed = canvas.winter()   ? QColor("#cfc9bd")
                           : canvas.desert() ? QColor("#f1dfae")
                                             : QColor("#e8d8a6");
        for (const auto& path : PathsOf(sides, 0.015)) Stroke(p, path, edge, 0.42);
        for (const auto& path : paths) Stroke(p, path, bed, 0.28);
    } else {
        for (const auto& path : paths)
            Stroke(p, path, Clear(canvas.winter() ? QColor("#9c9a94") : QColor("#8b7a5e"), 0.65), 0.40);
        for (const auto& path : paths) Sleepers(p, path, QColor("#4a3a2a"));
        for (const auto& path : paths) Stroke(p, path, QColor("#26221e"), 0.10);
    }
}

void DrawMouth(Canvas& canvas, int side) {
    QPainter& p = canvas.painter();
    p.save();
    p.rotate(side * 60);
    const auto funnel = [](double narrow, double wide, double reach) {
        QPainterPath path(QPointF(-narrow, -kApothem - kOver));
        path.cubicTo(QPointF(-narrow, -2.2), QPointF(-narrow * 1.2, -2.0), QPointF(-wide, -kApothem + reach));
        path.lineTo(QPointF(wide, -kApothem + reach));
        path.cubicTo(QPointF(narrow * 1.2, -2.0), QPointF(narrow, -2.2), QPointF(narrow, -kApothem - kOver));
        return path;
    };
    const QColor bank = canvas.winter()   ? QColor("#8b979c")
                        : canvas.desert() ? QColor("#8d7a48")
                                          : QColor("#5f7150");
    // As deep as the water's funnel below, 1.05, so that the last colour falls on its wide end.
    QLinearGradient run(QPointF(0, -kApothem), QPointF(0, -kApothem + 1.05));
    run.setColorAt(0, canvas.winter() ? QColor("#7c9fb2") : QColor("#5b8597"));
    run.setColorAt(0.62, QColor("#8fb3b2"));
    run.setColorAt(1, Clear(QColor("#8fb3b2"), 0));
    p.setPen(Qt::NoPen);
    p.setBrush(Clear(bank, 0.6));
    // The half widths at the edge, 0.31 here and 0.23 for the water, are half of the 0.62 and 0.46
    // that DrawWay gives a river. Change them together, or the river has a step where it enters
    // the mouth.
    p.drawPath(funnel(0.31, 0.5, 0.5));
    p.setBrush(run);
    p.drawPath(funnel(0.23, 0.52, 1.05));
    p.restore();
}

void DrawBridge(Canvas& canvas, int fromSide, int toSide, bool railroad, bool destroyed) {
    QPainter& p = canvas.painter();
    const QPainterPath path = Between(fromSide, toSide);
    const double middle = path.length() / 2, half = 0.62;
    QPainterPath deck(path.pointAtPercent(path.percentAtLength(middle - half)));
    for (int step = 1; step <= 10; ++step) {
        deck.lineTo(path.pointAtPercent(path.percentAtLength(middle - half + step * half / 5)));
    }
    const QColor stone = canvas.winter() ? QColor("#b9b6ae") : QColor("#c3b79a");
    p.save();
    if (destroyed) {
        QPainterPath gap;
        gap.addEllipse(path.pointAtPercent(0.5), 0.34, 0.34);
        QPainterPath rest = HexPath(0.2);
        // The clip lasts until restore(), which has to come before the pieces are drawn, or those
        // lying in the gap would be cut away.
        p.setClipPath(rest.subtracted(gap));
    }
    Stroke(p, deck.translated(0.07, 0.10), QColor(20, 26, 30, 90), 0.62);
    Stroke(p, deck, QColor("#443c31"), 0.62);
    Stroke(p, deck, stone, 0.50);
    if (railroad) {
        Sleepers(p, deck, QColor("#4a3a2a"));
        Stroke(p, deck, QColor("#26221e"), 0.10);
    } else {
        Stroke(p, deck, canvas.winter() ? QColor("#d9d4c8") : QColor("#ecdeb2"), 0.26);
    }
    p.restore();
    if (!destroyed) return;
    p.setPen(Qt::NoPen);
    for (int piece = 0; piece < 7; ++piece) {
        const QPointF at =
            path.pointAtPercent(0.5) + QPointF(canvas.chance(-0.42, 0.42), canvas.chance(-0.38, 0.38));
        p.setBrush(piece % 2 ? QColor("#3a332b") : stone.darker(140));
        p.drawRect(QRectF(at, QSizeF(canvas.chance(0.07, 0.16), canvas.chance(0.06, 0.12))));
    }
}

}  // namespace art
