// Planes from above, ships from the side.
#include "shapes.h"

#include <cmath>

namespace art {
namespace {

using Wing = PlaneShape::Wing;

// One half of a wing that meets the hull at x; `side` is -1 or 1.
QPainterPath HalfWing(double side, const PlaneShape& s, double x) {
    // Planes are built with the nose towards +x and the wings along y. Only y values carry the
    // sign of `side`, so both halves are exact mirror images.
    const double tip = side * s.span / 2, root = side * s.width * 0.4;
    const double front = x + s.chord / 2, back = x - s.chord / 2;
    QPainterPath wing(QPointF(front, root));
    if (s.wing == Wing::Ellipse) {
        // Out along the leading edge to a single point at the tip, then back along the trailing
        // edge; the taper plays no part in this form.
        wing.cubicTo({x + s.chord * 0.62, tip * 0.62}, {x + s.chord * 0.34, tip}, {x - s.sweep, tip});
        wing.cubicTo({x - s.chord * 0.62, tip}, {x - s.chord * 0.80, tip * 0.58}, {back, root});
    } else {
        // `lead` is how far the leading edge falls back by the tip, `outer` the chord there. With
        // chord 0.40, taper 0.5 and no sweep they are 0.09 and 0.20, so the leading edge takes 45%
        // of the narrowing and the trailing edge the other 0.11.
        const double lead = s.sweep + s.chord * (1 - s.taper) * 0.45, outer = s.chord * s.taper;
        // The wing stays almost at full chord up to 36% of the half span and tapers from there.
        // The matching point on the trailing edge has to come after the tip, since the path runs
        // around the outline. A cranked wing gets the rounded tip below.
        if (s.wing == Wing::Cranked) wing.lineTo(front - 0.01, tip * 0.36);
        if (s.wing == Wing::Square) {
            wing.lineTo(front - lead, tip);
            wing.lineTo(front - lead - outer, tip);
        } else {
            wing.lineTo(front - lead, tip * 0.93);
            // The control points overshoot so that the curve doesn't fall short: halfway it is at
            // 0.25 * 0.93 + 0.75 * 1.03, about 1.005 of the half span.
            wing.cubicTo({front - lead - outer * 0.1, tip * 1.03}, {front - lead - outer * 0.8, tip * 1.03},
                         {front - lead - outer, tip * 0.93});
        }
        if (s.wing == Wing::Cranked) wing.lineTo(back - 0.05, tip * 0.36);
        wing.lineTo(back, root);
    }
    wing.closeSubpath();
    return wing;
}

void BothWings(UnitBrush& b, const PlaneShape& s, double x, double light) {
    for (double side : {-1.0, 1.0}) b.body(HalfWing(side, s, x), light);
}

void Airscrew(UnitBrush& b, QPointF at, double size) {
    // `size` is half the length; the line lies across the direction of flight.
    b.line(at - QPointF(0, size), at + QPointF(0, size), 0.03, -0.55);
}

void Engines(UnitBrush& b, const PlaneShape& s, double wing) {
    // Whole pairs only: one engine gives none, three give one pair, and DrawPlane adds the
    // airscrew on the nose for an odd number. Four engines on a span of 2.35 sit 0.40 and 0.73
    // from the centre line.
    for (int engine = 0; engine < s.engines / 2; ++engine) {
        for (double side : {-1.0, 1.0}) {
            const double y = side * (s.span * 0.17 + engine * s.span * 0.14), size = s.jet ? 0.075 : 0.065;
            const double front = wing + s.chord / 2 + (s.jet ? 0.10 : 0.17);
            // A jet's nacelle sticks out behind the wing, whose trailing edge is at half a chord;
            // the others end within it at 0.3.
            b.box(wing - s.chord * (s.jet ? 0.75 : 0.3), y - size, front, y + size, -0.18, 0.06);
            if (!s.jet) Airscrew(b, {front + 0.03, y}, 0.13);
        }
    }
}

void Tail(UnitBrush& b, const PlaneShape& s, double tail) {
    if (s.tailless) return;
    // The stabiliser is a small wing of the same form, so sweep and taper carry over from the
    // copy.
    PlaneShape stabiliser = s;
    stabiliser.span = s.span * 0.36;
    stabiliser.chord = s.chord * 0.58;
    // The bend of a cranked wing is set with fixed offsets and suits the main wing only.
    if (s.wing == Wing::Cranked) stabiliser.wing = Wing::Square;
    BothWings(b, stabiliser, tail + 0.12, -0.05);
    if (!s.twinTail) return;
    // The fins stand right at the stabiliser's tips: half of 0.36 of the span is 0.18.
    for (double side : {-1.0, 1.0})
        b.box(tail - 0.03, side * s.span * 0.18 - 0.035, tail + 0.25, side * s.span * 0.18 + 0.035, 0.1,
              0.03);
}

void Fuselage(UnitBrush& b, const PlaneShape& s, double nose, double tail) {
    // Only an engine in the nose makes it blunt, so a radial plane with two engines keeps the slim
    // one.
    const double blunt = s.radial && s.engines % 2 ? 0.95 : 0.55;
    QPainterPath hull(QPointF(nose, 0));
    hull.cubicTo({nose, s.width * blunt}, {nose * 0.4, s.width * 0.60}, {tail * 0.6, s.width * 0.24});
    hull.lineTo(tail, 0.02);
    hull.lineTo(tail, -0.02);
    hull.lineTo(tail * 0.6, -s.width * 0.24);
    hull.cubicTo({nose * 0.4, -s.width * 0.60}, {nose, -s.width * blunt}, {nose, 0});
    b.body(hull, 0.08);
}

// The band only covers paint that is there already.
void PaintBand(QPainter& p, const PlaneShape& s, double nose, double tail, double wing) {
    using Band = PlaneShape::Band;
    if (s.band == Band::None) return;
    p.save();
    // The mode would spoil everything painted later, so restore() at the end matters.
    p.setCompositionMode(QPainter::CompositionMode_SourceAtop);
    p.setPen(Qt::NoPen);
    p.setBrush(s.bandColour);
    const double half = s.span / 2;
    if (s.band == Band::Nose) p.drawRect(QRectF(nose - 0.24, -0.14, 0.3, 0.28));
    if (s.band == Band::Tail) p.drawRect(QRectF(tail + 0.0, -half * 0.5, 0.3, half));
    if (s.band == Band::Tips) {
        // The outer 18% of each half span. The rectangles may be far longer than the chord, as
        // they colour only what is painted, and the tail reaches just 36% of the half span.
        for (double y : {-half, half * 0.82}) p.drawRect(QRectF(wing - 1, y, 2, half * 0.18));
    }
    p.restore();
}

}  // namespace

void DrawPlane(UnitBrush& b, const PlaneShape& s, const std::function<void(QPainter&)>& mark) {
    QPainter& p = b.p();
    p.save();
    p.rotate(-90);  // the nose points upwards
    p.scale(0.98, 0.98);
    // Everything is placed from the middle of the plane, so the tail is the nose mirrored. Without
    // a tail the wing moves behind the middle.
    const double nose = s.length / 2, tail = -nose, wing = nose * (s.tailless ? -0.1 : 0.22);
    // Parts are painted from the lowest to the highest: whatever comes later covers the joints of
    // what came before.
    Tail(b, s, tail);
    if (s.booms) {
        // The booms have a fixed distance of 0.30 from the centre line. With a span of 1.95 the
        // stabiliser reaches 0.35 and so joins them.
        for (double side : {-1.0, 1.0})
            b.box(tail + 0.02, side * 0.30 - 0.05, nose * 0.72, side * 0.30 + 0.05, -0.05, 0.05);
    }
    if (s.spats || s.floats) {
        // The front end is always 0.13 ahead of the wing, and the length extends backwards from
        // there, under the wing that is painted next. Floats win if both are set.
        const double long_ = s.floats ? 0.75 : 0.2;
        for (double side : {-1.0, 1.0})
            b.box(wing + s.chord * 0.5 + 0.13 - long_, side * s.span * 0.16 - 0.05,
                  wing + s.chord * 0.5 + 0.13, side * s.span * 0.16 + 0.05, s.floats ? 0.2 : -0.3, 0.05);
    }
    // The lower wing comes first and 0.11 further back, so that a strip of it shows behind the
    // upper one.
    if (s.biplane) BothWings(b, s, wing - 0.11, -0.35);
    BothWings(b, s, wing, 0);
    Engines(b, s, wing);
    if (s.booms) {
        // With booms there is no full hull, only a short pod between them.
        b.box(-0.10, -0.08, nose * 0.75, 0.08, 0.08, 0.08);
    } else {
        Fuselage(b, s, nose, tail);
    }
    b.camouflage();  // glass and marks come above it
    PaintBand(p, s, nose, tail, wing);
    QPainterPath glass;
    // Planes with several engines, except jets, have their glass near the nose, others above the
    // wing.
    const bool glazed = s.engines > 1 && !s.jet;
    glass.addEllipse(QPointF(nose * (glazed ? 0.78 : 0.14), 0), glazed ? 0.10 : 0.13, s.width * 0.28);
    p.setBrush(QColor("#b9d3dc"));
    p.setPen(QPen(QColor("#15181a"), 0.03));
    p.drawPath(glass);
    if (s.engines % 2 && !s.jet) Airscrew(b, {nose + 0.04, 0}, 0.22);
    for (double side : {-1.0, 1.0}) {
        p.save();
        // At 73% of the half span, moved back by 0.7 of the sweep to stay on a swept wing. Turning
        // by 90 undoes the turn of the whole plane, so marks stand upright, and a mark of radius 1
        // becomes 0.10.
        p.translate(wing - s.chord * 0.05 - s.sweep * 0.7, side * s.span * 0.365);
        p.rotate(90);
        p.scale(0.10, 0.10);
        mark(p);
        p.restore();
    }
    p.restore();
}

namespace {

void Turret(UnitBrush& b, double x, double y, double size, double direction) {
    // Both barrels are drawn before the house, which then hides their inner ends. Here y grows
    // downwards, so `up` is subtracted.
    for (double up : {0.0, 0.05}) {
        b.line({x, y - size * 0.45 - up}, {x + direction * size * 1.8, y - size * 0.62 - up}, 0.045, -0.5);
    }
    b.body(QPolygonF({{x - size * 0.75, y},
                      {x - size * 0.65, y - size * 0.9},
                      {x + size * 0.65, y - size * 0.9},
                      {x + size * 0.75, y}}),
           0.08);
}

void Funnel(UnitBrush& b, double x, double deck, double height, double wide, bool slanted = false) {
    // Shifts only the top, and towards the stern, as the bow is at +x.
    const double lean = slanted ? 0.16 : 0.03;
    b.body(QPolygonF({{x - wide, deck},
                      {x - wide - lean, deck - height},
                      {x + wide * 0.8 - lean, deck - height},
                      {x + wide, deck}}),
           -0.15);
    b.line({x - wide - lean, deck - height}, {x + wide * 0.8 - lean, deck - height}, 0.06, -0.7);
}

void FlightDeck(UnitBrush& b, const ShipShape& s, double half, double deck) {
    b.box(half * 0.08, deck - 0.62, half * 0.34, deck - 0.16, 0.08);
    b.line({half * 0.16, deck - 0.62}, {half * 0.16, deck - 0.92}, 0.04);
    // A carrier shows one funnel, however many the shape has.
    if (s.funnels) Funnel(b, half * 0.27, deck - 0.55, 0.22, 0.09);
    for (double x : {-0.82, -0.58, -0.34, -0.10}) {  // parked planes show that the ship is a carrier
        b.line({half * x - 0.09, deck - 0.24}, {half * x + 0.11, deck - 0.27}, 0.075, -0.55);
        b.line({half * x - 0.09, deck - 0.24}, {half * x - 0.09, deck - 0.35}, 0.04, -0.55);
    }
    // Last here, so that the deck's edge covers the feet of the island and the planes.
    b.body(QPolygonF({{-half, deck - 0.16}, {half, deck - 0.16}, {half * 0.93, deck}, {-half * 0.96, deck}}),
           0.2);
}

}  // namespace

void DrawShip(UnitBrush& b, const ShipShape& s) {
    const double half = s.length / 2, deck = 0.22;
    if (s.flatDeck) {
        FlightDeck(b, s, half, deck);
    } else {
        const double room = half * 0.79, step = s.turretSize * 1.65;
        // From the innermost to the outermost, and every second turret is raised to fire over its
        // neighbour. At size 0.21 the step is 0.35 and the raised one stands 0.18 higher.
        for (int k = s.turretsFore - 1; k >= 0; --k)
            Turret(b, room - k * step, deck - (k % 2) * s.turretSize * 0.85, s.turretSize, 1);
        for (int k = s.turretsAft - 1; k >= 0; --k)
            Turret(b, -room + k * step, deck - (k % 2) * s.turretSize * 0.85, s.turretSize, -1);
        // The superstructure fills the space between the turret groups. With two turrets forward
        // it starts 1.6 steps behind the foremost, or 0.6 behind the inner one.
        const double fore = room - (s.turretsFore - 0.4) * step, aft = -room + (s.turretsAft - 0.4) * step;
        const double bridge = fore - 0.20;
        for (int k = 0; k < s.funnels; ++k) {
            // Splits the space from the aft mast to the bridge into equal slots and puts a funnel
            // in the middle of each. Without funnels the loop never runs, so nothing is divided by
            // zero.
            const double x = aft + 0.14 + (k + 0.5) * (bridge - 0.16 - aft - 0.14) / s.funnels;
            Funnel(b, x, deck - 0.16, s.tower * 0.68, s.funnels > 1 ? 0.065 : 0.11, s.slantedFunnel);
        }
        b.line({aft + 0.08, deck - 0.2}, {aft + 0.08, deck - s.tower * 1.05}, 0.035);
        b.box(aft, deck - 0.20, fore, deck, -0.05);
        if (s.pagoda) {
            // Each storey is narrower than the one below, with half widths from 0.19 down to
            // 0.118, and the changing light keeps them apart.
            for (int storey = 0; storey < 5; ++storey) {
                const double y = deck - 0.2 - storey * s.tower * 0.19, w = 0.19 - storey * 0.018;
                b.box(bridge - w, y - s.tower * 0.19, bridge + w, y, storey % 2 ? -0.1 : 0.15, 0.01);
            }
        } else {
            b.body(QPolygonF({{bridge - 0.20, deck - 0.18},
                              {bridge - 0.17, deck - s.tower * 0.66},
                              {bridge + 0.11, deck - s.tower * 0.66},
                              {bridge + 0.20, deck - 0.18}}),
                   0.1);
            b.box(bridge - 0.10, deck - s.tower, bridge + 0.05, deck - s.tower * 0.62, 0.15, 0.01);
        }
        b.line({bridge - 0.02, deck - s.tower}, {bridge - 0.02, deck - s.tower - 0.22}, 0.035);
    }
    // The hull comes last and hides the lower edges of all that stands on it.
    QPainterPath hull(QPointF(-half * 0.98, deck));
    hull.lineTo(half, deck - 0.07);
    hull.quadTo({half * 0.93, deck + s.height * 0.7}, {half * 0.88, deck + s.height});
    hull.lineTo(-half * 0.88, deck + s.height);
    hull.quadTo({-half * 0.97, deck + s.height * 0.6}, {-half * 0.98, deck});
    b.body(hull, -0.05);
    b.line({-half * 0.9, deck + s.height * 0.8}, {half * 0.89, deck + s.height * 0.8}, 0.04, -0.45);
}

void DrawSubmarine(UnitBrush& b, double length, bool deckGun) {
    const double half = length / 2;
    b.line({0.06, -0.2}, {0.06, -0.58}, 0.035);
    // The foot at y = 0.14 lies below the hull's top, about 0.12 amidships, so no gap shows once
    // the hull covers it.
    b.body(QPolygonF({{-0.26, 0.14}, {-0.20, -0.20}, {0.22, -0.20}, {0.30, 0.14}}), 0.05);
    if (deckGun) {
        // The gun moves with the length but the tower doesn't. To clear the tower's foot at x =
        // 0.30 it needs 0.32 * half to be more, thus a length above 1.875.
        b.line({half * 0.42, 0.02}, {half * 0.75, -0.08}, 0.07);
        b.box(half * 0.32, -0.04, half * 0.48, 0.14, 0);
    }
    QPainterPath hull(QPointF(-half, 0.24));
    hull.cubicTo({-half * 0.6, 0.10}, {half * 0.6, 0.08}, {half, 0.16});
    hull.cubicTo({half * 0.92, 0.46}, {half * 0.4, 0.48}, {0, 0.48});
    hull.cubicTo({-half * 0.5, 0.48}, {-half * 0.8, 0.42}, {-half, 0.24});
    b.body(hull, -0.15);
}

void DrawBoat(UnitBrush& b, bool landing) {
    if (landing) {
        // A landing craft is one outline with a raised bow; it needs no separate hull, hence the
        // early return.
        b.body(QPolygonF({{-1.15, -0.05}, {0.85, -0.05}, {1.20, -0.30}, {1.05, 0.42}, {-1.0, 0.42}}), 0.05);
        b.box(-1.05, -0.36, -0.60, -0.02, -0.05);
        return;
    }
    b.line({-0.1, -0.3}, {-0.1, -0.66}, 0.03);
    b.body(QPolygonF({{-0.42, 0.06}, {-0.34, -0.28}, {0.10, -0.28}, {0.34, 0.06}}), 0.1);
    b.box(-0.95, -0.08, -0.55, 0.04, -0.3);
    b.line({0.52, 0.0}, {0.80, -0.10}, 0.05);
    QPainterPath hull(QPointF(-1.15, 0.04));
    hull.lineTo(1.22, -0.02);
    hull.quadTo({0.95, 0.34}, {0.72, 0.40});
    hull.lineTo(-1.10, 0.40);
    hull.closeSubpath();
    b.body(hull, -0.05);
}

void DrawFreighter(UnitBrush& b) {
    for (double x : {-0.75, 0.72}) {
        b.line({x, 0.08}, {x, -0.62}, 0.035);
        b.line({x, -0.5}, {x + 0.32, 0.0}, 0.025);
    }
    b.box(-0.28, -0.36, 0.20, 0.10, 0.35);
    b.body(QPolygonF({{-0.18, -0.36}, {-0.16, -0.66}, {0.04, -0.66}, {0.06, -0.36}}), -0.3);
    // Two on each side of the deckhouse, which spans -0.28 to 0.20; their lower edges vanish
    // behind the hull.
    for (double x : {-1.05, -0.58, 0.40, 0.86}) b.box(x, -0.04, x + 0.26, 0.10, -0.1);
    QPainterPath hull(QPointF(-1.30, 0.06));
    hull.lineTo(1.34, 0.02);
    hull.quadTo({1.2, 0.36}, {1.12, 0.48});
    hull.lineTo(-1.14, 0.48);
    hull.closeSubpath();
    b.body(hull, -0.15);
}

}  // namespace art
