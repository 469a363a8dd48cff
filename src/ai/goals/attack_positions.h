// From where a ground unit fires on an enemy.
#pragma once

#include "ai/goals/goal.h"

// Guns only shift by a hex, or make for the target itself when it is still out of range.
Goal FindFiringHex(GoalSearch& search, TileGO& target);
// The hexes beside an enemy: cover first, for tanks the open ones.
std::vector<Tile*> NeighboursByCover(const GoalSearch& search, const Tile& tile);
