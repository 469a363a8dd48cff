// Side views of vehicles.
#include "shapes.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

using Shape = TankShape;

// Draws the belt with its wheels, centred on x = 0, between the heights top and bottom; y grows
// downwards. It reads just length, run, wheels and highTracks, so DrawCarrier can borrow it with a
// shape that has little else filled in.
void Tracks(UnitBrush& b, const Shape& s, double top, double bottom) {
    const double left = -s.length / 2, right = s.length / 2, tall = bottom - top;
    // The corner size is capped so that tall belts do not become ovals: heights of 0.54 and 0.88
    // both give 0.25, while the 0.48 of the carrier gives 0.24.
    const double round = std::min(0.5, tall) * 0.5;
    QPainterPath belt;
    belt.moveTo(left + round, top);
    belt.lineTo(right - round, top);
    belt.quadTo(right, top, right, top + round);
    // The lower corners are cut longer than the upper ones, by 1.5 times the rounding, so the belt
    // rises from the ground at both ends.
    belt.quadTo(right, bottom - round * 0.4, right - round * 1.5, bottom);
    belt.lineTo(left + round * 1.5, bottom);
    belt.quadTo(left, bottom - round * 0.4, left, top + round);
    belt.quadTo(left, top, left + round, top);
    b.body(belt, -0.6);
    // A panel inside the tall belt, leaving a rim of track around it. It ends at bottom - 0.24,
    // just above the tops of the smallest wheels at bottom - 0.23; larger wheels are drawn over
    // it.
    if (s.highTracks) b.box(left + 0.16, top + 0.1, right - 0.16, bottom - 0.24, -0.05, 0.05);
    const bool isLarge = s.run == Shape::Run::Large || s.run == Shape::Run::Interleaved;
    const double size = isLarge ? 0.19 : s.run == Shape::Run::Pairs ? 0.13 : 0.10;
    // The first and last wheels sit 0.3 from the ends and the others share the space between. Five
    // large wheels on a length of 2.1 stand 0.375 apart and, being 0.38 wide, just touch. The
    // maximum avoids a division by zero for a single wheel.
    const double first = left + 0.3, step = (right - left - 0.6) / std::max(1, s.wheels - 1);
    const auto wheel = [&](int at, double light) {
        const double x = first + at * step;
        // Even wheels move right and odd ones left, so 0 and 1 close up by 0.07 while 1 and 2 part
        // by as much. Six wheels on a length of 1.95 get gaps of 0.20 and 0.34 by turns instead of
        // 0.27.
        const double closer = s.run == Shape::Run::Pairs ? (at % 2 ? -0.035 : 0.035) : 0;
        // Subtracting the size puts wheels of every size on the same line, 0.03 above the lower
        // edge of the belt.
        b.disc({x + closer, bottom - size - 0.03}, size, light);
    };
    // The wheels behind are drawn first: interleaved wheels hide one another.
    for (int at = 1; s.run == Shape::Run::Interleaved && at < s.wheels; at += 2) wheel(at, -0.35);
    // For interleaved wheels these are the even ones, lighter and in front; otherwise it is all of
    // them.
    for (int at = 0; at < s.wheels; at += s.run == Shape::Run::Interleaved ? 2 : 1) wheel(at, 0.12);
}

// x is the middle, deck the lower edge, w half the width and h the height. The caller draws the
// gun first so that the body hides where the barrel begins.
void Turret(UnitBrush& b, const Shape& s, double x, double deck, double w, double h) {
    // Drawn before the body, which covers the inner end of the box, so the two join without a gap.
    if (s.bustle) b.box(x - w * 1.55, deck - h * 0.92, x - w * 0.5, deck - h * 0.28, -0.05);
    if (s.form == Shape::Form::Round) {
        QPainterPath dome(QPointF(x - w, deck));
        // The control points lie above the roof because a curve does not reach them: at its middle
        // it is about 1.04 h high, so the dome matches the other forms and the cupola sits on it.
        dome.cubicTo({x - w * 1.12, deck - h * 1.3}, {x + w * 0.7, deck - h * 1.35},
                     {x + w * 1.05, deck - h * 0.35});
        dome.lineTo(x + w * 0.9, deck);
        dome.closeSubpath();
        b.body(dome, 0.1);
    } else if (s.form == Shape::Form::Wedge) {
        b.body(QPolygonF({{x - w * 1.1, deck - h * 0.3},
                          {x - w * 0.6, deck - h},
                          {x + w * 0.35, deck - h},
                          {x + w * 1.1, deck - h * 0.35},
                          {x + w * 0.8, deck},
                          {x - w * 0.8, deck}}),
               0.1);
    } else {
        b.body(QPolygonF({{x - w, deck},
                          {x - w * 0.95, deck - h},
                          {x + w * 0.75, deck - h},
                          {x + w, deck - h * 0.5},
                          {x + w * 0.95, deck}}),
               0.1);
    }
    // Reaches 0.02 below the roof so that no gap shows. Its left edge is where the flat roof of
    // the wedge begins.
    if (s.cupola) b.box(x - w * 0.6, deck - h - 0.13, x - w * 0.05, deck - h + 0.02, 0.15);
}

