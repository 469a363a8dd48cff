// The shapes of units, each from a few measures, so that a Tiger and a Sherman are told apart at a glance.
#pragma once

#include "brush.h"

#include <functional>

namespace art {

// Side views. They show a tank as people remember it rather than to scale.
struct TankShape {
    enum class Top { Turret, Casemate, Open, None } top = Top::Turret;
    enum class Form { Box, Round, Wedge } form = Form::Box;                // of the turret
    enum class Run { Small, Pairs, Large, Interleaved } run = Run::Small;  // the wheels
    int wheels = 6;
    double length = 1.9;   // of the hull
    double hull = 0.3;     // the hull's height over the tracks
    double slope = 0.3;    // of the hull's bow: 0 a box, 1 a wedge
    double turret = 0.45;  // half the turret's length
    double rise = 0.36;    // the turret's height
    double place = 0;      // of the turret: -1 the stern, 1 the bow
    double gun = 0.6, gunThick = 0.07, elevation = 0;
    int moreTurrets = 0;  // small ones on the hull
    bool brake = false, bustle = false, cupola = false, skirts = false, hullGun = false;
    bool highTracks = false;  // the tracks run around the hull
    bool tail = false, aerial = false, flame = false, rockets = false, flail = false;
};
struct CarShape {
    double length = 1.9, height = 0.16, gun = 0.4;
    int axles = 2;
    bool bonnet = false, open = false;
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
    // Squadrons painted noses, tails and wing tips: a band tells apart planes that look alike.
    enum class Band { None, Nose, Tail, Tips } band = Band::None;
    QColor bandColour;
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
    Guard,  // with a banner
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
void DrawCar(UnitBrush& b, const CarShape& shape);
void DrawTruckWithRockets(UnitBrush& b);
void DrawTowedRockets(UnitBrush& b);
void DrawFlakTruck(UnitBrush& b);
void DrawSled(UnitBrush& b);  // on skis, with a propeller
void DrawGun(UnitBrush& b, const GunShape& shape);
void DrawFlak(UnitBrush& b, double length, double thick, int barrels);
void DrawRailwayGun(UnitBrush& b, double length);
void DrawMortar(UnitBrush& b);
void DrawCarrier(UnitBrush& b, bool armoured);  // infantry in a half-track or a lorry
void DrawTrain(UnitBrush& b, bool armoured);

// A plane from above. `mark` draws the nation's mark on its wings, at (0, 0) in a circle of size 1.
void DrawPlane(UnitBrush& b, const PlaneShape& shape, const std::function<void(QPainter&)>& mark);
void DrawShip(UnitBrush& b, const ShipShape& shape);
void DrawSubmarine(UnitBrush& b, double length, bool deckGun);
void DrawBoat(UnitBrush& b, bool landing);
void DrawFreighter(UnitBrush& b);

void DrawTroopers(UnitBrush& b, Trooper kind, int count);
void DrawRider(UnitBrush& b);
void DrawMotorcycle(UnitBrush& b, bool bicycle);
void DrawStar(UnitBrush& b, QPointF at);  // of a commander

void DrawBuilding(UnitBrush& b, const QString& kind);

}  // namespace art
