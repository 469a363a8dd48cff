/*
 * Turns a dragged stroke into pieces of road, railway or river. StepTo takes the hexes one by one
 * and keeps a step for each, with the sides where the way enters and leaves and the tiles as they
 * were before. PieceFor picks a piece from these sides, and Draw writes it, turns it into a
 * crossing or leaves the hex alone. As the stroke goes on, the previous hex is drawn again because
 * it now has a side to leave by; if the stroke turns back, TakeBack restores the old tiles.
 */
#include "editor/map/way_strokes.h"

#include "board/tile_go.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/way_pieces.h"
#include "editor/map/hand.h"
#include "editor/map/strokes.h"
#include "host/input.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace {

// Clockwise from north. The columns of the tables, the bits of the side masks and Opposite all
// depend on this order.
enum Side { N, NE, SE, S, SW, NW };
using Row = std::array<uint8_t, 6>;  // numbers of pieces by side; 0 where none fits

// A number's place in this list is its row in both tables, so the three lists and the tables must
// keep the same order. The road piece 10 is in place 5, where railways have 8 and rivers 9.
constexpr int kPieces[] = {1, 2, 3, 4, 5, 10, 11, 12, 13};
constexpr int kRailroads[] = {1, 4, 5, 2, 3, 8, 9, 6, 7};
constexpr int kRivers[] = {1, 4, 5, 2, 3, 9, 6, 7, 8};

// By the piece on a hex: the piece that takes its place once the way leaves the hex by that side.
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
// The same for the last piece of a road, when a town or harbour lies behind that side.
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
    // A reference to exactly nine numbers: a list of another length wouldn't compile.
    const int (&numbers)[9];
};
constexpr Family kFamilies[] = {{"Road", kPieces}, {"Railroad", kRailroads}, {"River", kRivers}};

// Takes the number that roads use and gives the family's own name: 4 is in place 3, which for
// railways makes "Railroad2". The number must be 0 or one of kPieces.
Symbol PieceAt(const Family& family, int number) {
    if (!number) return {};
    const auto place = std::find(std::begin(kPieces), std::end(kPieces), number) - std::begin(kPieces);
    return QString(family.name) + QString::number(family.numbers[place]);
}

// Finds the row by the piece's name, then reads the column of the side. "Road2" leaving by NE
// gives "Road4"; "Railroad4" is in the same row and gives "Railroad2". Pieces outside the lists,
// such as forks, give none.
Symbol Next(const Row (&table)[9], Symbol piece, int side) {
    if (side < 0) return {};
    for (const Family& family : kFamilies) {
        for (size_t place = 0; place < 9; ++place) {
            if (piece == PieceAt(family, kPieces[place])) return PieceAt(family, table[place][size_t(side)]);
        }
    }
    return {};
}

enum class Way { Road, Railroad, River };

// Whatever is neither river nor railway counts as a road.
Way KindOf(Symbol piece) {
    const QString name = piece.text();
    return name.startsWith("River") || name.startsWith("EndRiver") ? Way::River
           : name.startsWith("Railroad")                           ? Way::Railroad
                                                                   : Way::Road;
}

const QList<WayPiece>& PiecesOf(Way way) {
    return way == Way::River      ? WayPieces::kRivers
           : way == Way::Railroad ? WayPieces::kRailroads
                                  : WayPieces::kRoads;
}

// A mask with one bit for each side: a way from N to S has bits 0 and 3, which is 9.
uint8_t SidesOf(Symbol piece, Way way) {
    const WayPieces::Sides& sides = WayPieces::SidesOf(piece);
    return way == Way::River ? sides.river : way == Way::Railroad ? sides.railroad : sides.road;
}

// SW is 4, and (4 + 3) % 6 is 1, which is NE.
constexpr int Opposite(int side) {
    return (side + 3) % 6;
}

// Hexes with towns, works and harbours stay as they are when a way comes to them.
bool IsTown(const Tile& tile) {
    // Capturable hexes at sea or for reinforcements don't count, so ways are drawn on them as
    // elsewhere.
    return tile.Capturable && !tile.IsReinforcementTile && tile.enumType != TileTypes::SEA;
}

