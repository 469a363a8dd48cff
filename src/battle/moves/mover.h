// What the searches for ways ask of the unit that moves. The rules of one path and of the whole reach differ
// in places; here is what they share.
#pragma once

#include "core/world/tile.h"
#include "units/unit.h"

struct Player;

class Mover {
  public:
    enum class Kind : uint8_t { Aircraft, Boat, Embarked, Train, Land };

    // A retreating unit knows where everybody stands.
    Mover(const Unit& unit, bool isBoat, bool seesEverything);

    bool IsAllied(const Player* player) const { return StandingOf(player).isAllied; }
    bool IsNeutral(const Player* player) const {
        return !StandingOf(player).isAllied && !StandingOf(player).isEnemy;
    }
    bool Sees(const Tile& tile) const { return seesEverything_ || tile.isVisible; }
    // A foreign unit that it sees, in the air for aircraft.
    bool IsBlocked(const Tile& tile) const;
    bool HasAlliedPontoon(const Tile& tile) const;
    bool CanSail(const Tile& tile) const;     // as a boat
    bool HasTracks(const Tile& tile) const;   // as a train
    bool IsTooRough(const Tile& tile) const;  // mountains and marshes
    // Beside an enemy that it sees and that hinders it, where its step costs so much.
    bool IsHindered(const Tile& tile, int32_t step) const;

    const Unit& unit;
    const Kind kind;
    const int32_t MP;
    const bool canMoveOnRivers;
    const bool canMoveOverMountains;
    const bool canMoveOnMarshes;

  private:
    struct Standing {
        bool isAllied = false;
        bool isEnemy = false;
    };
    const Standing& StandingOf(const Player* player) const {
        if (player != lastPlayer_) LookUp(player);
        return lastStanding_;
    }
    void LookUp(const Player* player) const;

    const bool seesEverything_;
    const bool heedsZoneOfControl_;
    // Hexes side by side mostly belong to the same nation.
    mutable const Player* lastPlayer_ = nullptr;
    mutable Standing lastStanding_;
};

// Tanks and mechanised units drive twice as far on roads and plains.
int32_t GetTerrainCost(const Unit& unit, const Tile& tile);
