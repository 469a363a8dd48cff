// Finds a ground unit a place in or near an enemy town.
#pragma once

#include "ai/goals/goal.h"

bool CanStandThere(const GoalSearch& search, const Tile& tile, const Tile& town);

// Sends the unit to a place in or near a town on land: the nearest town where `find` knows a place, and as
// close to it as can be.
using FindPlace = TileGO* (*)(const GoalSearch& search, TileGO& town, int32_t radius);
Goal GoToEnemyTown(GoalSearch& search, FindPlace find);
