// A unit at the front that can't beat the enemy before it makes room for a friendly unit that hits harder.
#pragma once

class TileGO;
class UnitGO;

enum class RunTimes { FIRST = 0, SECOND = 1 };  // while the order of play is found; while the units play

// Whether the unit should leave its hex. The friend chosen for it is marked, so that no other unit counts on
// it.
bool ShouldLeaveTileForSomeoneElse(UnitGO& unitGO, RunTimes runTime);

// Call it at the turn's end: allies may have been marked too, and the next nation makes plans of its own.
void ForgetHandOvers();
