// The computer player's search for a unit's way to its goal, which may take many turns. Unlike the search for
// a person's orders it keeps clear of enemies and crowded hexes, and lets land units go by ship.
#pragma once

#include "ai/search_memory.h"
#include "ai/situation.h"

#include <cstdint>
#include <optional>
#include <vector>

struct Tile;
struct Traveller;
class TileGO;
class UnitGO;

// One search for one unit and all goals that it tries from where it stands.
class WaySearch {
  public:
    WaySearch(Situation& situation, UnitGO& unitGO)
        : situation_(situation), unitGO_(unitGO), isReached_(situation.memory->marks) {}

    // Fills `AIpathToVP`, the goal last; false when there is no way, or too long a one for a ship.
    bool Find(const TileGO& goal);

  private:
    bool IsReachable(const Traveller& traveller, const Tile& goal);
    bool IsWithinVoyage(const Traveller& traveller, const Tile& goal);
    void BeginAnewInNewWar();
    void Spread(const Traveller& traveller);

    Situation& situation_;
    UnitGO& unitGO_;
    bool hasDoubted_ = false;  // whether there is a way at all

    // The hexes that a ship could ever reach, the nearest first, as far as a goal has asked for them and as
    // long as no nation enters a war.
    const Lent<TileMarks> isReached_;
    std::vector<int32_t> reached_;
    size_t passed_ = 0;  // hexes whose neighbours are known
    size_t rings_ = 0;   // around the ship, a step further each
    std::optional<size_t> wars_;
};
