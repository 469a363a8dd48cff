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

// How far an army that is sent to a town may have to stay away from it
constexpr int32_t kCrowdAroundTown = 8;

struct Journey {
    static constexpr int32_t kNever = std::numeric_limits<int32_t>::max();

    // Where its path ends, or why there is none
    enum class End : uint8_t {
        Nowhere,     // no ground leads there
        Target,      // or a place near it
        FullTarget,  // the unit has come as near to a friend there as it gets
        Enemy,       // who bars the way or holds the target
        Friends,     // who rest in the way, and it would lead far round them
        Sea,         // far round which it would lead
        FuelsEnd     // where a plane would fall, there or on its way back
    };
    End end = End::Nowhere;
    std::vector<TileGO*> path;  // empty when there is none
    int32_t time = kNever;      // until the unit has arrived, in parts of its day, by ship if it needs one
    bool isFarRound = false;    // as the crow flies, so that a ship may be sooner
    std::shared_ptr<std::vector<Coordinates>> enemiesSeen;  // for the unit to remember, if it goes
};
// Friends in the way who are on the move are awaited, the others gone round. Enemies are remembered and gone
// round, too; on the way to a town of theirs only where that costs a day at most: else an army halts before
// them. Where an enemy holds the target, or a friend stays, the way ends on the free hex nearest to it; when
// none is near, before whoever bars the way. Troops at sea land where they will be there soonest, and go on
// by land, far inland, too; when the target is taken, where they have the shortest march to it. Ships in a
// strait they go round unless that takes twice as long. Nobody marches far round a sea if a ship takes him
// there in half the time, nor round friends for twice as long. Who is in a hurry awaits nobody: he goes round
// everybody who stands in his way today.
Journey FindJourney(const UnitGO& unitGO, const Tile& target, bool isInHurry = false);
Journey FindJourneyFrom(const Tile& start, const Unit& unit, const Tile& target, bool isInHurry = false);
// So that a ship from the port is better, whoever is in the way.
bool IsFarRoundSea(const Tile& port, const Unit& unit, const Tile& place);
