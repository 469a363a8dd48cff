/*
 * Turns lists of sides into bit masks, so that a set of sides can be compared as one number. Masks
 * lead to a piece's name by a search through the tables, and a name leads back to its masks
 * through a hash built from the same tables on first use.
 */
#include "core/world/way_pieces.h"

#include <QHash>

namespace WayPieces {

uint8_t BitsOf(const QList<int>& sides) {
    uint8_t bits = 0;
    for (int side : sides) bits |= uint8_t(1 << side);
    return bits;
}

Symbol PieceOf(const QList<WayPiece>& pieces, uint8_t sides) {
    for (const WayPiece& piece : pieces) {
        if (BitsOf(piece.sides) == sides) return piece.name;
    }
    // An empty name tells the caller that no piece fits.
    return {};
}

Symbol CrossingOf(const QList<WayCrossing>& crossings, uint8_t under, uint8_t over) {
    for (const WayCrossing& crossing : crossings) {
        if (BitsOf(crossing.under) == under && BitsOf(crossing.over) == over) return crossing.name;
    }
    return {};
}

namespace {

QHash<Symbol, Sides> AllSides() {
    QHash<Symbol, Sides> all;
    const auto pieces = [&all](const QList<WayPiece>& list, uint8_t Sides::*way) {
        for (const WayPiece& piece : list) all[Symbol(piece.name)].*way = BitsOf(piece.sides);
    };
    const auto crossings = [&all](const QList<WayCrossing>& list, uint8_t Sides::*under,
                                  uint8_t Sides::*over) {
        for (const WayCrossing& crossing : list) {
            // A destroyed crossing keeps the sides of the whole one.
            for (const char* state : {"", " destroyed"}) {
                Sides& sides = all[Symbol(QString(crossing.name) + state)];
                // Joined, not assigned: for RailroadCross1 both ways are railways, so 9 and 18
                // must add up to 27.
                sides.*under |= BitsOf(crossing.under);
                sides.*over |= BitsOf(crossing.over);
            }
        }
    };
    pieces(kRoads, &Sides::road);
    pieces(kRailroads, &Sides::railroad);
    pieces(kRivers, &Sides::river);
    crossings(kBridges, &Sides::river, &Sides::road);
    crossings(kRailroadBridges, &Sides::river, &Sides::railroad);
    crossings(kIntersections, &Sides::road, &Sides::railroad);
    crossings(kRailroadCrossings, &Sides::railroad, &Sides::railroad);
    // The bare name is in no table; it counts as a straight north-south road.
    all[Symbol("Road")].road = BitsOf({0, 3});
    return all;
}

}  // namespace

const Sides& SidesOf(Symbol tileName) {
    static const QHash<Symbol, Sides> all = AllSides();
    static const Sides none;
    const auto found = all.constFind(tileName);
    return found == all.constEnd() ? none : *found;
}

}  // namespace WayPieces
