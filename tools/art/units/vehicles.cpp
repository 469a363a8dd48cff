// Side views of what rolls.
#include "shapes.h"

#include <algorithm>
#include <cmath>

namespace art {
namespace {

void Tracks(UnitBrush& b, double left, double right, double top, double bottom, int wheels, bool large) {
    QPainterPath belt;
    const double tall = bottom - top;
    belt.moveTo(left + tall * 0.35, top);
    belt.lineTo(right - tall * 0.35, top);
    belt.quadTo(right, top, right, top + tall * 0.42);
    belt.quadTo(right - tall * 0.1, bottom, right - tall * 0.75, bottom);
    belt.lineTo(left + tall * 0.75, bottom);
    belt.quadTo(left + tall * 0.1, bottom, left, top + tall * 0.42);
    belt.quadTo(left, top, left + tall * 0.35, top);
    b.body(belt, -0.55);
    const double size = large ? tall * 0.36 : tall * 0.25;
    const double first = left + tall * 0.72, step = (right - left - tall * 1.44) / std::max(1, wheels - 1);
    for (int wheel = 0; wheel < wheels; ++wheel)
        b.disc({first + wheel * step, bottom - size * 1.05}, size, -0.12);
    b.disc({left + tall * 0.32, top + tall * 0.42}, tall * 0.2, -0.2);
    b.disc({right - tall * 0.32, top + tall * 0.42}, tall * 0.2, -0.2);
}

void Wheel(UnitBrush& b, QPointF at, double size) {
    b.disc(at, size, -0.7);
    b.disc(at, size * 0.5, 0.05);
}

}  // namespace

void DrawTank(UnitBrush& b, const TankShape& s) {
    // A long gun moves the tank back, and a very long one away from us.
    const double muzzle =
        s.length / 2 * (s.turret == TankShape::Turret::Full ? s.turretPlace : 0.3) + 0.3 + s.gun;
    const double over = std::max(0.0, muzzle - s.length / 2), scale = std::min(1.0, 2.85 / (s.length + over));
    b.p().scale(scale, scale);
    b.p().translate(-over / 2, 0);
    const double half = s.length / 2, deck = 0.18 - s.height * 0.30;
    const double gunY = deck - 0.17 * s.turretSize;
    if (s.turret == TankShape::Turret::Casemate) {
        b.barrel({half * 0.55, deck - 0.10}, s.gun, 0, s.gunThick, s.brake);
        b.body(QPolygonF({{-half * 0.78, deck + 0.1},
                          {-half * 0.62, deck - 0.30 * s.turretSize},
                          {half * 0.30, deck - 0.30 * s.turretSize},
                          {half * (0.62 + s.slope * 0.2), deck + 0.1}}));
    }
    if (s.turret == TankShape::Turret::Open) {
        b.barrel({half * 0.05, deck - 0.22}, s.gun, s.elevation, s.gunThick, s.brake);
        b.body(QPolygonF({{-half * 0.85, deck + 0.1},
                          {-half * 0.80, deck - 0.34},
                          {half * 0.12, deck - 0.34},
                          {half * 0.28, deck + 0.1}}),
               0.05);
        b.line({-half * 0.7, deck - 0.22}, {half * 0.05, deck - 0.22}, 0.03, -0.4);
    }
    b.body(QPolygonF({{-half * 0.98, 0.2},
                      {-half * 0.95, deck + 0.06},
                      {-half * 0.80, deck},
                      {half * (0.86 - s.slope * 0.42), deck},
                      {half * 0.99, 0.12},
                      {half * 0.94, 0.24}}));
    if (s.hullGun) b.barrel({half * 0.72, deck + 0.12}, 0.42, 0, 0.10);
    Tracks(b, -half, half, 0.08, 0.62, s.wheels, s.largeWheels);
    if (s.skirts) b.box(-half * 0.86, 0.06, half * 0.80, 0.32, 0.04);
    if (s.turret == TankShape::Turret::Full) {
        const double x = half * s.turretPlace, w = 0.46 * s.turretSize, h = 0.34 * s.turretSize;
        b.barrel({x + w * 0.7, gunY}, s.gun, 0, s.gunThick, s.brake);
        b.body(QPolygonF({{x - w * 1.05, deck - h * 0.15},
                          {x - w * (0.95 - s.slope * 0.2), deck - h},
                          {x + w * (0.75 - s.slope * 0.25), deck - h},
                          {x + w, deck - h * 0.45},
                          {x + w * 0.92, deck},
                          {x - w * 0.9, deck}}),
               0.06);
        b.box(x - w * 0.55, deck - h - 0.09, x - w * 0.05, deck - h + 0.01, 0.1);
    }
    if (s.rockets) {
        for (int row = 0; row < 3; ++row)
            b.box(-0.55, deck - 0.68 - row * 0.09, 0.35, deck - 0.60 - row * 0.09, -0.1, 0);
    }
    if (s.flail) {
        b.line({half, 0.1}, {half + 0.30, 0.16}, 0.06);
        b.disc({half + 0.32, 0.18}, 0.13, -0.3);
        for (int chain = 0; chain < 5; ++chain)
            b.line({half + 0.32, 0.18}, {half + 0.22 + chain * 0.07, 0.58}, 0.03);
    }
}

void DrawCar(UnitBrush& b, bool armed, double gun, int axles) {
    b.body(QPolygonF({{-0.95, 0.25},
                      {-0.92, -0.12},
                      {-0.60, -0.22},
                      {0.28, -0.22},
                      {0.55, -0.04},
                      {0.95, 0.04},
                      {0.98, 0.25}}));
    if (armed) {
        b.barrel({0.18, -0.36}, gun, 0, 0.06);
        b.body(QPolygonF({{-0.38, -0.22}, {-0.30, -0.50}, {0.14, -0.50}, {0.26, -0.22}}), 0.06);
    }
    for (int axle = 0; axle < axles; ++axle)
        Wheel(b, {-0.62 + axle * 1.28 / std::max(1, axles - 1), 0.34}, 0.235);
}

void DrawTruckWithRockets(UnitBrush& b) {
    b.box(-1.05, 0.0, 1.05, 0.2, -0.2);
    b.body(
        QPolygonF({{0.38, 0.05}, {0.38, -0.42}, {0.68, -0.42}, {0.78, -0.14}, {1.08, -0.08}, {1.08, 0.14}}));
    b.p().save();
    b.p().translate(-0.30, -0.14);
    b.p().rotate(-24);
    for (int rail = 0; rail < 3; ++rail)
        b.box(-0.72, -0.30 + rail * 0.13, 0.72, -0.23 + rail * 0.13, -0.05, 0);
    b.p().restore();
    b.line({-0.55, 0.05}, {-0.35, -0.12}, 0.07);
    for (double x : {-0.78, -0.42, 0.78}) Wheel(b, {x, 0.32}, 0.20);
}

void DrawFlakTruck(UnitBrush& b) {
    b.box(-1.05, 0.02, 1.05, 0.2, -0.2);
    b.body(
        QPolygonF({{0.38, 0.05}, {0.38, -0.42}, {0.68, -0.42}, {0.78, -0.14}, {1.08, -0.08}, {1.08, 0.14}}));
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
        b.line({x + 0.34, 0.50}, {x + 0.46, 0.40}, 0.08, -0.3);
    }
}

