// Whether a ground unit could take its stand on a hex for a town of the enemy.
#pragma once

struct GoalSearch;
struct Tile;

bool CanCross(const GoalSearch& search, const Tile& tile);  // rivers, mountains and marshes
bool CanStandThere(const GoalSearch& search, const Tile& tile, const Tile& town);
