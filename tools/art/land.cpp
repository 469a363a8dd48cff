// Woods, heights, wetlands, sand: what covers the open ground. The ground itself shows through; the map
// paints it.
#include "terrain.h"

#include <cmath>

namespace art {
namespace {

// Three tones of one tree, laid on in this order. DrawWoods also takes the dark one for the shaded
// floor of a thick wood.
struct WoodLook {
    QColor dark, body, light;
};

// Winter is asked first and desert second, so jungle changes the tones only on a canvas that is
// neither.
WoodLook LookOf(const Canvas& canvas, bool jungle) {
    if (canvas.winter()) return {QColor("#4c5a55"), QColor("#71807a"), QColor("#eef2f3")};
    if (canvas.desert()) return {QColor("#5c5f33"), QColor("#878a4b"), QColor("#b1b06a")};
    if (jungle) return {QColor("#274326"), QColor("#3d6a38"), QColor("#6f9a4c")};
    return {QColor("#3a4d2c"), QColor("#5a7440"), QColor("#8aa05a")};
}

// Paints back to front: shadow, dark crown, body, highlight, each leaving part of the last one
// showing at the lower right. Offsets and radii are all multiples of size, so the same tree serves
// a wood (up to 0.30) and a hedge (down to 0.09).
void DrawTree(Canvas& canvas, QPointF foot, double size, const WoodLook& look) {
    QPainter& p = canvas.painter();
    p.setPen(Qt::NoPen);
    p.setBrush(QColor(30, 32, 20, 70));
    p.drawEllipse(foot + QPointF(0.42, 0.30) * size, size * 0.95, size * 0.62);
    // Body and highlight share this shift. With separate shifts the light could slide off the
    // crown that it belongs to.
    const double shift = canvas.chance(-0.12, 0.12);
    const QColor body = Mix(look.body, look.dark, canvas.chance(0, 0.45));
    p.setBrush(look.dark);
    p.drawEllipse(foot + QPointF(0.06, 0.08) * size, size, size * 0.94);
    p.setBrush(body);
    p.drawEllipse(foot + QPointF(-0.08 + shift, -0.10) * size, size * 0.84, size * 0.78);
    p.setBrush(Clear(look.light, canvas.winter() ? 0.92 : 0.75));
    p.drawEllipse(foot + QPointF(-0.26 + shift, -0.32) * size, size * (canvas.winter() ? 0.52 : 0.42),
                  size * (canvas.winter() ? 0.40 : 0.34));
}

void Palm(Canvas& canvas, QPointF foot, double size) {
    QPainter& p = canvas.painter();
    p.setPen(Qt::NoPen);
    p.setBrush(QColor(30, 32, 20, 70));
    p.drawEllipse(foot + QPointF(0.5, 0.4) * size, size, size * 0.6);
    // Seven leaves stand about 51 degrees apart and each strays by at most 0.2 radians, some 11
    // degrees, so neighbours never swap places. Even leaves are the lighter ones, which makes four
    // light and three dark.
    for (int leaf = 0; leaf < 7; ++leaf) {
        const double angle = leaf * 2 * M_PI / 7 + canvas.chance(-0.2, 0.2);
        const QPointF tip = foot + QPointF(std::cos(angle), std::sin(angle)) * size * 1.25;
        p.setPen(
            QPen(leaf % 2 ? QColor("#4c7a3c") : QColor("#6f9a4c"), size * 0.34, Qt::SolidLine, Qt::RoundCap));
        p.drawLine(foot, tip);
    }
}

// Lights a height field from the north-west: bright and dark veils over the ground beneath.
template <typename Height>
void ShadeRelief(Canvas& canvas, Height height, double strength, QColor light, QColor shadow,
                 const std::function<QColor(QPointF, double)>& rock) {
    // Half the step between the two samples that give the slope, in canvas units. The rock
    // callback returns the colour of the ground itself; alpha 0 there means that only the veil is
    // painted.
    constexpr double e = 0.05;
    canvas.shade([&](QPointF at) {
        const double h = height(at);
        // Level ground stays wholly transparent, and the two further height samples are spared.
        if (h <= 0.004) return QColor(0, 0, 0, 0);
        // Compares the height to the south-east with that to the north-west. A positive result
        // means that the ground climbs away from the light and so faces it. If it climbs 0.1
        // between the samples at strength 0.62, the slope is 0.1 / 0.1 * 0.62 = 0.62.
        const double slope = (height(at + QPointF(e, e)) - height(at - QPointF(e, e))) / (2 * e) * strength;
        // Weakens the shading near the foot, so that the relief has no hard outline where it meets
        // level ground.
        const double fade = Smooth(0.0, 0.10, h);
        const QColor veil = slope > 0 ? Clear(light, std::min(slope, 1.0) * 0.62 * fade)
                                      : Clear(shadow, std::min(-slope, 1.0) * 0.66 * fade);
        const QColor ground = rock(at, h);
        if (ground.alpha() == 0) return veil;
        // The canvas takes one colour for each point, so the veil is mixed into the rock here
        // instead of being painted over it. The stronger of the two alphas wins: with rock at 0.55
        // and veil at 0.38 the result keeps 0.55, and a strong shadow still shows on thin rock.
        const double over = veil.alphaF();
        QColor lit = Mix(ground, Clear(slope > 0 ? light : shadow, 1), over);
        lit.setAlphaF(float(std::max<double>(ground.alphaF() * fade, over)));
        return lit;
    });
}

// One rounded hill: centre, reach along its own two axes, turn in radians, and height at the
// centre.
struct Hump {
    QPointF at;
    double wide, tall, turn, high;
};

// The second axis is drawn from the same range but cut to 0.62. For the range 1.25 to 1.9 of
// DrawHills it is at most 1.18, so those humps are always longer than they are broad.
QList<Hump> Humps(Canvas& canvas, int count, double apart, double inset, double from, double to) {
    QList<Hump> humps;
    for (QPointF at : canvas.scatter(count, apart, inset)) {
        // Braces fix the order of the random draws from left to right; a plain call with
        // parentheses would not.
        humps << Hump{at, canvas.chance(from, to), canvas.chance(from, to) * 0.62, canvas.chance(-0.5, 0.9),
                      canvas.chance(0.7, 1.0)};
    }
    return humps;
}

// Adds up a bell curve for each hump, so that neighbours melt into a ridge and the sum may pass 1.
// An empty list gives 0.
double Rise(const QList<Hump>& humps, QPointF at) {
    double sum = 0;
    for (const Hump& hump : humps) {
        const QPointF way = at - hump.at;
        // Turns the offset into the hump's own axes and counts it in reaches. One reach out, the
        // bell has fallen to exp(-1.6), about a fifth of its height.
        const double u = (way.x() * std::cos(hump.turn) + way.y() * std::sin(hump.turn)) / hump.wide;
        const double v = (-way.x() * std::sin(hump.turn) + way.y() * std::cos(hump.turn)) / hump.tall;
        sum += hump.high * std::exp(-(u * u + v * v) * 1.6);
    }
    return sum;
}

// A factor for heights. It is down to nothing where Inside gives -kBleed, so relief has run out
// there and ShadeRelief paints nothing.
double Rim(QPointF at) {
    return Smooth(-kBleed, 0.5, Inside(at));
}

}  // namespace

void DrawWoods(Canvas& canvas, int trees, double apart, bool jungle) {
    const WoodLook look = LookOf(canvas, jungle);
    // More than 60 trees make a closed wood: it gets a shaded floor, its trees stand out to the
    // edge and they are slightly smaller. Exactly 60 still counts as scattered trees.
    const bool thick = trees > 60;
    if (thick) {
        const uint32_t seed = canvas.dice().next();
        canvas.shade([&](QPointF at) {
            // Noise pushes the border of the floor in and out, so that the shade does not trace
            // the straight sides of the hex.
            const double edge = Inside(at) + Noise(at.x() * 1.6, at.y() * 1.6, seed) * 0.3;
            return Clear(look.dark, 0.55 * Smooth(-0.25, 0.35, edge));
        });
    }
    for (QPointF at : canvas.scatter(trees, apart, thick ? -0.02 : 0.3)) {
        // The upper end of range is left out, as its use for list indices shows, so one jungle
        // tree in five is a palm on average. Other woods do not roll at all.
        if (jungle && canvas.dice().range(0, 5) == 0) {
            Palm(canvas, at, canvas.chance(0.20, 0.27));
        } else {
            DrawTree(canvas, at, thick ? canvas.chance(0.17, 0.27) : canvas.chance(0.19, 0.30), look);
        }
    }
}

void DrawHills(Canvas& canvas) {
    const auto humps = Humps(canvas, 4, 1.9, 0.75, 1.25, 1.9);
    const uint32_t seed = canvas.dice().next();
    // Humps give the large form and Clouds a gentle unevenness. Rim multiplies both, so neither
    // can reach past the edge.
    const auto height = [&](QPointF at) {
        return (Rise(humps, at) + Clouds(at.x() * 0.7, at.y() * 0.7, seed) * 0.25) * Rim(at) * 1.2;
    };
    const QColor soil = canvas.winter()   ? QColor("#d3d6d3")
                        : canvas.desert() ? QColor("#cfa970")
                                          : QColor("#b7a873");
    // The soil has no alpha up to height 0.1, where only the veil shows, and never more than 0.55,
    // so the map's own ground colour still comes through on the tops.
    ShadeRelief(canvas, height, 0.62, canvas.winter() ? QColor("#ffffff") : QColor("#fff6d8"),
                QColor("#4a3f28"),
                [&](QPointF, double h) { return Clear(soil, 0.55 * Smooth(0.1, 0.9, h)); });
}

// Peaks with spurs: cones whose foot runs in and out, the higher one hiding the lower.
void DrawMountains(Canvas& canvas) {
    struct Peak {
        QPointF at;
        double wide, high;
        uint32_t seed;
    };
    QList<Peak> peaks;
    for (QPointF at : canvas.scatter(5, 1.75, 0.45)) {
        // Peaks near the edge shrink to as little as 0.72 of their width, which leaves less of
        // them to be cut off by Rim.
        const double wide = canvas.chance(1.7, 2.5) * (0.72 + 0.28 * Smooth(0, 1.2, Inside(at)));
        // Height follows width, so small peaks are also low and the slopes stay alike: a width of
        // 2.0 with a draw of 1.0 gives 2.0 * 0.62 = 1.24.
        peaks << Peak{at, wide, canvas.chance(0.85, 1.1) * wide * 0.62, canvas.dice().next()};
    }
    const uint32_t seed = canvas.dice().next();
    const auto height = [&](QPointF at) {
        double top = 0;
        for (const Peak& peak : peaks) {
            const QPointF way = at - peak.at;
            const double far = std::hypot(way.x(), way.y() * 1.15), angle = std::atan2(way.y(), way.x());
            // The noise is read along a circle, by cosine and sine, because the angle itself jumps
            // from pi to -pi and would leave a seam west of each peak. Adding far makes the spurs
            // wander on their way down.
            const double spur =
                Noise(std::cos(angle) * 2.3 + 9, std::sin(angle) * 2.3 + far * 0.5, peak.seed) * 0.34 +
                Noise(std::cos(angle) * 3.7, std::sin(angle) * 3.7 + far, peak.seed + 1) * 0.14;
            // A cone that reaches zero at the foot, which spur moves in or out. With height 1.24,
            // width 2 and no spur, a point 1 away stands at 0.62; a spur of 0.25 lifts it to 0.74.
            // Taking the maximum, not the sum, keeps a sharp valley between peaks.
            top = std::max(top, peak.high * (1 - far / (peak.wide * (1 + spur))));
        }
        // Roughness grows with the height of the cone, so the level ground around the peaks does
        // not turn bumpy.
        return std::max(0.0, top + Clouds(at.x() * 2.2, at.y() * 2.2, seed) * 0.05 * Smooth(0, 0.3, top)) *
               Rim(at);
    };
    const QColor low = canvas.winter()   ? QColor("#b9bcbc")
                       : canvas.desert() ? QColor("#c0965f")
                                         : QColor("#a8996f");
    const QColor high = canvas.winter()   ? QColor("#eef2f5")
                        : canvas.desert() ? QColor("#d8b78a")
                                          : QColor("#a79a82");
    // Compared with the height. Peaks reach about 1.7 at most, so 9 means no snow in the desert,
    // while 1.02 whitens only the taller summits.
    const double snowline = canvas.winter() ? 0.35 : canvas.desert() ? 9 : 1.02;
    ShadeRelief(canvas, height, 0.78, canvas.winter() ? QColor("#ffffff") : QColor("#f3ead2"),
                QColor("#2d2721"), [&](QPointF at, double h) {
                    // The noise frays the snowline, which would otherwise follow a contour
                    // exactly.
                    const double snow =
                        Smooth(snowline, snowline + 0.12, h + Noise(at.x() * 5, at.y() * 5, seed) * 0.10);
                    return Clear(Mix(Mix(low, high, Smooth(0.3, 1.0, h)), QColor("#fbfcfd"), snow),
                                 Smooth(0.02, 0.22, h) * 0.96);
                });
}

void DrawMarsh(Canvas& canvas) {
    const uint32_t seed = canvas.dice().next();
    const QColor water = canvas.winter() ? QColor("#c3d3da") : QColor("#7f9c92");
    canvas.shade([&](QPointF at) {
        // Reading y almost twice as densely as x makes the pools wider than they are tall.
        const double wet = Clouds(at.x() * 0.9, at.y() * 1.7, seed) + 0.02;
        return Clear(water, 0.78 * Smooth(0.02, 0.16, wet) * Smooth(-0.1, 0.7, Inside(at)));
    });
    QPainter& p = canvas.painter();
    for (QPointF at : canvas.scatter(34, 0.6, 0.25)) {
        p.setPen(QPen(canvas.winter() ? QColor("#8a8468") : QColor("#5d6b3c"), 0.055, Qt::SolidLine,
                      Qt::RoundCap));
        // Five blades fan out from a narrow foot: the outermost starts 0.10 from the middle and
        // ends 0.22 from it.
        for (int blade = -2; blade <= 2; ++blade) {
            p.drawLine(at + QPointF(blade * 0.05, 0), at + QPointF(blade * 0.11, -canvas.chance(0.20, 0.34)));
        }
        p.setPen(QPen(Clear(QColor("#39452a"), 0.5), 0.05));
        p.drawLine(at + QPointF(-0.2, 0.03), at + QPointF(0.22, 0.03));
    }
}

void DrawBocage(Canvas& canvas) {
    QPainter& p = canvas.painter();
    const WoodLook look = LookOf(canvas, false);
    const QList<QColor> crops = canvas.winter()
                                    ? QList<QColor>{"#e9ecec", "#dfe3e2", "#f2f4f4"}
                                    : QList<QColor>{"#c9c07a", "#a9b56c", "#bcae72", "#98a95f", "#d2c98e"};
    p.save();
    // The clip is set before the rotation, so the hex stays upright while the fields inside it
    // turn. Both last until restore.
    p.setClipPath(HexPath(0.05));
    p.rotate(canvas.chance(-18, 18));
    QList<QLineF> hedges;
    // Rows and fields start and end well outside the hex, so that no corner is bare after the
    // turn. Each loop advances by the size just drawn.
    for (double y = -3.6; y < 3.6;) {
        const double tall = canvas.chance(0.9, 1.35);
        for (double x = -3.8 + canvas.chance(0, 0.8); x < 3.8;) {
            const double wide = canvas.chance(1.1, 2.0);
            p.fillRect(QRectF(x, y, wide, tall),
                       Clear(crops[canvas.dice().range(0, int(crops.size()))], 0.75));
            // Only the left side is noted, since the next field's left side is this one's right.
            // Rows do the same with their upper side.
            hedges << QLineF(x, y, x, y + tall);
            x += wide;
        }
        hedges << QLineF(-3.8, y, 3.8, y);
        y += tall;
    }
    // Hedges wait until all fields are filled; otherwise the next field would cover half of their
    // trees.
    for (const QLineF& hedge : hedges) {
        for (double along = 0; along < hedge.length(); along += 0.24) {
            const QPointF at = hedge.pointAt(along / hedge.length()) +
                               QPointF(canvas.chance(-0.04, 0.04), canvas.chance(-0.04, 0.04));
            // Eight out of nine places get a tree, and the rest are gaps in the hedge.
            if (canvas.dice().range(0, 9)) DrawTree(canvas, at, canvas.chance(0.09, 0.15), look);
        }
    }
    p.restore();
}

void DrawDunes(Canvas& canvas) {
    const uint32_t seed = canvas.dice().next();
    const double turn = canvas.chance(-0.15, 0.15);
    const auto height = [&](QPointF at) {
        const double warp = Clouds(at.x() * 0.45, at.y() * 0.45, seed) * 2.4;
        // fmod keeps the sign of its input, so the second round brings negative values into 0 to
        // 1: -0.3 becomes 0.7.
        const double wave =
            std::fmod(std::fmod((at.y() + at.x() * (0.35 + turn)) * 0.95 + warp, 1.0) + 1.0, 1.0);
        // A lopsided wave: a long climb over 72 parts in 100, then a steep fall over the other 28.
        // Both halves meet at 0.55, so the crest has no step.
        return (wave < 0.72 ? wave / 0.72 : (1 - wave) / 0.28) * 0.55 * Rim(at);
    };
    ShadeRelief(canvas, height, 0.9, QColor("#fff0c8"), QColor("#8a6232"),
                [](QPointF, double) { return QColor(0, 0, 0, 0); });
}

void DrawRocks(Canvas& canvas) {
    QPainter& p = canvas.painter();
    const QColor stone = canvas.winter()   ? QColor("#a8a9a6")
                         : canvas.desert() ? QColor("#c2a172")
                                           : QColor("#9a9078");
    for (QPointF at : canvas.scatter(44, 0.8, 0.16)) {
        const double size = 0.09 + 0.46 * std::pow(canvas.chance(0, 1), 3);  // few boulders, much rubble
        QPolygonF rock, lit;
        for (int k = 0; k < 7; ++k) {
            const double angle = k * 2 * M_PI / 7, reach = size * canvas.chance(0.75, 1.1);
            rock << at + QPointF(std::cos(angle) * reach, std::sin(angle) * reach * 0.75);
        }
        // The lit face is the same outline, shrunk and moved to the upper left, which leaves a
        // dark rim on the side away from the light.
        for (QPointF corner : rock) lit << at + (corner - at) * 0.66 + QPointF(-0.13, -0.16) * size;
        p.setPen(Qt::NoPen);
        p.setBrush(QColor(50, 34, 18, 80));
        p.drawPolygon(rock.translated(size * 0.3, size * 0.26));
        p.setBrush(stone.darker(135));
        p.drawPolygon(rock);
        p.setBrush(stone.lighter(118));
        p.drawPolygon(lit);
    }
}

// Open ground: a faint texture and, where people live, the faint chequer of their fields.
void DrawPlain(Canvas& canvas) {
    const uint32_t seed = canvas.dice().next();
    QPainter& p = canvas.painter();
    // Two plains in three get fields. The desert never does, and does not roll for it.
    if (!canvas.desert() && canvas.dice().range(0, 3) != 0) {
        const QList<QColor> crops =
            canvas.winter() ? QList<QColor>{"#ffffff", "#c9cfd0", "#dfe3e3"}
                            : QList<QColor>{"#d9cb83", "#a7b066", "#c3b477", "#8f9c58", "#e2d7a0"};
        p.save();
        p.rotate(canvas.chance(-35, 35));
        p.setPen(Qt::NoPen);
        for (QPointF at : canvas.scatter(canvas.dice().range(4, 9), 0.85, 0.75)) {
            const double wide = canvas.chance(0.55, 1.05), tall = canvas.chance(0.4, 0.75);
            p.setBrush(Clear(crops[canvas.dice().range(0, int(crops.size()))], canvas.chance(0.28, 0.5)));
            p.drawRect(QRectF(at.x() - wide / 2, at.y() - tall / 2, wide, tall));
        }
        // Ends the rotation before the texture is laid, so that only the patches are turned.
        p.restore();
    }
    canvas.shade([&](QPointF at) {
        // The tone fades out towards the edge, so that neighbouring hexes meet without a visible
        // step. Above zero it lightens, below it darkens: 0.5 gives white at alpha 0.10.
        const double tone = Clouds(at.x() * 0.7, at.y() * 0.7, seed) * Smooth(0, 0.9, Inside(at));
        return tone > 0 ? Clear(QColor("#ffffff"), tone * 0.20) : Clear(QColor("#4a4a20"), -tone * 0.16);
    });
}

}  // namespace art
