// Where a unit gets by land, without a ship. Troops at sea count as if they had landed.
#pragma once

#include "battle/moves/mover.h"
#include "core/persistence/game_data.h"
#include "core/world/map.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <vector>

class March {
  public:
    explicit March(const Unit& unit, const TileMarks* remembered = nullptr);
    March(const March&) = delete;

    bool IsOpen(const Tile& tile) const;
    // Whether the unit can march from a port to the place after it. It enters no enemy's country on its way
    // but the land around that place itself; from a port that it comes to take, it may enter any.
    bool LeadsOn(const Tile& port, const Tile& place) const;
    // Whether a ship from the port spares the unit more than half of the march.
    bool IsShorterBySea(const Tile& port, const Tile& place) const;
    const Mover& mover() const { return mover_; }
    const Unit& unit() const { return unit_; }

  private:
    const Unit unit_;
    const Mover mover_;
};

// Goes from a place over the open hexes around it, ring by ring, until one is enough.
template <typename IsOpen, typename IsEnough>
void SpreadFrom(const Tile& place, const IsOpen& isOpen, const IsEnough& isEnough) {
    const HexLinks& links = GameData::Instance().map->links;
    static TileMarks marks;
    marks.begin(links.size());
    marks.mark(place.index);
    std::vector<int32_t> ring{place.index}, next;
    for (; !ring.empty(); ring.swap(next)) {
        if (isEnough(ring)) return;
        next.clear();
        for (const int32_t hex : ring) {
            for (const int32_t to : links.of(hex)) {
                if (marks.mark(to) && isOpen(links.tile(to))) next.push_back(to);
            }
        }
    }
}

// The steps from one hex to the other over open ones; none where these don't lead there, or not in `most`.
template <typename IsOpen>
std::optional<int32_t> CountSteps(const Tile& one, const Tile& other, const IsOpen& isOpen,
                                  int32_t most = std::numeric_limits<int32_t>::max()) {
    int32_t steps = -1;
    bool isThere = false;
    SpreadFrom(other, isOpen, [&](const std::vector<int32_t>& ring) {
        isThere = std::ranges::count(ring, one.index) > 0;
        return ++steps == most || isThere;
    });
    return isThere ? std::optional(steps) : std::nullopt;
}
