// Roads, railways and rivers are laid in pieces whose names tell which sides of the hex they join. Sides
// count clockwise: 0 north, 1 north-east, 2 south-east, 3 south, 4 south-west, 5 north-west.
#pragma once

#include "base/symbol.h"

#include <QList>

// One way through a hex. The order of the sides has no meaning, since they are compared as bits:
// {0, 2, 3} becomes 1 + 4 + 8 = 13.
struct WayPiece {
    const char* name;
    QList<int> sides;
};
// Two ways through one hex, compared separately, so swapping them gives another crossing.
struct WayCrossing {
    // The name of the whole crossing; SidesOf also knows it with " destroyed" after it, so that
    // form needs no entry.
    const char* name;
    // Which kind of way this is depends on the table that holds the entry.
    QList<int> under;
    QList<int> over;
};

namespace WayPieces {

// No two entries share a set of sides, so PieceOf has one answer at most. Two neighbouring sides
// alone, or three in a row, have no piece: a road to 0 and 1 finds nothing, while 0, 1 and 3 give
// Road7.
inline const QList<WayPiece> kRoads = {
    {"Road1", {0, 3}},     {"Road2", {1, 5}},     {"Road3", {2, 4}},     {"Road4", {1, 4}},
    {"Road5", {2, 5}},     {"Road6", {0, 2, 3}},  {"Road7", {0, 1, 3}},  {"Road8", {0, 3, 5}},
    {"Road9", {0, 3, 4}},  {"Road10", {3, 5}},    {"Road11", {0, 4}},    {"Road12", {0, 2}},
    {"Road13", {1, 3}},    {"Road14", {0, 2, 4}}, {"Road15", {1, 3, 5}}, {"Road16", {1, 2, 4}},
    {"Road17", {0, 1, 4}}, {"Road18", {1, 2, 5}}, {"Road19", {2, 3, 5}}, {"Road20", {1, 3, 4}},
    {"Road21", {1, 4, 5}}, {"Road22", {0, 2, 5}}, {"Road23", {2, 4, 5}}};
// The nine pairs of sides that aren't neighbours, without branches; a third side finds no piece.
inline const QList<WayPiece> kRailroads = {
    {"Railroad1", {0, 3}}, {"Railroad2", {1, 4}}, {"Railroad3", {2, 5}},
    {"Railroad4", {1, 5}}, {"Railroad5", {2, 4}}, {"Railroad6", {0, 2}},
    {"Railroad7", {1, 3}}, {"Railroad8", {3, 5}}, {"Railroad9", {0, 4}}};
// The same nine pairs, and six ends that reach one side each. The number of an end is not its
// side: EndRiver1 reaches side 3, which is bit 8.
inline const QList<WayPiece> kRivers = {
    {"River1", {0, 3}}, {"River2", {1, 4}}, {"River3", {2, 5}}, {"River4", {1, 5}}, {"River5", {2, 4}},
    {"River6", {0, 4}}, {"River7", {0, 2}}, {"River8", {1, 3}}, {"River9", {3, 5}}, {"EndRiver1", {3}},
    {"EndRiver2", {2}}, {"EndRiver3", {1}}, {"EndRiver4", {0}}, {"EndRiver5", {5}}, {"EndRiver6", {4}}};

// A river under a road.
inline const QList<WayCrossing> kBridges = {
    {"River2Bridge", {1, 4}, {2, 5}},  {"River3Bridge", {2, 5}, {1, 4}},  {"River4Bridge", {1, 5}, {0, 3}},
    {"River5Bridge", {2, 4}, {0, 3}},  {"River6Bridge", {0, 4}, {2, 5}},  {"River7Bridge", {0, 2}, {1, 4}},
    {"River8Bridge", {1, 3}, {2, 5}},  {"River9Bridge", {3, 5}, {1, 4}},  {"River10Bridge", {0, 3}, {1, 4}},
    {"River11Bridge", {0, 3}, {2, 5}}, {"River12Bridge", {1, 4}, {0, 3}}, {"River13Bridge", {2, 5}, {0, 3}},
    {"River14Bridge", {0, 3}, {2, 4}}, {"River15Bridge", {0, 3}, {1, 5}}};
// A river under a railway.
inline const QList<WayCrossing> kRailroadBridges = {
    {"River1BridgeRailroad", {1, 4}, {0, 3}},  {"River2BridgeRailroad", {1, 4}, {2, 5}},
    {"River3BridgeRailroad", {2, 5}, {1, 4}},  {"River4BridgeRailroad", {1, 5}, {0, 3}},
    {"River5BridgeRailroad", {2, 4}, {0, 3}},  {"River6BridgeRailroad", {0, 3}, {1, 4}},
    {"River7BridgeRailroad", {0, 3}, {2, 5}},  {"River8BridgeRailroad", {0, 4}, {2, 5}},
    {"River9BridgeRailroad", {0, 2}, {1, 4}},  {"River10BridgeRailroad", {1, 3}, {2, 5}},
    {"River11BridgeRailroad", {3, 5}, {1, 4}}, {"River12BridgeRailroad", {2, 5}, {0, 3}},
    {"River13BridgeRailroad", {0, 3}, {2, 4}}, {"River14BridgeRailroad", {0, 3}, {1, 5}}};
// A road under a railway.
inline const QList<WayCrossing> kIntersections = {
    {"Road1Intersection", {0, 3}, {2, 5}},  {"Road2Intersection", {0, 3}, {1, 4}},
    {"Road3Intersection", {1, 5}, {0, 3}},  {"Road4Intersection", {1, 4}, {0, 3}},
    {"Road5Intersection", {2, 5}, {0, 3}},  {"Road6Intersection", {2, 5}, {1, 4}},
    {"Road7Intersection", {2, 4}, {0, 3}},  {"Road8Intersection", {1, 4}, {2, 5}},
    {"Road9Intersection", {1, 5}, {2, 4}},  {"Road10Intersection", {3, 5}, {1, 4}},
    {"Road11Intersection", {0, 4}, {2, 5}}, {"Road12Intersection", {0, 2}, {1, 4}},
    {"Road13Intersection", {1, 3}, {2, 5}}, {"Road14Intersection", {2, 4}, {1, 5}},
    {"Road15Intersection", {0, 3}, {1, 5}}, {"Road16Intersection", {0, 3}, {2, 4}},
    {"Road17Intersection", {2, 5}, {1, 3}}, {"Road18Intersection", {1, 4}, {0, 2}},
    {"Road19Intersection", {2, 5}, {0, 4}}, {"Road20Intersection", {1, 4}, {3, 5}}};
// Two railways.
inline const QList<WayCrossing> kRailroadCrossings = {{"RailroadCross1", {0, 3}, {1, 4}},
                                                      {"RailroadCross2", {0, 3}, {2, 5}},
                                                      {"RailroadCross3", {1, 4}, {2, 5}}};

// The sides that a hex's road, railway or river reaches, one bit a side; 0 for names without one.
struct Sides {
    // Side n is bit n, so a road from north to south is 1 + 8 = 9. The two highest bits stay
    // clear.
    uint8_t road = 0;
    uint8_t railroad = 0;
    uint8_t river = 0;
};
// The reference points into a table that lasts as long as the program, so callers may hold on to
// it.
const Sides& SidesOf(Symbol tileName);
// Sides must be 0 to 5; one named twice changes nothing, and no sides give 0.
uint8_t BitsOf(const QList<int>& sides);

// The piece for exactly these sides; absent where there is none.
Symbol PieceOf(const QList<WayPiece>& pieces, uint8_t sides);
// Both masks must match exactly and in this order. Among the bridges, 18 under 36 is River2Bridge
// and 36 under 18 is River3Bridge; an unlisted pair gives an empty name.
Symbol CrossingOf(const QList<WayCrossing>& crossings, uint8_t under, uint8_t over);

}  // namespace WayPieces