// The sides by which the hex was already joined to a way of this kind.
uint8_t JoinedSides(const Tile& tile, Way way) {
    uint8_t joined = 0;
    const uint8_t sides = SidesOf(tile.Name, way);
    for (int side = 0; side < 6; ++side) {
        // At the edge of the map there may be no neighbour, and then the side isn't joined.
        const Tile* next =
            sides >> side & 1 ? Utils::FindNeighbour(TheMap(), tile.PosX, tile.PosY, side) : nullptr;
        // The neighbour's way has to reach back through the opposite side, or the neighbour has to
        // be a town. A loose end pointing at nothing doesn't make a fork.
        if (next && (IsTown(*next) || SidesOf(next->Name, way) >> Opposite(side) & 1))
            joined |= uint8_t(1 << side);
    }
    return joined;
}

bool HasOtherWay(const Tile& tile, Way way) {
    return std::ranges::any_of(std::array{Way::Road, Way::Railroad, Way::River},
                               [&](Way other) { return other != way && SidesOf(tile.Name, other); });
}

// The piece on which the two ways cross; none where there is no such piece.
Symbol Crossing(const Tile& before, Way way, uint8_t sides) {
    // Starts from the hex as it was and replaces only the sides of the way being drawn. Just two
    // kinds can cross: with all three present, or only one, the result is none.
    WayPieces::Sides all = WayPieces::SidesOf(before.Name);
    (way == Way::River ? all.river : way == Way::Railroad ? all.railroad : all.road) = sides;
    if (all.river && all.road && !all.railroad)
        return WayPieces::CrossingOf(WayPieces::kBridges, all.river, all.road);
    if (all.river && all.railroad && !all.road)
        return WayPieces::CrossingOf(WayPieces::kRailroadBridges, all.river, all.railroad);
    if (all.road && all.railroad && !all.river)
        return WayPieces::CrossingOf(WayPieces::kIntersections, all.road, all.railroad);
    return {};
}

}  // namespace

Symbol WayStroke::StepTo(TileGO& hex, std::vector<TileGO*>& changed) {
    // If the new hex is the step before the last, or borders on it, the last step was a detour and
    // is taken back. After A and B, going back to A removes B; going to C, which touches both,
    // also removes B and joins C to A directly. So the stroke makes no sharp corners.
    const auto isNear = [&](const TileGO& other) {
        return &other == &hex || std::ranges::count(other.tile->neighbours, hex.tile) > 0;
    };
    while (steps_.size() > 1 && isNear(*steps_[steps_.size() - 2].hex)) TakeBack(changed);
    // The pointer is still on the same hex. It is drawn again, as the Control key may have changed
    // meanwhile.
    if (!steps_.empty() && steps_.back().hex == &hex) return Draw(steps_.back(), changed);
    WayStep step{.hex = &hex};
    if (!steps_.empty()) {
        WayStep& last = steps_.back();
        // Only a first step can fail here for want of a piece, since it has to bend the picked
        // one. Later steps already have a side they came from.
        const int side = SideTowards(*last.hex, hex);
        // If the last piece can't go on to that side, it stays, and a new way begins here.
        if (side >= 0 && (last.cameFrom >= 0 || !Next(kLeaving, picked_, side).isNull())) {
            last.goesTo = side;
            step.cameFrom = Opposite(side);
            Draw(last, changed);
        }
    }
    steps_.push_back(std::move(step));
    // Must come before Draw, which reads the first remembered tile of the step.
    Remember(hex);
    return Draw(steps_.back(), changed);
}

void WayStroke::TakeBack(std::vector<TileGO*>& changed) {
    // Backwards, so that a hex remembered twice ends up in its oldest state.
    for (auto& [hex, before] : std::views::reverse(steps_.back().before)) {
        *hex->tile = before;
        changed.push_back(hex);
    }
    // Needs at least two steps, which the loop in StepTo ensures. The step before becomes the end
    // of the way again and loses its side to leave by.
    steps_.pop_back();
    steps_.back().goesTo = -1;
    Draw(steps_.back(), changed);
}

