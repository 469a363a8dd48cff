#include "generator/roads.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_marks.h"
#include "core/world/way_pieces.h"

#include <algorithm>
#include <array>
#include <limits>
#include <numeric>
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

// What a road costs on a hex that it enters: 1 for plain land. Rivers are avoided, roads and towns are free.
int32_t StepCost(const Tile& tile) {
    static const Symbol kSea = "Sea", kMountain = "Mountain", kRiver = "River", kPlain = "Plain";
    if (tile.Type == kSea || tile.Type == kMountain) return kClosed;
    if (IsLinked(tile)) return 0;
    if (tile.Type == kRiver) return 6;
    return tile.Type == kPlain ? 1 : std::max<int32_t>(tile.MPCost, 1);
}

// Hexes that hang together. One hex of each group stands for it.
class Groups {
  public:
    explicit Groups(size_t hexes) : leads_(hexes), sizes_(hexes, 1) {
        std::iota(leads_.begin(), leads_.end(), 0);
    }

    int32_t Of(int32_t at) {
        while (leads_[size_t(at)] != at) at = leads_[size_t(at)] = leads_[size_t(leads_[size_t(at)])];
        return at;
    }
    int32_t SizeOf(int32_t at) { return sizes_[size_t(Of(at))]; }
    void Join(int32_t one, int32_t other) {
        one = Of(one), other = Of(other);
        if (one == other) return;
        if (sizes_[size_t(one)] > sizes_[size_t(other)]) std::swap(one, other);
        leads_[size_t(one)] = other;
        sizes_[size_t(other)] += sizes_[size_t(one)];
    }

  private:
    std::vector<int32_t> leads_;  // towards the hex that stands for the group
    std::vector<int32_t> sizes_;
};

class RoadBuilder {
  public:
    explicit RoadBuilder(Map& map)
        : map_(map), hexes_(map.links.size()), lands_(map.links.size()), networks_(map.links.size()) {
        for (size_t i = 0; i < hexes_.size(); ++i) hexes_[i].step = StepCost(map.links.tile(int32_t(i)));
        for (size_t i = 0; i < hexes_.size(); ++i) JoinNeighbours(int32_t(i));
    }

    Steps LinkTowns() {
        const auto hexes = double(hexes_.size());
        for (const auto& center : map_.TilesTable) {
            if (!center->IsVictoryPoint || !IsTown(*center) || center->hasBeenLinked) continue;
            co_yield center->index / hexes;
            const int32_t target = FindTarget(*center);
            if (target < 0) continue;
            center->hasBeenLinked = true;
            // Other roads join them already.
            if (networks_.Of(center->index) == networks_.Of(target)) continue;
            BeginSearch(center->index, target);
            while (!HasFoundWay(target)) co_yield center->index / hexes;
            for (int32_t at = target; at != center->index; at = hexes_[size_t(at)].from) Pave(at);
        }
    }

  private:
    struct Hex {
        int32_t step = 0;           // the cost of entering the hex
        int32_t cost = kUnreached;  // of the way to the hex, in the present search
        int32_t from = 0;           // the hex before this one on that way
        bool waits = false;         // the search has yet to go on from here
    };

    void JoinNeighbours(int32_t at) {
        const int32_t step = hexes_[size_t(at)].step;
        if (step == kClosed) return;
        for (const int32_t next : map_.links.of(at)) {
            const int32_t other = hexes_[size_t(next)].step;
            if (other == kClosed) continue;
            lands_.Join(at, next);
            if (step == 0 && other == 0) networks_.Join(at, next);
        }
    }

    // The nearest town that a road from here can reach and that hasn't been linked itself; -1 for none.
    int32_t FindTarget(const Tile& center) {
        const int32_t land = lands_.Of(center.index);
        seen_.begin(hexes_.size());
        seen_.mark(center.index);
        std::vector<int32_t> found{center.index};
        size_t next = 0;
        for (int depth = 0; depth < kFurthest; ++depth) {
            for (const size_t ring = found.size(); next < ring; ++next) {
                for (const int32_t at : map_.links.of(found[next])) {
                    if (!seen_.mark(at)) continue;
                    found.push_back(at);
                    const Tile& tile = map_.links.tile(at);
                    if (IsTown(tile) && !tile.hasBeenLinked && lands_.Of(at) == land) return at;
                }
            }
        }
        return -1;
    }

