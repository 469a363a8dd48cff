/*
 * Lays railways between cities and factories. LayRailroads draws two nodes, lets RailroadBuilder
 * search a path between them, and LayRailroad turns the path into pieces, one hex at a time. The
 * builder keeps what it knows of each hex in a table, so hexes that change must be looked at again
 * before the next search. Pairs already joined are remembered in the map by a key that is the same
 * in both directions. The other functions run the same steps at once or manage those keys.
 */
#include "generator/railroads.h"

#include "base/log.h"
#include "base/priority_queue.h"
#include "base/random.h"
#include "core/world/ground.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "core/world/way_pieces.h"
#include "generator/ways.h"

#include <algorithm>
#include <array>

namespace RailroadGenerator {
namespace {

using namespace Ways;

constexpr int kMostAttempts = 1000;
constexpr int kMostSteps = 10'000;  // of one search
constexpr int kShortest = 6;        // from node to node
constexpr size_t kFewestTiles = 3;
constexpr float kDetour = 0.8f;  // a step costs up to so much more than 1, so that railways wind a little

bool IsRailroadNode(const Tile& tile) {
    return tile.enumType == TileTypes::CITY || tile.enumType == TileTypes::FACTORY;
}

// Nodes come first, so they count as open even when they are towns or already have a railway.
// Elsewhere an existing railway, a bridge or a town closes the hex, so a new line never runs over
// an old one between nodes.
bool IsTileOverridable(const Tile& tile) {
    static constexpr TileTypes kOpen[] = {TileTypes::RIVER,    TileTypes::PLAIN, TileTypes::MARSH,
                                          TileTypes::MOUNTAIN, TileTypes::HILL,  TileTypes::FOREST};
    if (IsRailroadNode(tile)) return true;
    if (tile.Railroad || tile.Bridge || tile.IsVictoryPoint) return false;
    return IsRoad(tile) || std::ranges::find(kOpen, tile.enumType) != std::end(kOpen);
}

// For each side by which a railway enters, the sides to which a piece leads it on
using Exits = std::array<uint8_t, 6>;

// The piece that leads a railway through a hex from side to side; absent where there is none.
Symbol GetPiece(const Tile& tile, uint8_t sides) {
    if (IsRoad(tile)) return WayPieces::CrossingOf(WayPieces::kIntersections, GetRoadAxis(tile), sides);
    if (IsRiver(tile)) return WayPieces::CrossingOf(WayPieces::kRailroadBridges, GetRiverAxis(tile), sides);
    return WayPieces::PieceOf(WayPieces::kRailroads, sides);
}

// Each entry is a set of bits, one for each exit. If a piece leads from side 0 to sides 2 and 3,
// exits[0] is 4 + 8 = 12.
Exits FindExits(const Tile& tile) {
    Exits exits{};
    for (int entry = 0; entry < 6; ++entry) {
        for (int exit = 0; exit < 6; ++exit) {
            if (!GetPiece(tile, GetKey(entry, exit)).isNull()) exits[size_t(entry)] |= uint8_t(1 << exit);
        }
    }
    return exits;
}

// What the search asks of a hex again and again, worked out once.
struct Ground {
    bool isOpen = false;
    bool isNode = false;
    bool isRoad = false;
    bool isRiver = false;
    Exits exits{};
    std::array<int8_t, 6> sides{};  // the side towards each neighbour
};

// Works out each hex once and then searches on these short records instead of the tiles.
class RailroadBuilder {
  public:
    explicit RailroadBuilder(Map& map) : map_(map), grounds_(map.links.size()) {
        for (const auto& tile : map.TilesTable) Look(*tile);
    }

    void Look(const Tile& tile) {
        Ground& ground = grounds_[size_t(tile.index)];
        // This resets the whole record, exits and sides included, so both have to be filled in
        // afterwards.
        ground = {IsTileOverridable(tile), IsRailroadNode(tile), IsRoad(tile), IsRiver(tile)};
        for (size_t i = 0; i < tile.neighbours.size(); ++i)
            ground.sides[i] = int8_t(GetHexDirection(tile, *tile.neighbours[i]));
        // A closed hex is not passed through, and a node can only be the start or the end of a
        // path. Neither needs exits.
        if (!ground.isOpen || ground.isNode) return;
        // Hexes with neither road nor river all take their piece from the same table, so their
        // exits are worked out a single time.
        static const Exits kOfPlainLand = FindExits(Tile());
        ground.exits = ground.isRoad || ground.isRiver ? FindExits(tile) : kOfPlainLand;
    }