// Two tongues from the muzzle, the smaller yellow one over the orange one. The control points next
// to the muzzle are not scaled, so both leave it alike. Pen and brush of the painter stay changed;
// in DrawTank the final restore puts them back.
void Flame(UnitBrush& b, QPointF from) {
    b.p().setPen(Qt::NoPen);
    for (const auto& [colour, size] : {std::pair("#d9480f", 1.0), std::pair("#ffb52e", 0.6)}) {
        QPainterPath fire(from);
        fire.cubicTo(from + QPointF(0.2, -0.06), from + QPointF(0.5, -0.34) * size,
                     from + QPointF(0.85, -0.2) * size);
        fire.cubicTo(from + QPointF(0.7, 0.0) * size, from + QPointF(0.95, 0.1) * size,
                     from + QPointF(0.6, 0.22) * size);
        fire.cubicTo(from + QPointF(0.4, 0.2) * size, from + QPointF(0.2, 0.1), from);
        b.p().setBrush(QColor(colour));
        b.p().drawPath(fire);
    }
}

// A dark disc with a lighter one half its size on top, so the order matters.
void Wheel(UnitBrush& b, QPointF at, double size) {
    b.disc(at, size, -0.7);
    b.disc(at, size * 0.5, 0.05);
}

}  // namespace