// Returns the chosen piece, not the name of a crossing made from it. Everything is judged by the
// remembered tile, so drawing a step again doesn't build on its own earlier result.
Symbol WayStroke::Draw(const WayStep& step, std::vector<TileGO*>& changed) const {
    const Symbol piece = PieceFor(step);
    const Tile& before = step.before.front().second;
    if (piece.isNull()) return step.hex->tile->Name;  // no piece joins these sides
    // With left Control held, the way is drawn over the town too.
    if (IsTown(before) && !Input::IsHeld(KeyCode::LeftControl)) return piece;
    const Symbol crossing = Crossing(before, KindOf(piece), SidesOf(piece, KindOf(piece)));
    Tile& tile = *step.hex->tile;
    // A single click has no sides and may replace another kind of way; a drag may not.
    const bool isDragged = step.cameFrom >= 0 || step.goesTo >= 0;
    if (isDragged && crossing.isNull() && HasOtherWay(before, KindOf(piece))) {
        // The old tile is put back, since an earlier draw of this step may have written a piece
        // here.
        tile = before;  // the other way isn't cut
        changed.push_back(step.hex);
        return piece;
    }
    const Symbol name = crossing.isNull() ? piece : crossing;
    // Nothing would change, so the hex isn't reported as changed.
    if (tile.Name == name && tile.Season == season_ && !tile.IsBridgeDestroyed) return piece;
    PaintKind(tile, kind_, season_);
    // Set after PaintKind, so that the name chosen here is the one that stays.
    tile.Name = name;
    // Freezing is kept only where the new piece still has a river.
    tile.CanFreezeInWinter = before.CanFreezeInWinter && WayPieces::SidesOf(name).river;
    changed.push_back(step.hex);
    return piece;
}

Symbol WayStroke::PieceFor(const WayStep& step) const {
    const Way way = KindOf(picked_);
    // A side of -1 means none and gives no bit, so it can't reach the shift.
    const auto bit = [](int side) { return side < 0 ? uint8_t(0) : uint8_t(1 << side); };
    const uint8_t wanted = bit(step.cameFrom) | bit(step.goesTo);
    // If another way ends or passes here, the piece becomes a fork, if there is one for these sides.
    const uint8_t joined = JoinedSides(step.before.front().second, way);
    // True if the hex is joined by a side that the stroke doesn't use. With N and S wanted (9) and
    // SE joined (4), a fork for 13 is looked for. A single click wants no side and never forks.
    if (wanted && joined & ~wanted) {
        const Symbol fork = WayPieces::PieceOf(PiecesOf(way), wanted | joined);
        if (!fork.isNull()) return fork;
    }
    // The first step: the picked piece as it is, or bent towards the side where the way leaves.
    if (step.cameFrom < 0) return step.goesTo < 0 ? picked_ : Next(kLeaving, picked_, step.goesTo);
    if (step.goesTo >= 0) return WayPieces::PieceOf(PiecesOf(way), wanted);
    // The end of the way runs straight on: entered from SW, it also gets NE.
    Symbol end = WayPieces::PieceOf(PiecesOf(way), wanted | bit(Opposite(step.cameFrom)));
    if (way != Way::Road || Input::IsHeld(KeyCode::LeftControl)) return end;
    // Each town is tried against the straight piece, not against an earlier bend. If several fit,
    // the last one found decides; if none does, the end stays straight.
    const Symbol straight = end;
    for (const TileGO* hex : FindNeighboursWithBrushSize(TheMap(), *step.hex, 2)) {
        if (!IsCityOrHarbour(*hex->tile)) continue;
        const Symbol bent = Next(kToTown, straight, SideTowards(*step.hex, *hex));
        if (!bent.isNull()) end = bent;
    }
    return end;
}