    // The search runs over pairs of a hex and the side by which it was entered, since the piece depends on
    // both.
    std::vector<Tile*> FindRailroadPath(const Tile& start, const Tile& end, Random& dice) {
        nodes_.assign(1, {start.index, -1, -1, 0});
        open_.Clear();
        open_.Enqueue(0, float(GetDistance(start, end)));
        // Seven marks for each hex: one for each side of entry and one for the start, which has
        // none.
        expanded_.begin(grounds_.size() * 7);
        for (int step = 0; step < kMostSteps && open_.Count() > 0; ++step) {
            const int32_t at = open_.Dequeue();
            // A copy, because push_back below may move nodes_ while this node is still in use.
            const PathNode node = nodes_[size_t(at)];
            if (node.hex == end.index) return ReconstructPath(at);
            // Hex 10 entered by side 2 has mark 10 * 7 + 2 + 1 = 73, and the start has its hex
            // times 7. The same state may wait in the queue several times; the cheapest comes out
            // first and the others are dropped here.
            if (!expanded_.mark(node.hex * 7 + node.entry + 1)) continue;
            const auto neighbours = map_.links.of(node.hex);
            for (size_t i = 0; i < neighbours.size(); ++i) {
                const int32_t next = neighbours[i];
                const int exit = grounds_[size_t(node.hex)].sides[i];
                if (!LeadsOn(node, exit, next, end.index)) continue;
                // Draws once for each step that is allowed, so the order of neighbours also shapes
                // the path.
                const float cost = node.cost + 1 + dice.range(0.0f, kDetour);
                open_.Enqueue(int32_t(nodes_.size()), cost + float(GetDistance(map_.links.tile(next), end)));
                // The next hex is entered by the side opposite to the exit: leaving by side 4
                // means entering by (4 + 3) % 6 = 1.
                nodes_.push_back({next, at, (exit + 3) % 6, cost});
            }
        }
        return {};
    }

  private:
    struct PathNode {
        int32_t hex;
        int32_t parent;  // -1 for the start
        int entry;
        float cost;
    };

    bool LeadsOn(const PathNode& node, int exit, int32_t next, int32_t end) const {
        const Ground& here = grounds_[size_t(node.hex)];
        const Ground& there = grounds_[size_t(next)];
        // The start has no side of entry and may be left in any direction; elsewhere some piece
        // must join both sides.
        if (node.entry >= 0 && !(here.exits[size_t(node.entry)] >> exit & 1)) return false;
        // The end is accepted although it is a node, which the next test would refuse.
        if (next == end) return node.entry < 0 || !here.isRoad || !there.isRoad;
        // Two road hexes or two river hexes in a row are refused, so a railway crosses roads and
        // rivers but doesn't run along them.
        return there.isOpen && !there.isNode && !(here.isRoad && there.isRoad) &&
               !(here.isRiver && there.isRiver);
    }

    std::vector<Tile*> ReconstructPath(int32_t at) const {
        std::vector<Tile*> path;
        // Follows the parents back to the start, whose parent is -1, so the hexes come out in
        // reverse.
        for (; at >= 0; at = nodes_[size_t(at)].parent)
            path.push_back(&map_.links.tile(nodes_[size_t(at)].hex));
        std::reverse(path.begin(), path.end());
        return path;
    }

