// Whether a ground unit could take its stand on a hex for a town of the enemy.
#pragma once

#include <cstdint>

struct GoalSearch;
struct Tile;

constexpr int32_t kWidestRing = 2;  // around the town, where it is looked for

bool CanCross(const GoalSearch& search, const Tile& tile);  // rivers, mountains and marshes
bool CanStandThere(const GoalSearch& search, const Tile& tile, const Tile& town);
