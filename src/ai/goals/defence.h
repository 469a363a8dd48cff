// When a ground unit holds its place, and which place is the best to hold.
#pragma once

class TileGO;
class UnitGO;
struct GoalSearch;

bool ShouldUnitLeaveDefensiveMode(const UnitGO& unitGO);
// Whether the unit is outnumbered and takes a defensive position; `hex` is null when it is best placed where
// it stands.
bool ShouldTakeDefensivePosition(const GoalSearch& search, TileGO*& hex);
