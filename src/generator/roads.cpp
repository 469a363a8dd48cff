#include "generator/roads.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "core/world/way_pieces.h"

#include <algorithm>
#include <array>
#include <limits>
#include <utility>
#include <vector>

namespace {

constexpr int kFurthest = 30;  // hexes between two towns that are joined
constexpr int32_t kUnreached = std::numeric_limits<int32_t>::max();
constexpr int32_t kClosed = -1;

bool IsTown(const Tile& tile) {
    static const Symbol kCity = "City", kHarbour = "Harbour";
    return tile.Type == kCity || tile.Type == kHarbour;
}

bool IsLinked(const Tile& tile) {
    return tile.IsVictoryPoint || tile.hasRoads;
}

// What a road pays for a hex that it enters: 1 for plain land. Rivers are avoided, roads and towns are free.
int32_t StepCost(const Tile& tile) {
    static const Symbol kSea = "Sea", kMountain = "Mountain", kRiver = "River", kPlain = "Plain";
    if (tile.Type == kSea || tile.Type == kMountain) return kClosed;
    if (IsLinked(tile)) return 0;
    if (tile.Type == kRiver) return 6;
    return tile.Type == kPlain ? 1 : tile.MPCost;
}

class RoadBuilder {
  public:
    explicit RoadBuilder(Map& map)
        : map_(map),
          steps_(map.links.size()),
          costs_(map.links.size(), kUnreached),
          parents_(map.links.size()),
          waits_(map.links.size()) {
        for (size_t i = 0; i < steps_.size(); ++i) steps_[i] = StepCost(map.links.tile(int32_t(i)));
        FindLands();
    }

    void LinkTowns() {
        for (const auto& center : map_.TilesTable) {
            if (!center->IsVictoryPoint || !IsTown(*center) || center->hasBeenLinked) continue;
            const int32_t target = FindTarget(*center);
            if (target < 0) continue;
            Search(center->index, target);
            for (int32_t at = target; at != center->index; at = parents_[size_t(at)]) Pave(at);
            center->hasBeenLinked = true;
        }
    }

  private:
    // Hexes between which a road can run have the same number.
    void FindLands() {
        lands_.assign(steps_.size(), 0);
        int32_t land = 0;
        std::vector<int32_t> open;
        for (size_t i = 0; i < steps_.size(); ++i) {
            if (steps_[i] == kClosed || lands_[i] != 0) continue;
            lands_[i] = ++land;
            open.assign(1, int32_t(i));
            while (!open.empty()) {
                const int32_t at = open.back();
                open.pop_back();
                for (const int32_t next : map_.links.of(at)) {
                    if (steps_[size_t(next)] == kClosed || lands_[size_t(next)] != 0) continue;
                    lands_[size_t(next)] = land;
                    open.push_back(next);
                }
            }
        }
    }

    // The nearest town that a road from here can reach and that hasn't been linked itself; -1 for none.
    int32_t FindTarget(const Tile& center) {
        seen_.begin(steps_.size());
        seen_.mark(center.index);
        std::vector<int32_t> found{center.index};
        size_t next = 0;
        for (int depth = 0; depth < kFurthest; ++depth) {
            for (const size_t ring = found.size(); next < ring; ++next) {
                for (const int32_t at : map_.links.of(found[next])) {
                    if (!seen_.mark(at)) continue;
                    found.push_back(at);
                    const Tile& tile = map_.links.tile(at);
                    if (IsTown(tile) && !tile.hasBeenLinked &&
                        lands_[size_t(at)] == lands_[size_t(center.index)])
                        return at;
                }
            }
        }
        return -1;
    }

    // What the cheapest way costs, from a search that takes the cheapest hex first.
    int32_t FindCost(int32_t start, int32_t target) {
        done_.begin(steps_.size());
        seen_.begin(steps_.size());
        for (auto& hexes : byCost_) hexes.clear();
        byCost_[0].push_back(start);
        for (int32_t cost = 0;; ++cost) {
            auto& hexes = byCost_[size_t(cost) % byCost_.size()];
            for (size_t i = 0; i < hexes.size(); ++i) {
                const int32_t at = hexes[i];
                if (at == target) return cost;
                if (!done_.mark(at)) continue;
                for (const int32_t next : map_.links.of(at)) {
                    const int32_t step = steps_[size_t(next)];
                    if (step == kClosed || done_.isMarked(next)) continue;
                    if (!seen_.mark(next) && cost + step >= costs_[size_t(next)]) continue;
                    costs_[size_t(next)] = cost + step;
                    byCost_[size_t(cost + step) % byCost_.size()].push_back(next);
                }
            }
            hexes.clear();
        }
    }

