// The way of a unit that its player has sent further than it goes in a turn.
#pragma once

struct Tile;
class UnitGO;

// Fills `currentPath`. Where an enemy holds the target, or a friend stays, the way ends on the free hex
// nearest to it. Empty when there is none; true when that is because the unit has come as near to the friend
// as it gets.
bool GetPathToWaypoint(UnitGO& unitGO, Tile& target);