// Paints from back to front: gun, casemate or open top, hull, tracks, skirts, small turrets, main
// turret and extras. Each step hides the rough edges of the one before, so moving a step lays
// those edges bare.
void DrawTank(UnitBrush& b, const TankShape& s) {
    using Top = Shape::Top;
    const double half = s.length / 2, bottom = 0.68, tracks = s.highTracks ? -0.2 : 0.14;
    // With high tracks the deck lies just above the belt and s.hull has no say. Otherwise s.hull
    // is the height of the deck over the tracks: 0.34 puts it at -0.20.
    const double deck = s.highTracks ? tracks - 0.02 : tracks - s.hull;
    // An estimate of how far right the gun reaches, taken as if it were level, so a raised gun
    // needs less. A flame gets extra room.
    const double muzzle =
        half * (s.top == Top::Turret ? s.place : 0.3) + s.turret + s.gun + (s.flame ? 0.8 : 0.1);
    // Shrinks tanks whose gun juts out, but never enlarges. Length 2.4, place 0.1, turret 0.6 and
    // a gun of 1.15 put the muzzle at 1.97, so over is 0.77 and the scale 2.85 / 3.17 = 0.90.
    const double over = std::max(0.0, muzzle - half), scale = std::min(1.0, 2.85 / (s.length + over));
    b.p().save();
    b.p().scale(scale, scale);
    // Moves hull and overhang together to the middle. It follows the scaling because over is
    // measured in the tank's own units.
    b.p().translate(-over / 2, 0.12);
    if (s.tail) b.line({-half * 0.9, 0.25}, {-half - 0.32, 0.5}, 0.1, -0.3);
    const auto gun = [&](QPointF from) {
        b.barrel(from, s.gun, s.elevation, s.gunThick, s.brake);
        // The flame begins one gun length straight ahead, which is the muzzle of a level gun.
        if (s.flame) Flame(b, from + QPointF(s.gun, 0));
    };
    // The lower edge dips 0.1 below the deck, where hull or tracks cover it later. Slope draws the
    // upper front corner back: 0 leaves it at 0.42 of half, 1 at 0.12.
    if (s.top == Top::Casemate) {
        gun({half * 0.55, deck - s.rise * 0.3});
        b.body(QPolygonF({{-half * 0.8, deck + 0.1},
                          {-half * 0.66, deck - s.rise},
                          {half * (0.42 - s.slope * 0.3), deck - s.rise},
                          {half * 0.8, deck + 0.1}}),
               0.1);
        if (s.cupola) b.box(-half * 0.5, deck - s.rise - 0.11, -half * 0.2, deck - s.rise + 0.02, 0.15);
    } else if (s.top == Top::Open) {
        // The gun is mounted near the middle because the open top stands over the rear of the
        // hull.
        gun({half * 0.1, deck - s.rise * 0.55});
        b.body(QPolygonF({{-half * 0.9, deck + 0.1},
                          {-half * 0.96, deck - s.rise},
                          {-half * 0.1, deck - s.rise},
                          {half * 0.3, deck + 0.1}}),
               0.1);
        // The turret is open.
        b.box(-half * 0.78, deck - s.rise - 0.02, -half * 0.2, deck - s.rise + 0.09, -0.75);
    } else if (s.top == Top::None) {
        // A tankette: two men behind a plate with two machine guns.
        for (double y : {0.0, 0.09}) b.barrel({half * 0.3, deck - 0.13 + y}, 0.42, 0, 0.05);
        // This top does not use the gun lambda, so the flame starts from the fixed barrel length
        // of 0.42, at a height between the two barrels.
        if (s.flame) Flame(b, {half * 0.3 + 0.42, deck - 0.1});
        b.body(QPolygonF({{-half * 0.62, deck + 0.05},
                          {-half * 0.55, deck - 0.24},
                          {half * 0.25, deck - 0.24},
                          {half * 0.45, deck + 0.05}}),
               0.1);
    }
    // High tracks cover the whole side, so no hull is drawn. Slope shapes the front here too: with
    // 0 the deck runs to 0.92 of half, with 1 it ends at 0.32 and a long slanted plate follows.
    if (!s.highTracks) {
        b.body(QPolygonF({{-half * 0.98, tracks + 0.12},
                          {-half * 0.95, deck + 0.06},
                          {-half * 0.85, deck},
                          {half * (0.92 - s.slope * 0.6), deck},
                          {half, tracks + 0.02},
                          {half * 0.96, tracks + 0.14}}));
    }
    // After the hull, so that the barrel shows in front of it, and before the tracks.
    if (s.hullGun) b.barrel({half * 0.55, deck + (s.highTracks ? 0.16 : s.hull * 0.5)}, 0.5, 0, 0.12);
    Tracks(b, s, tracks, bottom);
    if (s.skirts) b.box(-half * 0.92, tracks - 0.06, half * 0.88, tracks + 0.3, 0.15);
    for (int small = 0; small < s.moreTurrets; ++small) {
        // The first small turret stands in front and the second behind. A third would land exactly
        // on the first.
        const double x = half * (small % 2 ? -0.72 : 0.7);
        b.barrel({x + 0.1, deck - 0.1}, 0.26, 0, 0.05);
        // A fresh shape with just the form set keeps the main turret's cupola and bustle off the
        // small ones.
        Turret(b, {.form = Shape::Form::Round}, x, deck + 0.02, 0.17, 0.2);
    }
    if (s.top == Top::Turret) {
        const double x = half * s.place;
        // Starts inside the turret, at 0.7 of its half width, so the body drawn next covers the
        // root of the barrel.
        gun({x + s.turret * 0.7, deck - s.rise * 0.5});
        Turret(b, s, x, deck, s.turret, s.rise);
        if (s.aerial) {
            b.line({x - s.turret * 1.2, deck - s.rise - 0.12}, {x + s.turret * 0.9, deck - s.rise - 0.12},
                   0.05);
            for (double at : {-0.8, 0.4})
                b.line({x + s.turret * at, deck - s.rise}, {x + s.turret * at, deck - s.rise - 0.12}, 0.04);
        }
    }
    if (s.rockets) {
        // The lowest row of rockets clears the roof by 0.04, and the others are stacked upwards
        // from it, 0.12 apart.
        const double top = deck - s.rise - 0.14;
        for (double x : {-0.3, 0.2}) b.line({x, top}, {x, deck - s.rise}, 0.06);
        for (int row = 0; row < 3; ++row)
            b.box(-0.62, top - row * 0.12, 0.5, top + 0.1 - row * 0.12, -0.15, 0);
    }
    if (s.flail) {
        b.line({half * 0.9, 0.1}, {half + 0.36, 0.1}, 0.07);
        b.disc({half + 0.38, 0.14}, 0.15, -0.3);
        for (int chain = 0; chain < 5; ++chain)
            b.line({half + 0.38, 0.14}, {half + 0.2 + chain * 0.1, 0.64}, 0.04);
    }
    b.p().restore();
}