void DrawGun(UnitBrush& b, const GunShape& s) {
    b.line({-0.15, 0.34}, {-1.25, 0.58}, 0.10, -0.35);  // the trail
    b.barrel({-0.25, -0.02}, s.length, s.elevation, s.thick, s.brake);
    b.box(-0.42, -0.10, 0.18, 0.12, -0.1);
    if (s.shield) b.body(QPolygonF({{0.10, 0.30}, {0.02, -0.42}, {0.14, -0.42}, {0.24, 0.30}}), 0.08);
    Wheel(b, {0.02, 0.34}, s.wheel);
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
    for (int k = 0; k < barrels; ++k)
        b.barrel({-0.18 + k * 0.11, 0.12 + k * 0.05}, length, 48, thick, length > 0.9);
    b.box(-0.42, -0.02, 0.10, 0.24, 0.05);
    b.disc({-0.02, 0.12}, 0.11, -0.2);
}

void DrawMortar(UnitBrush& b) {
    b.line({0.28, -0.10}, {0.55, 0.58}, 0.06);
    b.barrel({-0.42, 0.52}, 1.25, 52, 0.14);
    b.box(-0.72, 0.50, -0.18, 0.62, -0.2);
}

void DrawTrain(UnitBrush& b, bool armoured) {
    b.box(-1.42, -0.10, -0.52, 0.32, 0);
    b.box(-0.44, -0.18, 0.48, 0.32, 0.05);
    b.body(
        QPolygonF({{0.56, 0.32}, {0.56, -0.34}, {0.80, -0.34}, {0.80, -0.12}, {1.42, -0.12}, {1.46, 0.32}}),
        -0.15);
    b.box(1.16, -0.36, 1.28, -0.12, -0.3);
    if (armoured) {
        b.barrel({-0.86, -0.24}, 0.42, 4, 0.07);
        b.box(-1.16, -0.34, -0.80, -0.10, 0.08);
        b.barrel({0.16, -0.32}, 0.36, 8, 0.07);
        b.box(-0.16, -0.42, 0.20, -0.18, 0.08);
    } else {
        for (double x : {-1.22, -0.86, -0.28, 0.14}) b.box(x, -0.02, x + 0.22, 0.12, 0.6, 0);
    }
    for (double x : {-1.28, -1.0, -0.68, -0.30, 0.0, 0.32, 0.72, 0.98, 1.26}) b.disc({x, 0.40}, 0.11, -0.5);
    b.line({-1.48, 0.53}, {1.48, 0.53}, 0.04, -0.7);
}

}  // namespace art
