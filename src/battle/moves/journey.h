// The way of a unit that its player has sent further than it goes in a turn.
#pragma once

#include <vector>

struct Tile;
class TileGO;
class UnitGO;

struct Journey {
    std::vector<TileGO*> path;  // empty when there is none
    bool isOver = false;        // the unit has come as near to a friend on the target as it gets
};
// Where an enemy holds the target, or a friend stays, the way ends on the free hex nearest to it.
Journey FindJourney(const UnitGO& unitGO, Tile& target);