    // Several ways may cost as little. Which one is taken follows from a search in which hexes wait in the
    // order in which they were reached, and wait again when they are reached at a lower cost. Once it has
    // come to the target at the least cost, the way there is final.
    void Search(int32_t start, int32_t target) {
        const int32_t leastCost = FindCost(start, target);
        std::ranges::fill(costs_, kUnreached);
        std::ranges::fill(waits_, false);
        costs_[size_t(start)] = 0;
        waiting_.assign(1, start);
        for (size_t first = 0; costs_[size_t(target)] != leastCost; ++first) {
            const int32_t at = waiting_[first];
            waits_[size_t(at)] = false;
            for (const int32_t next : map_.links.of(at)) {
                const int32_t step = steps_[size_t(next)];
                const int32_t cost = costs_[size_t(at)] + step;
                if (step == kClosed || cost >= costs_[size_t(next)]) continue;
                costs_[size_t(next)] = cost;
                parents_[size_t(next)] = at;
                if (std::exchange(waits_[size_t(next)], true)) continue;
                waiting_.push_back(next);
            }
        }
    }

    void Pave(int32_t at) {
        Tile& tile = map_.links.tile(at);
        if (tile.IsVictoryPoint) return;
        tile.hasRoads = true;
        steps_[size_t(at)] = 0;
    }

    Map& map_;
    std::vector<int32_t> steps_;  // what each hex costs
    std::vector<int32_t> lands_;
    std::vector<int32_t> costs_;  // of the present search, as what follows
    std::vector<int32_t> parents_;
    std::vector<uint8_t> waits_;
    std::vector<int32_t> waiting_;
    std::array<std::vector<int32_t>, 256> byCost_;  // more than a step costs
    TileMarks seen_, done_;
};

// The first piece that shows so many of the sides. Where three lie next to each other, the outer two are
// shown.
Symbol PieceFor(int ways, uint8_t sides) {
    for (const WayPiece& piece : WayPieces::kRoads) {
        const uint8_t shown = WayPieces::BitsOf(piece.sides);
        if (piece.sides.size() == ways && (sides & shown) == shown) return piece.name;
    }
    for (int middle = 0; ways == 3 && middle < 6; ++middle) {
        const uint8_t outer = WayPieces::BitsOf({(middle + 5) % 6, (middle + 1) % 6});
        if (sides == (outer | 1 << middle)) return PieceFor(2, outer);
    }
    return "Road";
}

// Over a river or railway that was there before. Where no piece shows both, the older way stays as it is.
void DrawCrossing(Tile& tile, uint8_t sides) {
    const WayPieces::Sides& there = WayPieces::SidesOf(tile.Name);
    const Symbol crossing = there.river
                                ? WayPieces::CrossingOf(WayPieces::kBridges, there.river, sides)
                                : WayPieces::CrossingOf(WayPieces::kIntersections, sides, there.railroad);
    if (crossing.isNull()) return;
    tile.Name = crossing;
    tile.Type = "Road";
    tile.Bridge = there.river != 0;
}

void Draw(const Map& map, Tile& tile) {
    const auto& around = tile.neighbours;
    auto ways = int(std::count_if(around.begin(), around.end(), [](auto* next) { return IsLinked(*next); }));
    const auto beside = [&](int side) {
        const QPoint place = HexLayout::Neighbour(tile.PosX, tile.PosY, side);
        return map.FindTile(place.x(), place.y());
    };
    uint8_t sides = 0;
    for (int side = 0; side < 6; ++side) {
        const Tile* next = beside(side);
        if (next && IsLinked(*next)) sides |= uint8_t(1 << side);
    }
    if (ways > 3) {  // more than a piece can show: a town does without
        for (const int side : {0, 3, 1, 2, 4, 5}) {
            if (!(sides >> side & 1) || !beside(side)->IsVictoryPoint) continue;
            sides &= uint8_t(~(1 << side));
            break;
        }
        ways = 3;
    }
    if (ways == 0) return;
    const WayPieces::Sides& there = WayPieces::SidesOf(tile.Name);
    if (there.river || there.railroad) return DrawCrossing(tile, sides);
    tile.Name = tile.Type = "Road";
    if (ways == 1) tile.Name = tile.Type = "Plain";
    if (ways > 1) tile.Name = PieceFor(ways, sides);
}

}  // namespace

void RoadGenerator::GenerateRoads(Map& map) {
    RoadBuilder(map).LinkTowns();
    for (const auto& tile : map.TilesTable) {
        if (tile->hasRoads && !IsTown(*tile)) Draw(map, *tile);
    }
}
