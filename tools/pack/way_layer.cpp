/*
 * Turns the courses of rivers, roads and railways into sides of hexes, from which a piece is then
 * chosen for each hex. Rivers have to be laid first, since layRiver() pays no heed to roads, while
 * the search for a road or railway looks for a bridge where a river lies. For these, lay() may
 * shift the ends, lets Search find the cheapest way and marks the sides along it, which makes it
 * cheap for later ways to share its hexes. trim() comes last and clears dead ends. lay() leaves
 * settled hexes unmarked, so a way into a town shows on the hex beside it.
 */
#include "way_layer.h"

#include "core/world/hex_layout.h"
#include "core/world/way_pieces.h"

#include <queue>

#include <bit>
#include <unordered_map>

namespace {

using WayPieces::BitsOf;
using WayPieces::CrossingOf;

// The piece that shows most of these sides; for the others the pieces of the neighbours have to do.
QString BestOf(const QList<WayPiece>& pieces, uint8_t sides) {
    QString best;
    int most = 0;
    for (const WayPiece& piece : pieces) {
        const uint8_t bits = BitsOf(piece.sides);
        // A piece with a side that is not asked for is out. Of equals the first in the list wins,
        // and without sides the name stays null.
        if ((bits & ~sides) == 0 && std::popcount(bits) > most) {
            most = std::popcount(bits);
            best = piece.name;
        }
    }
    return best;
}

// The piece that shows all these sides; null where there is none. A third railway joins two that run straight
// as a crossing does, whose fourth arm is a siding.
QString PieceOf(uint8_t sides, bool railway) {
    const Symbol piece = WayPieces::PieceOf(railway ? WayPieces::kRailroads : WayPieces::kRoads, sides);
    if (!piece.isNull() || !railway || std::popcount(sides) < 3) return piece;
    for (const WayCrossing& crossing : WayPieces::kRailroadCrossings) {
        // The crossing may have an arm to spare but must cover every side asked for: for sides 0,
        // 1 and 3, one that joins 0-3 and 1-4 will do, with 4 as the siding.
        if ((sides & ~(BitsOf(crossing.under) | BitsOf(crossing.over))) == 0) return crossing.name;
    }
    return {};
}

// What the ground adds to the cost of a way; negative on water.
int GroundCost(char ground) {
    if (ground == '~' || ground == 'o') return -1;
    return ground == 'A' ? 12 : ground == 'm' ? 6 : ground == '.' ? 0 : 2;
}

constexpr int kTownFirst = 1000;  // a town comes before any number of ways that meet in a hex

// How many sides lie between two, the shorter way round: 3 for a straight way.
int BendOf(int from, int to) {
    // Adding 6 keeps the remainder from going negative: from 0 to 5 the two counts are 1 and 5, so
    // the bend is 1, a sharp one.
    return std::min((from - to + 6) % 6, (to - from + 6) % 6);
}

}  // namespace

// Both references are kept, so map and settled must outlive the layer. Traffic is counted from the
// map's own lists before anything is laid, so the choice of forks in endOf() does not depend on
// how much traffic has been laid yet.
WayLayer::WayLayer(const BaseMap& map, const Grid<char>& settled)
    : map_(map), settled_(settled), hexes_(map.columns, map.rows) {
    for (const bool railway : {false, true}) {
        auto& traffic = traffic_[railway] = Grid<int>(map.columns, map.rows);
        for (const auto& course : railway ? map.railways : map.roads) {
            for (QPoint at : course.hexes) ++traffic.at(at.x(), at.y());
        }
    }
}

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
        // If the hexes before and after touch, the one between is needless. Dropping it can make a
        // new sharp bend one hex back, hence the step back; both ends of the river stay.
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
        // A river leaves out water, towns and hexes of a river laid before, but its hex beside
        // them still gets a side towards them, so the two appear joined.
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
    const uint8_t own = railway ? hex.railroad : hex.road, other = railway ? hex.road : hex.railroad;
    const auto joined = uint8_t(own | 1 << side);
    if (settled_.at(place.x(), place.y()) || joined == own) return true;
    // A first side is allowed even if no piece shows it alone: a later way may complete it, or
    // trim() clears it.
    return !hex.river && !other && (!own || !PieceOf(joined, railway).isNull());
}

