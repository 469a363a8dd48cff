// What the searches for ways ask of the unit that moves.
#pragma once

#include "battle/moves/passage.h"
#include "core/units/unit.h"
#include "core/world/tile_marks.h"

struct Player;

class Mover {
  public:
    enum class Kind : uint8_t { Aircraft, Boat, Embarked, Train, Land };
    enum class Search : uint8_t { Reach, Way };

    static constexpr int32_t kClosed = -1;

    struct Options {
        bool isBoat = false;
        bool seesEverything = false;            // a retreating unit knows where everybody stands
        bool hasRested = false;                 // the unit has all its movement again
        bool fightsItsWay = false;              // enemies don't close the unit's way
        const TileMarks* remembered = nullptr;  // hexes that count as seen
    };
    Mover(const Unit& unit, Search search, Options options);

    // What entering the hex costs. `canLand`: troops at sea may go ashore there.
    int32_t GetStep(const Tile& tile, bool canLand) const;

    bool IsAllied(const Player* player) const { return StandingOf(player).isAllied; }
    bool IsNeutral(const Player* player) const {
        return !StandingOf(player).isAllied && !StandingOf(player).isEnemy;
    }
    bool IsEnemy(const Player* player) const { return StandingOf(player).isEnemy; }
    bool Sees(const Tile& tile) const { return seesEverything_ || Knows(tile); }
    // Whether a foreign unit that the mover sees bars the hex. Aircraft are barred only by units in the air.
    bool IsBlocked(const Tile& tile) const;
    // Whether an enemy beside the hex, whom the unit sees, takes the rest of its movement when it enters.
    // `step`: what it pays to enter.
    bool IsHindered(const Tile& tile, int32_t step) const;
    // The risk of a hex out of sight, where somebody may wait. Of ways of equal cost the least risky one
    // wins.
    int32_t GetPenalty(const Tile& tile) const {
        if (tile.isVisible()) return 0;
        return tile.terrainOwner && IsAllied(tile.terrainOwner) ? 1 : 2;
    }

    const Unit& unit;
    const Kind kind;
    const int32_t MP;
    const Passage passage;

  private:
    bool Knows(const Tile& tile) const {
        return tile.isVisible() || (remembered_ && remembered_->isMarked(tile.index));
    }
    bool HasAlliedPontoon(const Tile& tile) const;
    bool IsClosedPort(const Tile& tile) const;
    int32_t GetStepFromBoat(const Tile& tile, bool canLand) const;
    int32_t GetStepByRail(const Tile& tile) const;
    int32_t GetStepOverLand(const Tile& tile) const;

    struct Standing {
        bool isAllied = false;
        bool isEnemy = false;
    };
    const Standing& StandingOf(const Player* player) const {
        if (player != lastPlayer_) LookUp(player);
        return lastStanding_;
    }
    void LookUp(const Player* player) const;

    const bool isReach_;
    const bool seesEverything_;
    const bool fightsItsWay_;
    const bool heedsZoneOfControl_;
    const TileMarks* const remembered_;
    // Hexes side by side mostly belong to the same nation.
    mutable const Player* lastPlayer_ = nullptr;
    mutable Standing lastStanding_;
};

// Who holds the unit's place on the hex: for aircraft the one in the air. Foreign mines don't count, as they
// are hidden: the unit walks into them.
const Unit* FindHolder(const Unit& unit, const Tile& tile);
bool IsAshore(const Unit& unit);     // troops and trains, neither at sea nor in the air
bool CanTakeShip(const Unit& unit);  // all who are ashore but armoured trains
// Whether enemies beside its way hold it up. Aircraft and troops at sea pass them.
bool HeedsZonesOfControl(const Unit& unit);
// Tanks and mechanised units drive twice as far on roads and plains.
int32_t GetTerrainCost(const Unit& unit, const Tile& tile);
int32_t GetWinterLoss(const Unit& unit, const Tile& tile);  // health that the unit loses as it enters the hex
void PayForStep(Unit& unit, int32_t cost);                  // with movement points and fuel
