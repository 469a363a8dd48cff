// Towns and works, seen from above: roofs in the evening sun, streets towards every side.
#include "terrain.h"

#include <cmath>

namespace art {
namespace {

// The colours are picked from by a random index, so the list must not be empty.
struct Roofs {
    QList<QColor> colours;
    QColor wall;
};

// Winter is asked first, then desert; any other season gets the tiled roofs.
Roofs RoofsOf(const Canvas& canvas) {
    if (canvas.winter()) return {{"#e9ecee", "#dfe4e7", "#f4f6f7", "#c9b8ae"}, QColor("#7d766d")};
    if (canvas.desert()) return {{"#e6d3ab", "#dcc394", "#efe0bf", "#d2b384"}, QColor("#a98a5c")};
    return {{"#a9553d", "#b5664a", "#97493a", "#8d7a6a", "#bd7c58"}, QColor("#d9ccb0")};
}

// Paints one building centred on a point: its shadow, then its body, then either a lit half of the
// roof or the ruin. The turn is in degrees. The painter is saved and restored, so callers keep
// their pen, brush and position. No dice are used here; callers roll the size, turn and ruin
// themselves.
void Block(Canvas& canvas, QPointF at, double wide, double tall, double turn, const QColor& roof,
           bool ruined) {
    QPainter& p = canvas.painter();
    p.save();
    p.translate(at);
    p.setPen(Qt::NoPen);
    p.setBrush(QColor(24, 20, 12, 110));
    p.rotate(turn);
    const double cast = 0.11;
    // The painter is already turned, so the shadow's offset is turned back by the same angle and
    // falls to the lower right on the map for every building. With a turn of 90 the offset becomes
    // (0.11, -0.11), which the painter turns into (0.11, 0.11).
    const double back = -turn * M_PI / 180;
    const QPointF shadow(cast * std::cos(back) - cast * std::sin(back),
                         cast * std::sin(back) + cast * std::cos(back));
    const QRectF body(-wide / 2, -tall / 2, wide, tall);
    p.drawRect(body.translated(shadow));
    if (ruined) {
        p.setBrush(QColor("#5b534a"));
        p.drawRect(body);
        p.setBrush(QColor("#2a2622"));
        // Insets of 0.05 on each side leave the outer walls standing, so a ruin has to be more
        // than 0.1 wide and tall to show a dark inside.
        p.drawRect(body.adjusted(0.05, 0.05, -0.05, -0.05));
        p.setBrush(QColor("#80766a"));
        // A remnant in one corner, 40% of the width and 35% of the height. The roof's colour plays
        // no part in a ruin.
        p.drawRect(QRectF(body.left(), body.top(), wide * 0.4, tall * 0.35));
    } else {
        p.setBrush(roof.darker(122));
        p.drawRect(body);
        p.setBrush(roof.lighter(112));
        // The ridge runs along the longer side, and the half above it, or left of it, is lit. The
        // halves turn with the building, unlike the shadow.
        p.drawRect(wide > tall ? QRectF(-wide / 2, -tall / 2, wide, tall / 2)
                               : QRectF(-wide / 2, -tall / 2, wide / 2, tall));
    }
    p.restore();
}

// Nine puffs drift to the right and up from the source, each larger, paler and fainter than the
// one before. At size 1.25 the last is centred about 1.25 to the right and 0.94 up, with a half
// width of about 0.43, and keeps 15% of the strength. The painter is left without a pen and with
// the last puff's brush, so callers set their brush again.
void Smoke(Canvas& canvas, QPointF from, double size, double strength) {
    QPainter& p = canvas.painter();
    p.setPen(Qt::NoPen);
    for (int puff = 0; puff < 9; ++puff) {
        const double t = puff / 8.0;
        p.setBrush(Clear(Mix(QColor("#2b2826"), QColor("#77726c"), t), strength * (1 - t * 0.85)));
        const QPointF at =
            from +
            QPointF(t * 1.0 + canvas.chance(-0.05, 0.05), -t * 0.75 + canvas.chance(-0.05, 0.05)) * size;
        p.drawEllipse(at, (0.10 + 0.24 * t) * size, (0.09 + 0.20 * t) * size);
    }
}

// Three lines through the centre join opposite sides and so serve all six. A reach of 1 would end
// at the middle of a side; the towns stay below that.
void Streets(Canvas& canvas, double reach, double width) {
    QPainter& p = canvas.painter();
    const QColor street = canvas.winter()   ? QColor("#b9b4aa")
                          : canvas.desert() ? QColor("#f0dcab")
                                            : QColor("#d8c79b");
    for (int side = 0; side < 3; ++side) {
        p.setPen(QPen(street, width, Qt::SolidLine, Qt::RoundCap));
        p.drawLine(SideMiddle(side) * reach, SideMiddle(side + 3) * reach);
    }
}

// Houses in rings around the square, turned towards it, none on a street.
void Houses(Canvas& canvas, double radius, double density, double size, bool ruined) {
    // Lots are chosen first and built on afterwards. Given the same dice at the start, an intact
    // and a destroyed town therefore have the same lots, though later rolls for size and colour
    // may differ.
    const Roofs roofs = RoofsOf(canvas);
    QList<QPointF> lots;
    // The lots lie on a grid that is shaken a little. The steps are wider than the largest house:
    // at size 0.35 columns are 0.448 apart and a house at most 0.3675 wide, rows 0.392 apart and a
    // house at most 0.287 tall.
    for (double y = -radius; y <= radius; y += size * 1.12) {
        for (double x = -radius; x <= radius; x += size * 1.28) {
            const QPointF at(x + canvas.chance(-0.05, 0.05), y + canvas.chance(-0.04, 0.04));
            // Stretching y by 1.1 makes the town slightly flatter than a circle; 1 is its rim.
            const double far = std::hypot(at.x(), at.y() * 1.1) / radius;
            // The chance of a house falls from 1.25 times the density in the centre to half of it
            // at the rim. A density of 0.92 gives 1.15, hence a certain house, in the middle and
            // 0.46 at the rim. At 1.6 lots are certain until far passes about 0.83.
            if (far > 1 || canvas.chance(0, 1) > density * (1.25 - far * 0.75) || Inside(at) < 0.25) continue;
            // Keeps the square in the middle open, whatever the streets do.
            bool onStreet = std::hypot(at.x(), at.y()) < size * 0.85;
            for (int side = 0; side < 3; ++side) {
                // Dividing by the apothem gives a direction of length 1, so the cross product
                // below is the lot's distance from the street's line. At size 0.36 houses stay
                // about 0.19 away. The line has no end here, so the lane stays open past the end
                // of the painted street.
                const QPointF along = SideMiddle(side) / kApothem;
                onStreet |= std::abs(at.x() * along.y() - at.y() * along.x()) < size * 0.52;
            }
            if (!onStreet) lots << at;
        }
    }
    for (QPointF at : lots) {
        const double wide = size * canvas.chance(0.72, 1.05), tall = size * canvas.chance(0.55, 0.82);
        const QColor roof = roofs.colours[canvas.dice().range(0, int(roofs.colours.size()))];
        // One house in four is turned by a quarter, and about seven in ten are ruined in a
        // destroyed town. The ruin is rolled only there, because an intact town stops at the first
        // condition.
        Block(canvas, at, wide, tall, canvas.chance(-7, 7) + (canvas.dice().range(0, 4) == 0 ? 90 : 0), roof,
              ruined && canvas.dice().range(0, 10) < 7);
    }
}

// The tower is centred on the left end of the nave, so half of it stands out. The church is
// painted after the houses to cover those beneath it, and it stays whole even in a destroyed town.
void Church(Canvas& canvas, QPointF at, double size) {
    const QColor roof = canvas.winter() ? QColor("#dfe5e8") : QColor("#5f6a72");
    Block(canvas, at, size * 1.5, size * 0.62, 0, roof, false);
    Block(canvas, at + QPointF(-size * 0.75, 0), size * 0.62, size * 0.62, 0, roof.darker(115), false);
}

void FactoryWorks(Canvas& canvas, bool destroyed) {
    QPainter& p = canvas.painter();
    p.setPen(Qt::NoPen);
    p.setBrush(canvas.winter() ? QColor("#b5b2ac") : QColor("#a89c82"));
    p.drawRoundedRect(QRectF(-2.0, -1.45, 4.0, 2.9), 0.2, 0.2);
    const QColor roof = canvas.winter() ? QColor("#d5d9dc") : QColor("#7b6f64");
    // Three halls of five bays each. The bays are as wide as their step, 0.42, so they join into
    // one roof whose alternating shades look like saw teeth.
    for (int hall = 0; hall < 3; ++hall) {
        const double y = -0.95 + hall * 0.82;
        for (int saw = 0; saw < 5; ++saw) {
            // Ruins follow a chequered pattern without dice: 7 of the 15 bays, those where bay and
            // hall add up to an odd number.
            Block(canvas, QPointF(-1.45 + saw * 0.42, y), 0.42, 0.62, 0, saw % 2 ? roof : roof.lighter(108),
                  destroyed && (saw + hall) % 2);
        }
    }
    Block(canvas, QPointF(1.15, 0.62), 0.95, 0.8, 0, canvas.winter() ? QColor("#e2e5e7") : QColor("#9b5a45"),
          destroyed);
    for (QPointF chimney : {QPointF(0.85, -0.85), QPointF(1.35, -0.6)}) {
        p.setBrush(QColor(24, 20, 12, 110));
        p.drawEllipse(chimney + QPointF(0.1, 0.12), 0.16, 0.16);
        p.setBrush(QColor("#7c4334"));
        p.drawEllipse(chimney, 0.16, 0.16);
        p.setBrush(QColor("#241c18"));
        p.drawEllipse(chimney, 0.09, 0.09);
        // Only a working factory smokes from its chimneys; DrawPlace adds the fires of a destroyed
        // one.
        if (!destroyed) Smoke(canvas, chimney, 0.95, 0.5);
    }
}

void Tanks(Canvas& canvas, bool destroyed) {
    QPainter& p = canvas.painter();
    p.setPen(Qt::NoPen);
    p.setBrush(canvas.winter() ? QColor("#b5b2ac") : QColor("#b3a583"));
    p.drawRoundedRect(QRectF(-1.95, -1.4, 3.9, 2.8), 0.2, 0.2);
    for (int row = 0; row < 2; ++row) {
        for (int column = 0; column < 3; ++column) {
            const QPointF at(-1.35 + column * 0.98, -0.72 + row * 1.12);
            p.setBrush(QColor(24, 20, 12, 110));
            p.drawEllipse(at + QPointF(0.13, 0.15), 0.42, 0.42);
            // Tanks burn where row and column add up to an even number: both outer ones in the
            // first row and the middle one in the second.
            const bool burnt = destroyed && (row + column) % 2 == 0;
            p.setBrush(burnt ? QColor("#3a332c") : QColor("#8f918c"));
            p.drawEllipse(at, 0.42, 0.42);
            p.setBrush(burnt ? QColor("#1f1b18") : QColor("#d9dad4"));
            p.drawEllipse(at + QPointF(-0.04, -0.05), 0.33, 0.33);
            // The refinery's smoke rises from the burnt tanks themselves, so DrawPlace gives it no
            // fires of its own. Tanks painted later cover smoke that drifts over them.
            if (burnt) Smoke(canvas, at, 1.3, 0.75);
        }
    }
    p.setPen(QPen(QColor("#55504a"), 0.07));
    for (double x : {1.35, 1.62}) p.drawLine(QPointF(x, -1.1), QPointF(x, 1.05));
    // Stands over both pipes and hides their middle, so it has to come after them.
    Block(canvas, QPointF(1.5, 0.1), 0.5, 0.9, 0, QColor("#7f6a58"), destroyed);
}

void Airfield(Canvas& canvas, bool destroyed) {
    QPainter& p = canvas.painter();
    const QColor strip = canvas.winter()   ? QColor("#a9a9a5")
                         : canvas.desert() ? QColor("#cdb486")
                                           : QColor("#8f8a78");
    // Both runways get their dark edge before either gets its surface, so no edge cuts through the
    // crossing. The surface is 0.1 narrower, which leaves 0.05 of edge on each side.
    p.setPen(QPen(strip.darker(130), 0.66, Qt::SolidLine, Qt::FlatCap));
    p.drawLine(QPointF(-2.0, 0.85), QPointF(2.0, -0.75));
    p.drawLine(QPointF(-1.4, -1.0), QPointF(1.5, 1.2));
    p.setPen(QPen(strip, 0.56, Qt::SolidLine, Qt::FlatCap));
    p.drawLine(QPointF(-1.97, 0.84), QPointF(1.97, -0.74));
    p.drawLine(QPointF(-1.37, -0.98), QPointF(1.47, 1.18));
    p.setPen(QPen(QColor(255, 255, 255, 190), 0.05, Qt::DashLine));
    p.drawLine(QPointF(-1.8, 0.77), QPointF(1.8, -0.67));
    const QColor hangar = canvas.winter() ? QColor("#dfe4e7") : QColor("#6f7561");
    // The turn of -21 degrees roughly follows the first runway, which climbs 1.6 over a length of
    // 4. In a destroyed airfield the middle hangar survives.
    for (int k = 0; k < 3; ++k)
        Block(canvas, QPointF(-0.75 + k * 0.55, 1.45 - k * 0.16), 0.44, 0.4, -21, hangar,
              destroyed && k != 1);
    // Block gives back the dashed white pen of the runway's centre line, which would otherwise
    // outline the aircraft and the craters.
    p.setPen(Qt::NoPen);
    // Aircraft are parked only on a working airfield: a bar for the wings, one for the body, a
    // short one for the tail.
    for (int k = 0; k < 3 && !destroyed; ++k) {
        const QPointF at(0.15 + k * 0.52, -1.35 + k * 0.12);
        p.setBrush(QColor("#3f463c"));
        p.drawRoundedRect(QRectF(at.x() - 0.19, at.y() - 0.03, 0.38, 0.08), 0.03, 0.03);
        p.drawRoundedRect(QRectF(at.x() - 0.035, at.y() - 0.13, 0.07, 0.30), 0.03, 0.03);
        p.drawRect(QRectF(at.x() - 0.08, at.y() + 0.12, 0.16, 0.04));
    }
    if (!destroyed) return;
    // The craters lie on the runways by fixed coordinates: the first three along the first runway,
    // the last on the second. At x = -1.0 the first runway passes through y = 0.45.
    for (QPointF at : {QPointF(-1.0, 0.45), QPointF(0.5, -0.15), QPointF(1.2, -0.45), QPointF(0.6, 0.5)}) {
        p.setBrush(QColor("#5a4c38"));
        p.drawEllipse(at, 0.22, 0.18);
        p.setBrush(QColor("#2a231a"));
        p.drawEllipse(at + QPointF(0.02, 0.02), 0.14, 0.11);
    }
}

void Trenches(Canvas& canvas) {
    QPainter& p = canvas.painter();
    for (double y : {-0.85, 0.55}) {
        QPainterPath line(QPointF(-2.2, y));
        // The line changes level every two steps: steps 2 and 3 lie 0.34 lower, 4 and 5 are back
        // at y, 6 and 7 lower again. Eleven steps of 0.4 lead from -2.2 to 2.2.
        for (int step = 1; step <= 11; ++step) {
            const double x = -2.2 + step * 0.4;
            line.lineTo(x, y + (step % 4 < 2 ? 0 : 0.34));
        }
        // Without this the open path would be filled with whatever brush was last set.
        p.setBrush(Qt::NoBrush);
        p.setPen(QPen(canvas.winter() ? QColor("#cfd3d4") : QColor("#b59d6d"), 0.42, Qt::SolidLine,
                      Qt::RoundCap, Qt::MiterJoin));
        p.drawPath(line);
        // The same line again, narrower, leaves 0.115 of thrown-up earth on each side of the
        // ditch.
        p.setPen(QPen(QColor("#4a3a25"), 0.19, Qt::SolidLine, Qt::RoundCap, Qt::MiterJoin));
        p.drawPath(line);
    }
    p.setPen(QPen(QColor("#4f463a"), 0.04));
    // A row of crosses for the wire, above the upper trench only.
    for (double x = -2.0; x < 2.0; x += 0.28) {
        p.drawLine(QPointF(x, -1.55), QPointF(x + 0.16, -1.35));
        p.drawLine(QPointF(x + 0.16, -1.55), QPointF(x, -1.35));
    }
}

void Fort(Canvas& canvas) {
    QPainter& p = canvas.painter();
    // Ten corners, 36 degrees apart, starting straight up. Even ones are tips at full reach and
    // odd ones are notches at 0.66 of it, so a reach of 1.75 has its notches at 1.155.
    const auto star = [](double reach) {
        QPolygonF shape;
        for (int k = 0; k < 10; ++k) {
            const double angle = k * M_PI / 5 - M_PI / 2, r = k % 2 ? reach * 0.66 : reach;
            shape << QPointF(std::cos(angle) * r, std::sin(angle) * r);
        }
        return shape;
    };
    p.setPen(Qt::NoPen);
    p.setBrush(QColor(24, 20, 12, 100));
    // The shadow and the three stars are painted from the largest to the smallest, so that each
    // leaves a rim of the one below.
    p.drawPolygon(star(1.75).translated(0.14, 0.17));
    p.setBrush(canvas.winter() ? QColor("#9ba0a0") : QColor("#7f8463"));
    p.drawPolygon(star(1.75));
    p.setBrush(canvas.winter() ? QColor("#c8cbca") : QColor("#b6ab8c"));
    p.drawPolygon(star(1.4));
    p.setBrush(canvas.winter() ? QColor("#e3e6e6") : QColor("#9aa06f"));
    p.drawPolygon(star(1.05));
    Block(canvas, QPointF(0, 0), 0.8, 0.6, 0, QColor("#7b6f64"), false);
}

void Camp(Canvas& canvas, bool destroyed) {
    // In a destroyed camp every tent is a ruin; no dice decide it, unlike in the towns.
    for (QPointF at : canvas.scatter(12, 0.75, 0.75)) {
        Block(canvas, at, 0.44, 0.32, canvas.chance(-12, 12),
              canvas.winter() ? QColor("#dcdcd0") : QColor("#8b8a5c"), destroyed);
    }
}

void Convoy(Canvas& canvas) {
    QPainter& p = canvas.painter();
    for (QPointF at : {QPointF(-1.1, -0.7), QPointF(0.7, -0.35), QPointF(-0.4, 0.75)}) {
        // The hull runs from the stern at -0.6 to the bow at 0.72 along one side and back along
        // the other. The ships head right, and their wakes spread out to the left.
        QPainterPath hull(at + QPointF(-0.6, 0));
        hull.quadTo(at + QPointF(-0.45, -0.19), at + QPointF(0.3, -0.17));
        hull.quadTo(at + QPointF(0.6, -0.1), at + QPointF(0.72, 0));
        hull.quadTo(at + QPointF(0.6, 0.1), at + QPointF(0.3, 0.17));
        hull.quadTo(at + QPointF(-0.45, 0.19), at + QPointF(-0.6, 0));
        p.setPen(QPen(QColor(235, 244, 244, 130), 0.06));
        p.drawLine(at + QPointF(-0.65, 0.05), at + QPointF(-1.25, 0.2));
        p.drawLine(at + QPointF(-0.65, -0.05), at + QPointF(-1.25, -0.2));
        // The wake's pale pen must go before the hull is filled, or it would outline the ship.
        p.setPen(Qt::NoPen);
        p.setBrush(QColor("#3b3f42"));
        p.drawPath(hull);
        p.setBrush(QColor("#a08a68"));
        p.drawRect(QRectF(at + QPointF(-0.35, -0.09), QSizeF(0.7, 0.18)));
        p.setBrush(QColor("#d8d2c2"));
        p.drawRect(QRectF(at + QPointF(-0.12, -0.09), QSizeF(0.2, 0.18)));
    }
}

void Roadstead(Canvas& canvas) {
    // The ships also leave the painter without a pen, which the buoys below rely on.
    Convoy(canvas);
    QPainter& p = canvas.painter();
    for (int buoy = 0; buoy < 10; ++buoy) {
        const double angle = buoy * M_PI / 5;
        p.setBrush(buoy % 2 ? QColor("#b9432b") : QColor("#e9e4d2"));
        p.drawEllipse(QPointF(std::cos(angle) * 1.95, std::sin(angle) * 1.8), 0.13, 0.13);
    }
}

}  // namespace

// Paints a place over whatever the canvas already holds. Trench, fort, convoy and roadstead take
// no notice of destroyed. Within a town the order matters: streets lie under the houses, and the
// church and the smoke come over them.
void DrawPlace(Canvas& canvas, Place place, bool destroyed) {
    switch (place) {
        case Place::Village:
            Streets(canvas, 0.62, 0.17);
            Houses(canvas, 1.5, 0.55, 0.36, destroyed);
            Church(canvas, QPointF(0.42, -0.42), 0.34);
            break;
        case Place::Town:
            Streets(canvas, 0.9, 0.2);
            Houses(canvas, 2.05, 0.92, 0.35, destroyed);
            Church(canvas, QPointF(-0.5, 0.46), 0.38);
            break;
        case Place::City: {
            QPainter& p = canvas.painter();
            p.setPen(Qt::NoPen);
            p.setBrush(Clear(canvas.winter()   ? QColor("#a5a19a")
                             : canvas.desert() ? QColor("#d8bd8a")
                                               : QColor("#b3a283"),
                             0.85));
            // The built-up ground goes below the streets and reaches nearly as far as the houses
            // do.
            p.drawEllipse(QPointF(0, 0), 2.5, 2.3);
            Streets(canvas, 0.98, 0.24);
            Houses(canvas, 2.55, 1.6, 0.33, destroyed);
            Church(canvas, QPointF(0.55, 0.5), 0.44);
            break;
        }
        case Place::Factory:
            FactoryWorks(canvas, destroyed);
            break;
        case Place::Refinery:
            Tanks(canvas, destroyed);
            break;
        case Place::Airport:
            Airfield(canvas, destroyed);
            break;
        case Place::Trench:
            Trenches(canvas);
            break;
        case Place::Fort:
            Fort(canvas);
            break;
        case Place::Camp:
            Camp(canvas, destroyed);
            break;
        case Place::Convoy:
            Convoy(canvas);
            break;
        case Place::Roadstead:
            Roadstead(canvas);
            break;
    }
    // Refinery and airport are left out because Tanks and Airfield show their own damage. The
    // fires come last, at random spots, two for a village and four for the others.
    if (destroyed && (place == Place::City || place == Place::Town || place == Place::Village ||
                      place == Place::Factory || place == Place::Camp)) {
        for (int fire = 0; fire < (place == Place::Village ? 2 : 4); ++fire)
            Smoke(canvas, canvas.somewhere(1.1), 1.25, 0.6);
    }
}

void DrawHarbour(Canvas& canvas, int seaSide, bool small, bool destroyed) {
    // The basin: water that enters from the sea's side, with a quay around it.
    QPainter& p = canvas.painter();
    p.save();
    // The basin is drawn as if the sea were in the north, and the painter turns it by 60 degrees
    // for each side.
    p.rotate(seaSide * 60);
    // Depth is measured on the y axis, which points down: a small basin ends at -0.55, short of
    // the centre, while a large one passes it by 0.05.
    const double wide = small ? 1.0 : 1.35, deep = small ? -0.55 : 0.05;
    // The mouth starts 0.08 beyond the edge. Of the quay's stroke, which is 0.12 to each side of
    // the path, only 0.04 along the mouth then lies inside the hex.
    QPainterPath basin(QPointF(-kSide / 2 - 0.02, -kApothem - 0.08));
    basin.cubicTo(QPointF(-wide, -1.7), QPointF(-wide, deep), QPointF(-wide * 0.7, deep));
    basin.lineTo(QPointF(wide * 0.7, deep));
    basin.cubicTo(QPointF(wide, deep), QPointF(wide, -1.7), QPointF(kSide / 2 + 0.02, -kApothem - 0.08));
    basin.closeSubpath();
    p.setPen(QPen(canvas.winter() ? QColor("#8f8d88") : QColor("#8d7f68"), 0.24));
    p.setBrush(canvas.winter() ? QColor("#7d9fb0") : QColor("#7ba1a6"));
    p.drawPath(basin);
    p.setPen(QPen(QColor("#6b5a43"), small ? 0.13 : 0.2, Qt::SolidLine, Qt::FlatCap));
    p.drawLine(QPointF(-0.3, deep), QPointF(-0.3, deep - 0.95));
    if (!small) p.drawLine(QPointF(0.45, deep), QPointF(0.45, deep - 1.05));
    p.setPen(Qt::NoPen);
    // The ships lie beside the piers at -0.3 and 0.45, so these positions and the piers have to be
    // changed together.
    for (double x : small ? QList<double>{0.15} : QList<double>{-0.62, 0.08, 0.78}) {
        p.setBrush(QColor("#34393c"));
        p.drawRoundedRect(QRectF(x - 0.1, deep - 0.95, 0.2, 0.75), 0.09, 0.09);
        p.setBrush(QColor("#c9bfa8"));
        p.drawRect(QRectF(x - 0.05, deep - 0.6, 0.1, 0.2));
    }
    // The turn ends before the houses are painted: Block corrects its shadow only for its own
    // turn, so under a turned painter the shadows would fall differently in each harbour.
    p.restore();
    const Roofs roofs = RoofsOf(canvas);
    const QPointF out = SideMiddle(seaSide) / kApothem;
    for (QPointF at : canvas.scatter(small ? 16 : 40, small ? 0.5 : 0.42, 0.3)) {
        // The product is how far a spot lies towards the sea. In a large harbour the quay's stroke
        // ends at -0.17 and houses are at most 0.3 deep, so centres up to -0.35 keep clear of it.
        // A small basin ends farther out and lets houses come up to 0.1.
        if (QPointF::dotProduct(at, out) > (small ? 0.1 : -0.35)) continue;
        Block(canvas, at, canvas.chance(0.26, 0.4), canvas.chance(0.22, 0.3),
              seaSide * 60 + canvas.chance(-6, 6),
              roofs.colours[canvas.dice().range(0, int(roofs.colours.size()))],
              destroyed && canvas.dice().range(0, 10) < 7);
    }
    if (destroyed) {
        for (int fire = 0; fire < 3; ++fire) Smoke(canvas, canvas.somewhere(1.2), 1.2, 0.6);
    }
}

}  // namespace art