    Map& map_;
    std::vector<Ground> grounds_;
    std::vector<PathNode> nodes_;  // of the present search, as the next two
    PriorityQueue<int32_t> open_;
    TileMarks expanded_;
};

// True when the hex has become a piece of the railway. Towns and works only note that one comes to them.
bool LayPiece(Tile& tile, bool isEnd, uint8_t sides, const TileCallback& before, const TileCallback& after) {
    const bool isNode = isEnd || IsRailroadNode(tile);
    const Symbol piece = isNode || !IsTileOverridable(tile) ? Symbol() : GetPiece(tile, sides);
    // A node that already has a railway, or a hex with no fitting piece, is left alone and neither
    // callback is called.
    if (isNode ? tile.Railroad : piece.isNull()) return false;  // nothing changes
    if (before) before(tile);
    ::Ground ground = ::Ground::Of(tile);
    ground.Railroad = true;
    if (!isNode) {
        const bool isRoad = IsRoad(tile), isBridge = !isRoad && IsRiver(tile);
        ground.Name = piece;
        // Crossings stay roads and bridges stay rivers, while hills, forests, marshes and
        // mountains become plain under the rails.
        ground.Type = isRoad ? "Road" : isBridge ? "River" : "Plain";
        ground.FilterType = "FilterRailroad";
        ground.Bridge |= isBridge;
    }
    ground.GiveTo(tile);
    if (after) after(tile);
    return !isNode;
}

bool LayRailroad(const std::vector<Tile*>& path, const TileCallback& before, const TileCallback& after) {
    bool hasPieces = false;
    for (size_t i = 0; i < path.size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == path.size();
        // An end has a neighbour on one side only, so it gets no pair of sides; LayPiece doesn't
        // use them there.
        const uint8_t sides =
            isEnd ? 0
                  : GetKey(GetHexDirection(*path[i], *path[i - 1]), GetHexDirection(*path[i], *path[i + 1]));
        // The call stands on the right of |=, so it is made for each hex even after hasPieces has
        // become true.
        hasPieces |= LayPiece(*path[i], isEnd, sides, before, after);
    }
    return hasPieces;
}

// The two places are put in order as text, so both directions give one key: hexes 3,4 and 10,2
// give "10,2|3,4" either way. The key is empty unless both are nodes.
QString PairKeyOf(const Tile& a, const Tile& b) {
    if (!IsRailroadNode(a) || !IsRailroadNode(b)) return {};
    const auto keyOf = [](const Tile& node) { return QString("%1,%2").arg(node.PosX).arg(node.PosY); };
    const QString one = keyOf(a), other = keyOf(b);
    return one < other ? one + '|' + other : other + '|' + one;
}

}  // namespace

bool IsMajorRailroadNode(const Tile* tile) {
    return tile && IsRailroadNode(*tile) && tile->GetMinimumOccupancyForWork() > 2;
}

// Map, dice and tiles are references and must stay alive until the steps are done; the filter and
// the callbacks are copied. A missing filter lets all cities and factories take part.
Steps LayRailroads(Map& map, Random& dice, int32_t targetRailroads, std::vector<Tile*>& tiles,
                   NodeFilter nodeFilter, TileCallback onBeforeModify, TileCallback onAfterModify) {
    std::vector<Tile*> nodes;
    for (const auto& tile : map.TilesTable) {
        if (IsRailroadNode(*tile) && (!nodeFilter || nodeFilter(tile.get()))) nodes.push_back(tile.get());
    }
    if (nodes.size() < 2) {
        Log::Warning("RailroadGenerator: Not enough valid railroad nodes found.");
        co_return;
    }
    RailroadBuilder builder(map);
    TileMarks listed;
    listed.begin(map.links.size());
    const auto drawNode = [&]() -> Tile& { return *nodes[size_t(dice.range(0, int(nodes.size())))]; };
    int railroads = 0, attempts = 0;
    for (; railroads < targetRailroads && attempts < kMostAttempts; ++attempts) {
        // Takes the larger of two shares, since either limit can end the loop: 1 of 4 railways
        // after 500 attempts shows 0.5.
        co_yield std::max(double(railroads) / targetRailroads, double(attempts) / kMostAttempts);
        Tile& start = drawNode();
        Tile& end = drawNode();
        const QString pair = PairKeyOf(start, end);
        // The shortest distance also rules out drawing the same node twice. Such attempts still
        // count, which keeps the loop finite when all pairs are joined.
        if (GetDistance(start, end) < kShortest || map.generatedRailroadPairs.contains(pair)) continue;
        const std::vector<Tile*> path = builder.FindRailroadPath(start, end, dice);
        // A search that failed gives an empty path and ends here.
        if (path.size() < kFewestTiles) continue;
        if (LayRailroad(path, onBeforeModify, onAfterModify)) {
            ++railroads;
            // The pair is remembered only if at least one hex between the ends became a piece.
            map.generatedRailroadPairs.insert(pair);
        }
        for (Tile* tile : path) {
            // The hexes now have a railway and are closed to later searches, which the builder
            // learns only by looking again.
            builder.Look(*tile);
            // A node where several railways meet is listed once, by its first one.
            if (listed.mark(tile->index)) tiles.push_back(tile);
        }
    }
    Log::Info(
        QString("RailroadGenerator: Created %1 railroads in %2 attempts.").arg(railroads).arg(attempts));
}

std::vector<Tile*> GenerateRailroads(Map& map, int32_t targetRailroads, const NodeFilter& nodeFilter,
                                     const TileCallback& onBeforeModify, const TileCallback& onAfterModify) {
    std::vector<Tile*> tiles;
    // Draws from the dice of the rules, so a call moves these on, and finishes all steps before it
    // returns.
    LayRailroads(map, Random::rules(), targetRailroads, tiles, nodeFilter, onBeforeModify, onAfterModify)
        .Finish();
    return tiles;
}

std::vector<Tile*> GenerateRailroads(Map& map, int32_t targetRailroads, const TileCallback& onBeforeModify,
                                     const TileCallback& onAfterModify) {
    return GenerateRailroads(map, targetRailroads, NodeFilter(), onBeforeModify, onAfterModify);
}

// Takes the first node on the way and the next one that differs from it. With fewer than two nodes
// the key is empty; if there is none at all, the second search covers nothing and first is never
// read.
QString GetRailroadPairKey(const std::vector<Tile*>& railroad) {
    const auto isNode = [](const Tile* tile) { return IsRailroadNode(*tile); };
    const auto first = std::ranges::find_if(railroad, isNode);
    const auto isOther = [&](const Tile* tile) { return IsRailroadNode(*tile) && tile != *first; };
    const auto second = std::find_if(first, railroad.end(), isOther);
    return second == railroad.end() ? QString() : PairKeyOf(**first, **second);
}

// After this the same two nodes may be joined again by a later call.
void RemoveGeneratedRailroadPair(Map& map, const QString& pairKey) {
    map.generatedRailroadPairs.remove(pairKey);
}

}  // namespace RailroadGenerator
