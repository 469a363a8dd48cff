#include "way_layer.h"

#include "core/world/hex_layout.h"
#include "core/world/way_pieces.h"

#include <queue>

#include <bit>
#include <unordered_map>

namespace {

using WayPieces::BitsOf;

QString CrossingOf(const QList<WayCrossing>& crossings, uint8_t under, uint8_t over) {
    for (const WayCrossing& crossing : crossings) {
        if (BitsOf(crossing.under) == under && BitsOf(crossing.over) == over) return crossing.name;
    }
    return {};
}

// The piece that shows most of the sides; the rest joins it from next door.
QString BestOf(const QList<WayPiece>& pieces, uint8_t sides) {
    QString best;
    int most = 0;
    for (const WayPiece& piece : pieces) {
        const uint8_t bits = BitsOf(piece.sides);
        if ((bits & ~sides) == 0 && std::popcount(bits) > most) {
            most = std::popcount(bits);
            best = piece.name;
        }
    }
    return best;
}

// What the ground adds to the cost of a way; negative on water.
int GroundCost(char ground) {
    if (ground == '~' || ground == 'o') return -1;
    return ground == 'A' ? 12 : ground == 'm' ? 6 : ground == '.' ? 0 : 2;
}

// Sides between two, the shorter way round: 3 for a straight way.
int BendOf(int from, int to) {
    return std::min((from - to + 6) % 6, (to - from + 6) % 6);
}

}  // namespace

WayLayer::WayLayer(const BaseMap& map, const Grid<char>& settled)
    : map_(map), settled_(settled), hexes_(map.columns, map.rows) {}

int WayLayer::sideTowards(QPoint from, QPoint to) {
    for (int side = 0; side < 6; ++side) {
        if (HexLayout::Neighbour(from.x(), from.y(), side) == to) return side;
    }
    return -1;
}

void WayLayer::layRiver(const BaseMap::Course& river) {
    // A sharp bend has no piece: the river takes the short cut.
    QList<QPoint> course = river.hexes;
    for (qsizetype i = 1; i + 1 < course.size();) {
        if (sideTowards(course[i - 1], course[i + 1]) >= 0) {
            course.removeAt(i);
            i = std::max<qsizetype>(1, i - 1);
        } else {
            ++i;
        }
    }
    const auto isWater = [this](QPoint at) {
        const char mark = map_.terrain.at(at.x(), at.y());
        return mark == '~' || mark == 'o';
    };
    Grid<char> own(map_.columns, map_.rows);
    for (qsizetype i = 0; i < course.size(); ++i) {
        const QPoint at = course[i];
        Hex& hex = hexes_.at(at.x(), at.y());
        if (isWater(at) || settled_.at(at.x(), at.y()) || (hex.river && !own.at(at.x(), at.y()))) continue;
        own.at(at.x(), at.y()) = true;
        for (qsizetype next : {i - 1, i + 1}) {
            const int side = next < 0 || next >= course.size() ? -1 : sideTowards(at, course[next]);
            if (side >= 0) hex.river |= uint8_t(1 << side);
        }
    }
}

bool WayLayer::joins(QPoint place, int side, bool railway) const {
    const Hex& hex = hexes_.at(place.x(), place.y());
    const uint8_t own = railway ? hex.railroad : hex.road;
    if (!own || settled_.at(place.x(), place.y())) return true;
    for (int other = 0; other < 6; ++other) {
        if ((own >> other & 1) && BendOf(side, other) != 1) return true;
    }
    return false;
}

int WayLayer::cost(const Hex& hex, int from, int to, bool railway) const {
    const uint8_t way = uint8_t(1 << from | 1 << to);
    const uint8_t own = railway ? hex.railroad : hex.road, other = railway ? hex.road : hex.railroad;
    const int bend = BendOf(from, to);
    if ((own & way) == way) return 2;  // along a way that is there
    if (bend < 2) return -1;
    if (own) {
        // A junction: only on open ground, and no star of ways.
        return hex.river || other || std::popcount(uint8_t(own | way)) > 3 ? -1 : 14;
    }
    if (hex.river && other) return -1;
    if (hex.river) {
        const auto& bridges = railway ? WayPieces::kRailroadBridges : WayPieces::kBridges;
        return CrossingOf(bridges, hex.river, way).isNull() ? -1 : 16;
    }
    if (other) {
        const QString crossing = railway ? CrossingOf(WayPieces::kIntersections, other, way)
                                         : CrossingOf(WayPieces::kIntersections, way, other);
        return crossing.isNull() ? -1 : 14;
    }
    return bend == 3 ? 10 : 11;
}

QPoint WayLayer::endOf(QPoint place, bool railway) {
    if (settled_.at(place.x(), place.y())) return place;
    auto& forks = forks_[railway];
    if (const auto known = forks.constFind(place); known != forks.constEnd()) return *known;
    const auto open = [&](QPoint at) {
        const char ground = map_.terrain.contains(at.x(), at.y()) ? map_.terrain.at(at.x(), at.y()) : '~';
        if (ground == '~' || ground == 'o' || settled_.at(at.x(), at.y())) return false;
        const Hex& hex = hexes_.at(at.x(), at.y());
        return !hex.river && !(railway ? hex.road : hex.railroad);
    };
    QPoint best = place;
    for (int side = 0; side < 6 && !open(best); ++side)
        best = HexLayout::Neighbour(place.x(), place.y(), side);
    return forks[place] = open(best) ? best : place;
}

