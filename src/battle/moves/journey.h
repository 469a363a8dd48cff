// The way of a unit that its player has sent further than it goes in a turn.
#pragma once

#include "core/world/coordinates.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

struct Tile;
struct Unit;
class TileGO;
class UnitGO;

// An army that is sent to a full town gathers within so many hexes of it.
constexpr int32_t kCrowdAroundTown = 8;

struct Journey {
    static constexpr int32_t kNever = std::numeric_limits<int32_t>::max();

    // Where its path ends, or why there is none
    enum class End : uint8_t {
        Nowhere,     // no ground leads there
        Target,      // or a place near it
        FullTarget,  // the unit has come as near to a friend there as it gets
        Enemy,       // who bars the way or holds the target
        Friends,     // who bar the way, and it is far round them
        Sea,         // in between: the unit needs a ship, or is there far sooner by ship
        FuelsEnd     // the plane would crash on its way there or back
    };
    End end = End::Nowhere;
    std::vector<TileGO*> path;  // empty when there is none
    int32_t time = kNever;      // until the unit has arrived, in parts of its day, by ship if it needs one
    bool isFarRound = false;    // far longer than as the crow flies: a ship may be sooner
    std::shared_ptr<std::vector<Coordinates>> enemiesSeen;  // for the unit to remember, if it goes
};
// The way leads round friends who stay where they are. For friends on the move the unit waits; if it is in a
// hurry, it goes round them, too. It also goes round enemies whom it sees or remembers; on the way to an
// enemy's town only if that costs a day at most: else it halts before them.
// Where an enemy holds the target, or a friend stays there, the way ends on the free hex nearest to it; if
// none is near, before whoever bars the way.
// Troops at sea land where they reach the target soonest, even if they then march far inland. If somebody
// holds it, they land near it where the march to it is shortest, and wait off it unless they get ashore there
// as soon. They sail round ships that bar a strait, unless that takes twice as long.
// A unit doesn't march far round a sea if a ship takes it to the target in half the time. It takes no
// ship merely since friends bar its way: it goes round them, or waits if that takes more than twice as long.
Journey FindJourney(const UnitGO& unitGO, const Tile& target, bool isInHurry = false);
Journey FindJourneyFrom(const Tile& start, const Unit& unit, const Tile& target, bool isInHurry = false);
// Whether the march from the port to the place leads so far round a sea that a ship is better. Units that
// stand in the way don't count.
bool IsFarRoundSea(const Tile& port, const Unit& unit, const Tile& place);

struct Voyage {
    int32_t toPort = 0;               // days
    int32_t atSea = Journey::kNever;  // likewise, with the one on which the unit goes aboard
    std::vector<TileGO*> path;        // at sea
};
// The way of a unit that marches to the port and sails from there to the place
Voyage FindVoyage(const UnitGO& unitGO, const Tile& port, const Tile& place);