int WayLayer::cost(const Hex& hex, int from, int to, bool railway) const {
    const uint8_t way = uint8_t(1 << from | 1 << to);
    const uint8_t own = railway ? hex.railroad : hex.road, other = railway ? hex.road : hex.railroad;
    const int bend = BendOf(from, to);
    // This stands before the test for sharp bends, so two neighbouring sides of a junction may be
    // travelled though a new way could not turn so. The low price draws ways together: five shared
    // hexes cost as much as one new straight one.
    if ((own & way) == way) return 2;  // a way that is there already
    if (bend < 2) return -1;
    if (own) {
        // A junction is only possible on open ground.
        return hex.river || other || PieceOf(uint8_t(own | way), railway).isNull() ? -1 : 14;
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
    // Remembered for each kind, so that all ways to a fork go to the same hex even after the
    // ground around it has filled up.
    auto& forks = forks_[railway];
    if (const auto known = forks.constFind(place); known != forks.constEnd()) return *known;
    const auto open = [&](QPoint at) {
        const char ground = map_.terrain.contains(at.x(), at.y()) ? map_.terrain.at(at.x(), at.y()) : '~';
        if (ground == '~' || ground == 'o' || settled_.at(at.x(), at.y())) return false;
        const Hex& hex = hexes_.at(at.x(), at.y());
        return !hex.river && !(railway ? hex.road : hex.railroad);
    };
    // Railways branch best in a town; else the fork goes where most ways want to pass.
    QPoint best = place;
    // What a neighbour has to beat. An open fork of roads stays, one of railways yields just to a
    // town that railways want, and a blocked one to any usable hex.
    int most = open(place) ? (railway ? kTownFirst : INT_MAX) : 0;
    for (int side = 0; side < 6; ++side) {
        const QPoint next = HexLayout::Neighbour(place.x(), place.y(), side);
        if (!map_.terrain.contains(next.x(), next.y())) continue;
        const bool isTown = settled_.at(next.x(), next.y());
        int use = traffic_[railway].at(next.x(), next.y());
        // A town with 3 ways scores 1003 and an open hex with 3 scores 4. An open hex that no way
        // wants still gets 1, enough to beat a blocked fork, and anything else falls to 0.
        use += isTown && use ? kTownFirst : open(next) ? 1 : -use;
        if (use <= most) continue;
        most = use;
        best = next;
    }
    return forks[place] = best;
}

int WayLayer::crowding(QPoint town, int side) const {
    if (!settled_.at(town.x(), town.y())) return 0;
    int railways = 0;
    for (int other = 0; other < 6; ++other) {
        const QPoint next = HexLayout::Neighbour(town.x(), town.y(), other);
        if (!map_.terrain.contains(next.x(), next.y())) continue;
        // lay() marks no sides on the town itself, so the neighbour is asked whether its railway
        // leads back here.
        if (!(hexes_.at(next.x(), next.y()).railroad >> (other + 3) % 6 & 1)) continue;
        if (other == side) return 0;
        ++railways;
    }
    // A fourth side costs as much extra as four new straight pieces, while a side that has a
    // railway already adds nothing.
    return railways < 3 ? 0 : 40;
}

QSet<QPoint> WayLayer::endsNear(QPoint place, bool railway) const {
    QSet<QPoint> ends{place};
    if (settled_.at(place.x(), place.y())) return ends;
    QList<QPoint> open{place};
    // Follows laid ways for at most three hexes and not on through a town, so a new way can join
    // an old one shortly before the fork.
    for (int step = 0; step < 3; ++step) {
        QList<QPoint> next;
        for (QPoint at : open) {
            const Hex& hex = hexes_.at(at.x(), at.y());
            for (int side = 0; side < 6; ++side) {
                const QPoint along = HexLayout::Neighbour(at.x(), at.y(), side);
                if (!((railway ? hex.railroad : hex.road) >> side & 1) || ends.contains(along)) continue;
                ends.insert(along);
                if (!settled_.at(along.x(), along.y())) next << along;
            }
        }
        open = next;
    }
    return ends;
}

// Looks for the cheapest way. A state is a hex with the side by which it was entered, since the piece on it
// depends on both ends.
class WayLayer::Search {
  public:
    Search(const WayLayer& layer, const BaseMap::Course& course, bool railway, bool mayCrossItself)
        : layer_(layer),
          railway_(railway),
          mayCrossItself_(mayCrossItself),
          wanted_(course.hexes.begin(), course.hexes.end()),
          goals_(layer.endsNear(course.hexes.last(), railway)) {
        for (QPoint at : course.hexes) room_ |= QRect(at, at);
        room_ = room_.adjusted(-5, -5, 5, 5) & QRect(0, 0, layer.map_.columns, layer.map_.rows);
        // Every hex near the start is a start at no cost. One that is also a goal gives a way of a
        // single hex: lay() then marks nothing but reports success.
        for (QPoint at : layer.endsNear(course.hexes.first(), railway)) {
            open_.push({0, at, kStart});
            reached_[stateOf(at, kStart)] = {0, kNowhere};
        }
    }

    QList<QPoint> find() {
        // No step has a negative cost, so the first goal to come to the top is the cheapest. It
        // stays in the queue for the walk back below, and an empty queue means that there is no
        // way. Queue and states are not reset, so a Search is good for one call.
        while (!open_.empty() && !arrives(open_.top())) {
            const Step step = open_.top();
            open_.pop();
            // A cheaper way to this state turned up after the step was queued.
            if (reached_[stateOf(step.at, step.entry)].cost < step.cost) continue;
            for (int side = 0; side < 6; ++side) goOn(step, side);
        }
        QList<QPoint> way;
        if (open_.empty()) return way;
        for (int state = stateOf(open_.top().at, open_.top().entry); state != kNowhere;
             state = reached_[state].from) {
            way.prepend(placeOf(state));
        }
        return way;
    }

  private:
    static constexpr int kStart = -1;    // in place of the side by which a hex was entered
    static constexpr int kNowhere = -1;  // in place of a state

    struct Step {
        int cost;
        QPoint at;
        int entry;
        bool operator<(const Step& other) const { return cost > other.cost; }
    };
    struct Reached {
        int cost;
        int from;  // the last state on the way
    };

    // A hex and the side by which it was entered, in one number.
    int stateOf(QPoint at, int entry) const { return (at.x() * layer_.map_.rows + at.y()) * 7 + entry + 1; }
    // Undoes stateOf(): with 10 rows, hex (2, 3) entered by side 4 is 23 * 7 + 5 = 166, and 166 /
    // 7 = 23 gives back 2 and 3.
    QPoint placeOf(int state) const { return {state / 7 / layer_.map_.rows, state / 7 % layer_.map_.rows}; }

    // goOn() prices the piece on a hex when the way leaves it, so the piece on the last one has to
    // be checked here.
    bool arrives(const Step& step) const {
        return goals_.contains(step.at) &&
               (step.entry == kStart || layer_.joins(step.at, step.entry, railway_));
    }

    bool hasPassed(int state, QPoint at) {
        while (state != kNowhere && placeOf(state) != at) state = reached_[state].from;
        return state != kNowhere;
    }

    void goOn(const Step& step, int side) {
        const QPoint next = HexLayout::Neighbour(step.at.x(), step.at.y(), side);
        if (!room_.contains(next)) return;
        const bool isStart = step.entry == kStart;
        const bool isFree = isStart || layer_.settled_.at(step.at.x(), step.at.y());
        const int ground = GroundCost(layer_.map_.terrain.at(next.x(), next.y()));
        const int piece =
            isFree ? 8 : layer_.cost(layer_.hexes_.at(step.at.x(), step.at.y()), step.entry, side, railway_);
        // The first hex has no side of entry and so no bend to price; joins() tells whether the
        // way may set out by this side.
        if (ground < 0 || piece < 0 || (isStart && !layer_.joins(step.at, side, railway_))) return;
        const int state = stateOf(step.at, step.entry), entry = (side + 3) % 6;
        if (!mayCrossItself_ && hasPassed(state, next)) return;
        // Going straight on over a fresh hex towards '.' ground costs 10 if the next hex is on the
        // course and 19 if it is off it.
        int cost = step.cost + piece + ground + (wanted_.contains(next) ? 0 : 9);
        if (railway_) cost += layer_.crowding(step.at, side) + layer_.crowding(next, entry);
        const auto [known, isNew] = reached_.try_emplace(stateOf(next, entry), Reached{cost, state});
        if (!isNew && known->second.cost <= cost) return;
        known->second = {cost, state};
        open_.push({cost, next, entry});
    }

    const WayLayer& layer_;
    const bool railway_, mayCrossItself_;
    const QSet<QPoint> wanted_, goals_;
    QRect room_;
    std::unordered_map<int, Reached> reached_;
    std::priority_queue<Step> open_;
};

QList<QPoint> WayLayer::findWay(const BaseMap::Course& course, bool railway) const {
    // To get round a sharp bend a way may want to cross itself, for which there is no piece.
    const QList<QPoint> way = Search(*this, course, railway, true).find();
    // Hexes repeat when the way enters one by different sides. The second search walks back along
    // the way at each step to rule that out.
    const bool crossesItself = QSet<QPoint>(way.begin(), way.end()).size() < way.size();
    return crossesItself ? Search(*this, course, railway, false).find() : way;
}

bool WayLayer::lay(const BaseMap::Course& course, bool railway) {
    if (course.hexes.size() < 2) return true;
    BaseMap::Course moved = course;
    moved.hexes.first() = endOf(course.hexes.first(), railway);
    moved.hexes.last() = endOf(course.hexes.last(), railway);
    const QList<QPoint> way = findWay(moved, railway);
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
    for (int column = 0; column < map_.columns; ++column) {
        for (int row = 0; row < map_.rows; ++row) {
            for (const bool railway : {false, true}) {
                // Has to come before the loop: a way given an exit here has two sides and is no
                // dead end any more.
                leave({column, row}, railway);
                uint8_t Hex::*way = railway ? &Hex::railroad : &Hex::road;
                QPoint end(column, row);
                // Eats a dead end hex by hex until it meets a town or a hex that keeps two or more
                // sides, so a loose tail of any length goes in one run.
                while (!settled_.at(end.x(), end.y())) {
                    uint8_t& sides = hexes_.at(end.x(), end.y()).*way;
                    if (std::popcount(sides) != 1) break;
                    const int side = std::countr_zero(sides);
                    end = HexLayout::Neighbour(end.x(), end.y(), side);
                    sides = 0;
                    uint8_t& before = hexes_.at(end.x(), end.y()).*way;
                    before &= uint8_t(~(1 << (side + 3) % 6));
                    // A junction that loses an arm can be left with a sharp bend, as when sides 0,
                    // 1 and 3 lose 3.
                    if (std::popcount(before) == 2 && PieceOf(before, railway).isNull())
                        straighten(end, railway);
                }
            }
        }
    }
}

// Leads a way that turns back sharply through the two hexes beside the bend.
void WayLayer::straighten(QPoint bend, bool railway) {
    uint8_t Hex::*way = railway ? &Hex::railroad : &Hex::road;
    Hex& hex = hexes_.at(bend.x(), bend.y());
    for (int side = 0; side < 6; ++side) {
        const int next = (side + 1) % 6;
        if (!(hex.*way >> side & 1) || !(hex.*way >> next & 1)) continue;
        const QPoint one = HexLayout::Neighbour(bend.x(), bend.y(), side);
        const QPoint other = HexLayout::Neighbour(bend.x(), bend.y(), next);
        const auto turned = [&](QPoint at, int from, QPoint to) {
            Hex turned = hexes_.at(at.x(), at.y());
            turned.*way = uint8_t((turned.*way & ~(1 << from)) | 1 << sideTowards(at, to));
            return turned;
        };
        // Tried on copies: both neighbours must be settled or have a piece once they point at each
        // other, or the bend stays as it is. For sides 0 and 1, the first neighbour drops its side
        // 3 and the second its side 4.
        const Hex first = turned(one, (side + 3) % 6, other), second = turned(other, (next + 3) % 6, one);
        const auto fits = [&](QPoint at, const Hex& hex) {
            return settled_.at(at.x(), at.y()) || !pieceOf(hex).isNull();
        };
        if (!fits(one, first) || !fits(other, second)) return;
        hexes_.at(one.x(), one.y()) = first;
        hexes_.at(other.x(), other.y()) = second;
        hex.*way = 0;
        return;
    }
}

// A way that reaches the edge of the map goes on over it.
void WayLayer::leave(QPoint edge, bool railway) {
    Hex& hex = hexes_.at(edge.x(), edge.y());
    uint8_t& sides = railway ? hex.railroad : hex.road;
    if (std::popcount(sides) != 1 || settled_.at(edge.x(), edge.y())) return;
    for (int side = 0; side < 6; ++side) {
        const QPoint beyond = HexLayout::Neighbour(edge.x(), edge.y(), side);
        if (map_.terrain.contains(beyond.x(), beyond.y())) continue;
        const auto through = uint8_t(sides | 1 << side);
        // On the top edge, a way with side 3 alone goes out by side 0 as a straight one. The first
        // side off the map that gives a piece is taken.
        if (PieceOf(through, railway).isNull()) continue;
        sides = through;
        return;
    }
}

QString WayLayer::pieceOf(const Hex& hex) {
    if (hex.river && hex.road && hex.railroad) return {};
    if (hex.river && hex.road) return CrossingOf(WayPieces::kBridges, hex.river, hex.road);
    if (hex.river && hex.railroad) return CrossingOf(WayPieces::kRailroadBridges, hex.river, hex.railroad);
    if (hex.river) return BestOf(WayPieces::kRivers, hex.river);
    if (hex.road && hex.railroad) return CrossingOf(WayPieces::kIntersections, hex.road, hex.railroad);
    return hex.road ? PieceOf(hex.road, false) : PieceOf(hex.railroad, true);
}