QList<QPoint> WayLayer::findWay(const BaseMap::Course& course, bool railway) {
    const QPoint start = endOf(course.hexes.first(), railway), goal = endOf(course.hexes.last(), railway);
    Grid<uint8_t> wanted(map_.columns, map_.rows);
    QRect room(start, start);
    for (QPoint at : course.hexes) {
        wanted.at(at.x(), at.y()) = 1;
        room |= QRect(at, at);
    }
    room = room.adjusted(-5, -5, 5, 5) & QRect(0, 0, map_.columns, map_.rows);

    // Search over hexes with the side they were entered by, for the piece depends on both ends.
    struct Step {
        int cost;
        QPoint at;
        int entry;
        bool operator<(const Step& other) const { return cost > other.cost; }
    };
    const auto key = [this](QPoint at, int entry) { return (at.x() * map_.rows + at.y()) * 7 + entry + 1; };
    std::unordered_map<int, std::pair<int, int>> best;  // cost, and the state it was reached from
    std::priority_queue<Step> open;
    open.push({0, start, -1});
    best[key(start, -1)] = {0, -1};
    while (!open.empty() && open.top().at != goal) {
        const Step step = open.top();
        open.pop();
        const int state = key(step.at, step.entry);
        if (best[state].first < step.cost) continue;
        const Hex& hex = hexes_.at(step.at.x(), step.at.y());
        const bool free = step.entry < 0 || settled_.at(step.at.x(), step.at.y());
        for (int side = 0; side < 6; ++side) {
            const QPoint next = HexLayout::Neighbour(step.at.x(), step.at.y(), side);
            if (!room.contains(next)) continue;
            const int ground = GroundCost(map_.terrain.at(next.x(), next.y()));
            const int entry = (side + 3) % 6;
            const int piece = free ? 8 : cost(hex, step.entry, side, railway);
            if (ground < 0 || piece < 0) continue;
            if (step.at == start && !joins(start, side, railway)) continue;
            if (next == goal && !joins(goal, entry, railway)) continue;
            const int total = step.cost + piece + ground + (wanted.at(next.x(), next.y()) ? 0 : 9);
            const auto [known, isNew] = best.try_emplace(key(next, entry), total, state);
            if (!isNew && known->second.first <= total) continue;
            known->second = {total, state};
            open.push({total, next, entry});
        }
    }
    QList<QPoint> way;
    if (open.empty()) return way;
    for (int state = key(goal, open.top().entry); state >= 0; state = best[state].second) {
        way.prepend({state / 7 / map_.rows, state / 7 % map_.rows});
    }
    return way;
}

bool WayLayer::lay(const BaseMap::Course& course, bool railway) {
    if (course.hexes.size() < 2) return true;
    const QList<QPoint> way = findWay(course, railway);
    for (qsizetype i = 0; i < way.size(); ++i) {
        if (settled_.at(way[i].x(), way[i].y())) continue;
        Hex& hex = hexes_.at(way[i].x(), way[i].y());
        for (qsizetype next : {i - 1, i + 1}) {
            if (next < 0 || next >= way.size()) continue;
            (railway ? hex.railroad : hex.road) |= uint8_t(1 << sideTowards(way[i], way[next]));
        }
    }
    return !way.isEmpty();
}

void WayLayer::trim() {
    const QRect inland(1, 1, map_.columns - 2, map_.rows - 2);
    for (int column = 0; column < map_.columns; ++column) {
        for (int row = 0; row < map_.rows; ++row) {
            for (uint8_t Hex::*way : {&Hex::road, &Hex::railroad}) {
                QPoint end(column, row);
                while (inland.contains(end) && !settled_.at(end.x(), end.y())) {
                    uint8_t& sides = hexes_.at(end.x(), end.y()).*way;
                    if (std::popcount(sides) != 1) break;
                    const int side = std::countr_zero(sides);
                    end = HexLayout::Neighbour(end.x(), end.y(), side);
                    uint8_t& before = hexes_.at(end.x(), end.y()).*way;
                    const auto rest = uint8_t(before & ~(1 << (side + 3) % 6));
                    sides = 0;
                    // What stays must have a piece.
                    if (std::popcount(rest) == 2 && BestOf(WayPieces::kRoads, rest).isEmpty()) break;
                    before = rest;
                }
            }
        }
    }
}

QString WayLayer::pieceAt(int column, int row) const {
    const Hex& hex = hexes_.at(column, row);
    if (hex.river && hex.road) return CrossingOf(WayPieces::kBridges, hex.river, hex.road);
    if (hex.river && hex.railroad) return CrossingOf(WayPieces::kRailroadBridges, hex.river, hex.railroad);
    if (hex.river) return BestOf(WayPieces::kRivers, hex.river);
    if (hex.road && hex.railroad) return CrossingOf(WayPieces::kIntersections, hex.road, hex.railroad);
    if (hex.road) return BestOf(WayPieces::kRoads, hex.road);
    return hex.railroad ? BestOf(WayPieces::kRailroads, hex.railroad) : QString();
}