// An open car shows a fixed gun and ignores s.gun; a closed one gets a turret, unless s.gun is 0
// or less. Guns come before the body and wheels after it.
void DrawCar(UnitBrush& b, const CarShape& s) {
    const double half = s.length / 2, roof = -0.08 - s.height;
    if (s.gun > 0 && !s.open) {
        b.barrel({0.08, roof - 0.13}, s.gun, 0, s.gun > 0.5 ? 0.08 : 0.05, s.gun > 0.75);
        b.body(QPolygonF({{-0.36, roof}, {-0.28, roof - 0.28}, {0.12, roof - 0.28}, {0.24, roof}}), 0.1);
    }
    if (s.open) b.barrel({-0.15, roof - 0.02}, 0.5, 10, 0.05);
    // With a bonnet the front stays nearly level: a roof at -0.38 gives heights of -0.17 and
    // -0.15. Without one it falls from -0.27 to 0.02 as a sloping nose.
    b.body(QPolygonF({{-half, 0.25},
                      {-half * 0.97, roof * 0.5},
                      {-half * 0.66, roof},
                      {half * 0.2, roof},
                      {half * 0.36, roof * (s.bonnet ? 0.45 : 0.7)},
                      {half * 0.95, s.bonnet ? roof * 0.4 : 0.02},
                      {half, 0.25}}));
    const auto wheel = [&](double x) { Wheel(b, {x, 0.34}, s.axles > 3 ? 0.2 : 0.25); };
    if (s.axles == 3) {  // one in front, two behind
        // The places are given for a half length of 0.95 and stretched to the real one, so a car
        // of 2.25 has wheels at -0.85, -0.26 and 0.73.
        for (double x : {-0.72, -0.22, 0.62}) wheel(x * half / 0.95);
        return;
    }
    // Spreads the wheels evenly between -0.66 and 0.66 of half. It needs at least two axles, since
    // one would divide zero by zero.
    for (int axle = 0; axle < s.axles; ++axle) wheel(half * (-0.66 + axle * 1.32 / (s.axles - 1)));
}

void DrawTruckWithRockets(UnitBrush& b) {
    b.box(-1.05, 0.0, 1.05, 0.2, -0.2);
    b.body(
        QPolygonF({{0.38, 0.05}, {0.38, -0.42}, {0.68, -0.42}, {0.78, -0.14}, {1.08, -0.08}, {1.08, 0.14}}));
    b.p().save();
    // Moving the origin before turning makes the rails tilt about their mount, not about the
    // middle of the truck. The negative angle lifts their front ends.
    b.p().translate(-0.30, -0.14);
    b.p().rotate(-24);
    for (int rail = 0; rail < 3; ++rail)
        b.box(-0.72, -0.30 + rail * 0.13, 0.72, -0.23 + rail * 0.13, -0.05, 0);
    b.p().restore();
    b.line({-0.55, 0.05}, {-0.35, -0.12}, 0.07);
    for (double x : {-0.78, -0.42, 0.78}) Wheel(b, {x, 0.32}, 0.20);
}

void DrawTowedRockets(UnitBrush& b) {
    b.line({-0.10, 0.36}, {-1.20, 0.58}, 0.10, -0.35);  // the trail
    // Each tube lies 0.20 higher and a little further forward than the last; the body drawn next
    // covers part of their rear.
    for (int tube = 0; tube < 3; ++tube) b.barrel({-0.58 + tube * 0.07, 0.02 - tube * 0.20}, 1.05, 22, 0.16);
    b.body(QPolygonF({{-0.26, 0.34}, {-0.12, -0.12}, {0.16, -0.12}, {0.28, 0.34}}), -0.1);
    Wheel(b, {0.02, 0.36}, 0.27);
}

