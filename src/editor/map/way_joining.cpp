// How a dragged way goes on: the piece that a hex turns into when the way leaves it through a side. Roads,
// railways and rivers share one table, written in the names of roads.
#include "core/world/way_pieces.h"
#include "editor/map/strokes.h"

#include <QHash>

#include <array>

namespace {

enum Side { N, NE, SE, S, SW, NW };
using Row = std::array<uint8_t, 6>;  // numbers of pieces by side; 0 where nothing fits

constexpr int kPieces[] = {1, 2, 3, 4, 5, 10, 11, 12, 13};
constexpr int kRailroads[] = {1, 4, 5, 2, 3, 8, 9, 6, 7};
constexpr int kRivers[] = {1, 4, 5, 2, 3, 9, 6, 7, 8};

//                               N   NE  SE  S   SW  NW
constexpr Row kLeaving[] = {/* 1*/ {1, 13, 12, 1, 11, 10},
                            /* 2*/ {0, 4, 3, 0, 3, 5},
                            /* 3*/ {0, 2, 5, 0, 4, 2},
                            /* 4*/ {11, 4, 3, 13, 4, 2},
                            /* 5*/ {12, 2, 5, 10, 3, 5},
                            /*10*/ {0, 0, 12, 1, 11, 5},
                            /*11*/ {1, 13, 0, 13, 4, 10},
                            /*12*/ {1, 13, 5, 10, 0, 10},
                            /*13*/ {11, 4, 12, 1, 11, 0}};
// The same for the last road of a stroke, with a town or harbour behind the side.
constexpr Row kToTown[] = {/* 1*/ {1, 13, 12, 1, 11, 10},
                           /* 2*/ {12, 4, 3, 0, 3, 5},
                           /* 3*/ {0, 2, 5, 10, 4, 2},
                           /* 4*/ {11, 4, 3, 13, 4, 2},
                           /* 5*/ {12, 2, 5, 10, 3, 5},
                           /*10*/ {0, 0, 0, 0, 3, 5},
                           /*11*/ {0, 0, 0, 0, 4, 2},
                           /*12*/ {0, 2, 5, 0, 0, 0},
                           /*13*/ {0, 0, 3, 0, 0, 0}};

struct Family {
    const char* name;
    const int (&numbers)[9];
};
constexpr Family kFamilies[] = {{"Road", kPieces}, {"Railroad", kRailroads}, {"River", kRivers}};

Symbol PieceAt(const Family& family, int number) {
    if (!number) return {};
    const auto place = std::find(std::begin(kPieces), std::end(kPieces), number) - std::begin(kPieces);
    return QString(family.name) + QString::number(family.numbers[place]);
}

Symbol Next(const Row (&table)[9], Symbol piece, int side) {
    if (side < 0) return {};
    for (const Family& family : kFamilies) {
        for (size_t place = 0; place < 9; ++place) {
            if (piece == PieceAt(family, kPieces[place])) return PieceAt(family, table[place][size_t(side)]);
        }
    }
    return {};
}

}  // namespace

Symbol JoinWay(Symbol piece, int side) {
    return Next(kLeaving, piece, side);
}

Symbol BendToTown(Symbol lastRoad, int side) {
    return Next(kToTown, lastRoad, side);
}
