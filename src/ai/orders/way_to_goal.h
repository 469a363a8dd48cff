// The computer player's search for the way of a unit to its goal, which may take many turns. Unlike the
// search for a person's orders it keeps clear of enemies and crowded hexes, and reckons with ships for who
// isn't one.
#pragma once

#include "core/world/tile_marks.h"

#include <cstdint>
#include <optional>
#include <vector>

struct Situation;
struct Tile;
class TileGO;
class UnitGO;

// For one unit and all goals that it tries from where it stands. There is one at a time.
class WaySearch {
  public:
    WaySearch(Situation& situation, UnitGO& unitGO) : situation_(situation), unitGO_(unitGO) {}

    // Fills `AIpathToVP`, the goal last; false when there is no way, or too long a one for a ship.
    bool Find(const TileGO& goal);

  private:
    bool IsReachable(const Tile& goal);
    void BeginAnewInNewWar();
    template <typename CanEnter>
    bool Spread(CanEnter canEnter);
    template <typename CanEnter>
    bool Meets(int32_t goal, CanEnter canEnter);

    Situation& situation_;
    UnitGO& unitGO_;
    // The hexes that the unit could ever reach, the nearest first, as far as a goal has asked for them and as
    // long as nobody enters a war.
    static inline TileMarks isReached_;
    static inline std::vector<int32_t> reached_;
    static inline TileMarks isAroundGoal_;  // or around an earlier one that lies apart
    size_t passed_ = 0;                     // those whose neighbours are known
    size_t endOfRing_ = 0;
    size_t rings_ = 0;  // around the unit, a step further each
    std::optional<size_t> wars_;
};
