// The map as a unit sees it on its way to a target: who stands where, where it can rest, and how long it
// takes from hex to hex. Unless it sets out from beside an enemy, that depends neither on where the unit is
// nor on what is left of its day: else it would change its mind on the way, and walk to and fro.
#pragma once

#include "battle/moves/encounters.h"
#include "battle/moves/mover.h"
#include "battle/moves/pace.h"
#include "core/world/tile_notes.h"

#include <optional>

class HexLinks;

class JourneyMap {
  public:
    enum class Holder : uint8_t {
        Nobody,
        Passing,  // a friend who soon goes on
        Staying,  // a friend who doesn't
        Enemy
    };
    struct Hex {
        Pace::Step step;
        int32_t landing = kUnknown;  // the step from a ship
        int32_t daysToAvoid = 0;     // so many days longer troops rather sail than land here
        int32_t distance = 0;        // to the target, as the crow flies
        Holder holder = Holder::Nobody;
        uint8_t penalty = 0;  // decides between ways that take as long
        bool isSea = false;
        bool isEnemys = false;  // an enemy's country
        bool isKnown = false;
    };
    struct Memory {
        TileNotes<Hex> hexes;
        TileMarks met;
    };
    // A hex on a way, and how the unit has come there
    struct Stage {
        int32_t hex = 0;
        int32_t before = -1;  // the number of the stage that leads here
        int32_t time = 0;     // in parts of a day
        int32_t penalty = 0;
        int32_t sinceRoom = 0;  // the time since it could have rested
        bool isAfloat = false;  // troops at sea, until they land
    };
    enum class Others : uint8_t { Heeded, Ignored };
    struct Order {
        bool isInHurry = false;  // the unit waits for no friend to go on
        bool sailsOn = false;    // the target is a port: the unit goes aboard there, or sails past it
    };
    static constexpr int32_t kMostPenalty = 3;  // of a hex

    // `met`: the places of foreigners whom the unit has met. Those whom it sees on the way are added.
    JourneyMap(Memory& memory, const Unit& unit, const Tile& start, const Tile& target,
               std::vector<Coordinates>& met, Order order);

    const Hex& At(int32_t index) {
        Hex& hex = hexes_[index];
        if (!hex.isKnown) LookAt(index, hex);
        return hex;
    }
    bool HasRoom(int32_t index);  // for a night
    // None where the unit can't go. If it heeds the others, it gets past friends within a day, and past no
    // enemy.
    std::optional<Stage> GoOn(const Stage& from, int32_t to, Others others);
    int32_t GetLeastTime(const Stage& stage) {  // of a way to the target over this stage
        return stage.time + At(stage.hex).distance * pace_.perHex();
    }

    const Mover& mover() const { return mover_; }
    const Pace& pace() const { return pace_; }
    bool isFriends() const { return isFriends_; }
    bool isEnemys() const { return isEnemys_; }
    bool passesPort() const { return passesPort_; }
    bool IsClosed();  // the target

  private:
    static constexpr int32_t kUnknown = -2;

    void LookAt(int32_t index, Hex& hex);
    Holder FindHolderOf(const Tile& tile) const;
    const Hex& LookAtBeach(int32_t index);

    TileNotes<Hex>& hexes_;
    const HexLinks& links_;
    const Mover mover_;
    Encounters known_;
    Pace pace_;
    const Tile& target_;
    const bool isInHurry_;
    const bool passesPort_;        // the target is a port, and the unit passes it in its boats
    bool leavesCoast_ = false;     // in its boats, a coast from where it could march to the target
    bool isFriends_ = false;       // a friend stays on the target, or the unit only passes there
    bool isEnemys_ = false;        // the target is an enemy's land, or one is seen there
    bool isAmongEnemies_ = false;  // the unit starts beside an enemy, so it may rest beside others
};