void DrawFlakTruck(UnitBrush& b) {
    b.box(-1.05, 0.02, 1.05, 0.2, -0.2);
    b.body(
        QPolygonF({{0.38, 0.05}, {0.38, -0.42}, {0.68, -0.42}, {0.78, -0.14}, {1.08, -0.08}, {1.08, 0.14}}));
    // The second barrel is shifted slightly so that both can be seen from the side. The mounting
    // follows and hides their lower ends.
    for (int gun = 0; gun < 2; ++gun) b.barrel({-0.42 + gun * 0.10, -0.18 + gun * 0.05}, 0.72, 48, 0.055);
    b.body(QPolygonF({{-0.72, 0.04}, {-0.56, -0.30}, {-0.18, -0.30}, {-0.06, 0.04}}), 0.05);
    for (double x : {-0.78, -0.42, 0.78}) Wheel(b, {x, 0.32}, 0.20);
}

void DrawSled(UnitBrush& b) {
    b.line({-1.02, -0.62}, {-1.02, 0.10}, 0.06, -0.5);
    b.box(-1.0, -0.34, -0.60, -0.14, -0.2);
    b.body(
        QPolygonF({{-0.80, 0.24}, {-0.76, -0.18}, {-0.20, -0.34}, {0.34, -0.30}, {0.92, 0.06}, {0.92, 0.24}}),
        0.2);
    b.barrel({0.05, -0.42}, 0.42, 4, 0.05);
    b.box(-0.12, -0.50, 0.12, -0.30, 0);
    for (double x : {-0.58, 0.55}) {
        b.line({x, 0.22}, {x, 0.46}, 0.07);
        b.line({x - 0.38, 0.50}, {x + 0.34, 0.50}, 0.08, -0.3);
        // Continues from the front end of the runner and bends it upwards.
        b.line({x + 0.34, 0.50}, {x + 0.46, 0.40}, 0.08, -0.3);
    }
}

void DrawGun(UnitBrush& b, const GunShape& s) {
    b.line({-0.15, 0.34}, {-1.25, 0.58}, 0.10, -0.35);  // the trail
    b.barrel({-0.25, -0.02}, s.length, s.elevation, s.thick, s.brake);
    b.box(-0.42, -0.10, 0.18, 0.12, -0.1);
    if (s.shield) b.body(QPolygonF({{0.10, 0.30}, {0.02, -0.42}, {0.14, -0.42}, {0.24, 0.30}}), 0.08);
    Wheel(b, {0.02, 0.34}, s.wheel);
    // Only large wheels get spokes, six of them 60 degrees apart. They stop at 0.8 of the radius
    // to leave the rim whole.
    if (s.wheel > 0.25) {
        for (int spoke = 0; spoke < 6; ++spoke) {
            const double angle = spoke * M_PI / 3;
            b.line({0.02, 0.34},
                   QPointF(0.02, 0.34) + QPointF(std::cos(angle), std::sin(angle)) * s.wheel * 0.8, 0.025,
                   -0.3);
        }
    }
}

void DrawFlak(UnitBrush& b, double length, double thick, int barrels) {
    b.line({-0.85, 0.60}, {0.85, 0.60}, 0.10, -0.35);
    b.body(QPolygonF({{-0.30, 0.56}, {-0.14, 0.10}, {0.14, 0.10}, {0.30, 0.56}}), -0.1);
    // Each further barrel is shifted forwards and down to stay visible. Those longer than 0.9 get
    // a brake, and the box after them covers the breeches.
    for (int k = 0; k < barrels; ++k)
        b.barrel({-0.18 + k * 0.11, 0.12 + k * 0.05}, length, 48, thick, length > 0.9);
    b.box(-0.42, -0.02, 0.10, 0.24, 0.05);
    b.disc({-0.02, 0.12}, 0.11, -0.2);
}

