// The shapes of units, each from a few measures, so that a Tiger and a Sherman are told apart at a glance.
#pragma once

#include "brush.h"

#include <functional>

namespace art {

struct TankShape {
    enum class Turret { Full, Casemate, Open } turret = Turret::Full;
    double length = 1.9;  // of the hull
    double height = 1;    // of the hull over the tracks
    double slope = 0.5;   // of the armour: 0 a box, 1 a wedge
    double turretSize = 1;
    double turretPlace = 0;  // -1 the stern, 1 the bow
    double gun = 0.8;
    double gunThick = 0.07;
    double elevation = 0;
    bool brake = false, skirts = false, largeWheels = false, hullGun = false, rockets = false, flail = false;
    int wheels = 6;
};
struct GunShape {
    double length = 1.1, thick = 0.09, elevation = 8, wheel = 0.28;
    bool shield = true, brake = false;
};
struct PlaneShape {
    double span = 1.7, chord = 0.34, taper = 0.55, sweep = 0.06;  // of the wings
    double length = 1.45, width = 0.15;
    int engines = 1;
    enum class Wing { Square, Round, Ellipse, Cranked } wing = Wing::Round;
    bool radial = false;    // a blunt nose
    bool twinTail = false;  // two fins
    bool spats = false;     // wheels that stay out
    bool tailless = false, booms = false, jet = false, floats = false, biplane = false;
};
// Side views; the bow looks to the right.
struct ShipShape {
    double length = 2.7, height = 0.34;
    int turretsFore = 2, turretsAft = 2, funnels = 1;
    double turretSize = 0.17, tower = 0.7;
    bool flatDeck = false, pagoda = false, slantedFunnel = false;
};
enum class Trooper {
    Rifle,
    Heavy,
    Engineer,
    Mountain,
    Marine,
    Para,
    Militia,
    Partisan,
    Garrison,
    Ski,
    AntiTank,
    Officer
};

void DrawTank(UnitBrush& b, const TankShape& shape);
void DrawCar(UnitBrush& b, bool armed, double gun, int axles);
void DrawTruckWithRockets(UnitBrush& b);
void DrawFlakTruck(UnitBrush& b);
void DrawSled(UnitBrush& b);  // on skis, with a propeller
void DrawGun(UnitBrush& b, const GunShape& shape);
void DrawFlak(UnitBrush& b, double length, double thick, int barrels);
void DrawMortar(UnitBrush& b);
void DrawTrain(UnitBrush& b, bool armoured);

// From above; the nation's mark on its wings is drawn by the function, at (0, 0) in a circle of size 1.
void DrawPlane(UnitBrush& b, const PlaneShape& shape, const std::function<void(QPainter&)>& mark);
void DrawShip(UnitBrush& b, const ShipShape& shape);
void DrawSubmarine(UnitBrush& b, double length);
void DrawBoat(UnitBrush& b, bool landing);
void DrawFreighter(UnitBrush& b);

void DrawTroopers(UnitBrush& b, Trooper kind, int count);
void DrawRider(UnitBrush& b);
void DrawMotorcycle(UnitBrush& b, bool bicycle);
void DrawStar(UnitBrush& b, QPointF at);  // of a commander

void DrawBuilding(UnitBrush& b, const QString& kind);

}  // namespace art
