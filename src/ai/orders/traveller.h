// A unit as the searches for its way see it: how it travels, and which steps it could ever take. Other units
// in the way don't count, since they may have gone by then.
#pragma once

#include "battle/moves/passage.h"

struct Situation;
class UnitGO;

struct Traveller {
    Traveller(const Situation& situation, const UnitGO& unitGO);

    const Unit& unit;
    const bool isPlane;
    const bool isAfloat;  // a ship, or carried by one
    const bool isShip;
    const bool isRailBound;
    const bool isFastOnRoads;
    const bool isArmoured;
    const bool canMoveOnRivers;
    const Passage onFoot;
    const Passage ashore;  // from a ship
    const bool canLand;
    const bool canGoBySea;

    bool CanEverEnter(const Tile& from, const Tile& to) const;
    bool CanWalkOnto(const Tile& tile) const;  // or fly
    bool CanPutToSea(const Tile& from) const;
    bool CanGoAshore(const Tile& to) const;
    bool IsTooRough(const Tile& tile) const;
};

bool IsOpenSea(const Tile& tile);
bool HasAlliedPontoon(const Tile& tile);
