// Guns, commanders, scouts and carriers stop at a distance from their goal.
#pragma once

class TileGO;
class UnitGO;
struct GoalSearch;

// Where the unit goes instead of the goal itself; null when it is best placed where it stands.
TileGO* KeepDistance(const GoalSearch& search, TileGO& goal);
void StopOutOfRange(UnitGO& unitGO, const TileGO& goal);  // shortens a carrier's way