void DrawRailwayGun(UnitBrush& b, double length) {
    b.barrel({-0.5, -0.12}, length, 24, 0.17);
    b.body(QPolygonF({{-0.8, 0.2}, {-0.6, -0.26}, {0.1, -0.26}, {0.4, 0.2}}), 0.1);
    b.box(-1.4, 0.14, 1.4, 0.34, -0.1);
    // Two groups of three wheels; their lowest point, 0.44 + 0.13 = 0.57, comes just above the
    // rail.
    for (double x : {-1.2, -0.9, -0.6, 0.6, 0.9, 1.2}) b.disc({x, 0.44}, 0.13, -0.4);
    b.line({-1.48, 0.6}, {1.48, 0.6}, 0.05, -0.7);
}

void DrawCarrier(UnitBrush& b, bool armoured) {
    // The men come before the hull, whose upper edge at -0.24 cuts off the lowest part of their
    // heads, so they seem to sit inside.
    for (double x : {-0.82, -0.44, -0.06}) {
        b.p().setPen(QPen(QColor("#15181a"), 0.03));
        b.p().setBrush(QColor("#d9b48f"));
        b.p().drawEllipse(QPointF(x, -0.34), 0.11, 0.13);
        QPainterPath helmet(QPointF(x - 0.17, -0.36));
        helmet.cubicTo({x - 0.16, -0.62}, {x + 0.18, -0.62}, {x + 0.19, -0.36});
        helmet.closeSubpath();
        b.body(helmet, -0.1);
    }
    if (armoured) b.barrel({0.1, -0.38}, 0.55, 4, 0.07);
    // One outline serves both kinds: the unarmoured one rises to a cab at -0.5, while the armoured
    // one stays level and slopes down to the bonnet.
    b.body(QPolygonF({{-1.15, 0.3},
                      {-1.2, -0.24},
                      {0.22, -0.24},
                      {0.42, armoured ? -0.24 : -0.5},
                      {0.66, armoured ? -0.04 : -0.44},
                      {0.74, -0.02},
                      {1.22, 0.06},
                      {1.24, 0.3}}));
    if (armoured) {
        TankShape run;
        run.length = 1.35;
        run.run = Shape::Run::Interleaved;
        run.wheels = 5;
        b.p().save();
        // Tracks centres its belt on 0, so the origin is moved to bring the belt of 1.35 under the
        // rear, from -1.175 to 0.175. The restore returns the front wheel to its place.
        b.p().translate(-0.5, 0);
        Tracks(b, run, 0.14, 0.62);
        b.p().restore();
    } else {
        for (double x : {-0.86, -0.4}) Wheel(b, {x, 0.38}, 0.21);
    }
    Wheel(b, {0.9, 0.38}, 0.23);
}

void DrawMortar(UnitBrush& b) {
    b.line({0.28, -0.10}, {0.55, 0.58}, 0.06);
    b.barrel({-0.42, 0.52}, 1.25, 52, 0.14);
    // The base plate is drawn last to cover the foot of the barrel.
    b.box(-0.72, 0.50, -0.18, 0.62, -0.2);
}

void DrawTrain(UnitBrush& b, bool armoured) {
    b.box(-1.42, -0.10, -0.52, 0.32, 0);
    b.box(-0.44, -0.18, 0.48, 0.32, 0.05);
    b.body(
        QPolygonF({{0.56, 0.32}, {0.56, -0.34}, {0.80, -0.34}, {0.80, -0.12}, {1.42, -0.12}, {1.46, 0.32}}),
        -0.15);
    b.box(1.16, -0.36, 1.28, -0.12, -0.3);
    // Armoured wagons carry a gun each, with its box drawn over the breech; the others show two
    // light panes each.
    if (armoured) {
        b.barrel({-0.86, -0.24}, 0.42, 4, 0.07);
        b.box(-1.16, -0.34, -0.80, -0.10, 0.08);
        b.barrel({0.16, -0.32}, 0.36, 8, 0.07);
        b.box(-0.16, -0.42, 0.20, -0.18, 0.08);
    } else {
        for (double x : {-1.22, -0.86, -0.28, 0.14}) b.box(x, -0.02, x + 0.22, 0.12, 0.6, 0);
    }
    // Three wheels under each of the two wagons and the engine, touching the top of the rail at
    // 0.51.
    for (double x : {-1.28, -1.0, -0.68, -0.30, 0.0, 0.32, 0.72, 0.98, 1.26}) b.disc({x, 0.40}, 0.11, -0.5);
    b.line({-1.48, 0.53}, {1.48, 0.53}, 0.04, -0.7);
}

}  // namespace art
