// Which ground a unit may enter: the one table that its reach, its way, the computer's plans and all others
// ask.
#pragma once

#include "core/world/tile.h"

struct Unit;

class Passage {
  public:
    // Who asks. The table tells where their answers differ.
    enum class For : uint8_t {
        Reach,
        Way,       // which may take several turns
        Walk,      // a computer player's unit before each step
        Plan,      // a computer player's way to its goal
        Stand,     // however it came there: landings, sieges, beaten units among friends
        Quarters,  // a computer player's unit beside a town
        Reserve,
        Overrun
    };

    enum class Ground : uint8_t {
        Land,
        Mountain,
        Marsh,
        River,
        Sea,
        BridgeAtSea,
        BrokenBridge,
        FrozenRiver,
        FrozenSea,
        FrozenBrokenBridge
    };

    Passage(const Unit& unit, For purpose);
    friend bool operator==(const Passage&, const Passage&) = default;

    // Whether a land unit may enter this ground, whoever stands there and whoever owns the land.
    bool IsOpen(const Tile& tile) const { return ((open_ >> unsigned(GroundOf(tile))) & 1u) != 0; }

    static Ground GroundOf(const Tile& tile);
    // Water over which a pontoon bridge carries other units: a river, or where a bridge is missing.
    static bool IsGap(const Tile& tile) {
        const Ground ground = GroundOf(tile);
        return ground == Ground::River || ground == Ground::BrokenBridge;
    }

  private:
    uint16_t open_ = 0;  // a bit for each ground
};

// Whether the ship may enter this ground, whoever owns it: that foreign ports are closed is Mover's rule.
bool CanSail(const Unit& ship, const Tile& tile);
bool HasTracks(const Tile& tile);  // for trains

inline Passage::Ground Passage::GroundOf(const Tile& tile) {
    if (tile.IsBridgeDestroyed) return tile.isFrozen ? Ground::FrozenBrokenBridge : Ground::BrokenBridge;
    switch (tile.enumType) {
        case TileTypes::MOUNTAIN:
            return Ground::Mountain;
        case TileTypes::MARSH:
            return Ground::Marsh;
        case TileTypes::RIVER:
            return tile.isFrozen ? Ground::FrozenRiver : Ground::River;
        case TileTypes::SEA:
            return tile.isFrozen ? Ground::FrozenSea : tile.Bridge ? Ground::BridgeAtSea : Ground::Sea;
        default:
            return Ground::Land;
    }
}