    // The cost of the cheapest way, from a search that takes the cheapest hex first. It begins at the end
    // with fewer towns and roads joined to it, and is over where it meets those of the other end.
    int32_t FindCost(int32_t start, int32_t target) {
        if (networks_.SizeOf(start) > networks_.SizeOf(target)) std::swap(start, target);
        const int32_t network = networks_.Of(target);
        seen_.begin(hexes_.size());
        for (auto& hexes : byCost_) hexes.clear();
        byCost_[0].push_back(start);
        for (int32_t cost = 0;; ++cost) {
            auto& hexes = byCost_[size_t(cost) % byCost_.size()];
            for (size_t i = 0; i < hexes.size(); ++i) {
                const int32_t at = hexes[i];
                if (!seen_.mark(at)) continue;
                if (networks_.Of(at) == network) return cost + hexes_[size_t(target)].step;
                auto& further = byCost_[size_t(cost + hexes_[size_t(at)].step) % byCost_.size()];
                for (const int32_t next : map_.links.of(at)) {
                    if (hexes_[size_t(next)].step != kClosed && !seen_.isMarked(next))
                        further.push_back(next);
                }
            }
            hexes.clear();
        }
    }

    // Several ways may cost as little. Which one is taken follows from a search in which hexes wait in the
    // order in which they were reached, and wait again when they are reached at a lower cost. Once it has
    // come to the target at the least cost, that way is final.
    void BeginSearch(int32_t start, int32_t target) {
        leastCost_ = FindCost(start, target);
        for (const int32_t at : waiting_) {
            hexes_[size_t(at)].cost = kUnreached;
            hexes_[size_t(at)].waits = false;
        }
        hexes_[size_t(start)].cost = 0;
        waiting_.assign(1, start);
        searched_ = 0;
    }

    // Searches on for a limited number of hexes.
    bool HasFoundWay(int32_t target) {
        constexpr size_t kAtOnce = 1'000'000;  // hexes
        for (const size_t last = searched_ + kAtOnce; searched_ < last; ++searched_) {
            if (hexes_[size_t(target)].cost == leastCost_) return true;
            SearchFrom(waiting_[searched_]);
        }
        return false;
    }

    void SearchFrom(int32_t at) {
        Hex& here = hexes_[size_t(at)];
        here.waits = false;
        for (const int32_t index : map_.links.of(at)) {
            Hex& next = hexes_[size_t(index)];
            const int32_t cost = here.cost + next.step;
            if (cost >= next.cost || next.step == kClosed) continue;
            next.cost = cost;
            next.from = at;
            if (!std::exchange(next.waits, true)) waiting_.push_back(index);
        }
    }

    void Pave(int32_t at) {
        Tile& tile = map_.links.tile(at);
        if (tile.IsVictoryPoint) return;
        tile.hasRoads = true;
        hexes_[size_t(at)].step = 0;
        JoinNeighbours(at);
    }

    Map& map_;
    std::vector<Hex> hexes_;
    Groups lands_;                                  // between whose hexes a road can run
    Groups networks_;                               // between whose hexes a road costs nothing
    int32_t leastCost_ = 0;                         // of the way that is searched for
    std::vector<int32_t> waiting_;                  // in the order in which they were reached
    size_t searched_ = 0;                           // how many of them have been searched
    std::array<std::vector<int32_t>, 256> byCost_;  // more lists than a single step can cost
    TileMarks seen_;
};

// The first piece that shows so many of the sides. Where three sides lie next to each other, the outer two
// are shown.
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

// Draws the road over a river or railway that was there before. Where no piece shows both, the older way
// stays as it is.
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
    if (ways > 3) {  // more ways than a piece can show: one to a town is left out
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

Steps RoadGenerator::LayRoads(Map& map) {
    RoadBuilder builder(map);
    co_yield Steps::Until(0.95, builder.LinkTowns());
    for (const auto& tile : map.TilesTable) {
        if (tile->hasRoads && !IsTown(*tile)) Draw(map, *tile);
    }
}

void RoadGenerator::GenerateRoads(Map& map) {
    LayRoads(map).Finish();
}
