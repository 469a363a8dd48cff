// The hexes from which a unit attacks an enemy.
#pragma once

#include "ai/goals/goal.h"

// Guns only shift by a hex, or make for the target itself when it is still out of range.
Goal ShiftGuns(GoalSearch& search, TileGO& target);
// For a warship: a hex from which its guns reach the target. Null when it can't get to any.
TileGO* FindHexToFireFrom(const GoalSearch& search, const TileGO& target);
// The hexes beside an enemy: cover first, for tanks open ground first.
std::vector<Tile*> NeighboursByCover(const GoalSearch& search, const Tile& tile);
