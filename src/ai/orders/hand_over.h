// A unit at the front that can't beat the enemy before it makes room for a friend who hits harder.
#pragma once

class TileGO;
class UnitGO;

enum class RunTimes { FIRST = 0, SECOND = 1 };  // while the order of play is found; while the units play

// Whether it should leave its hex; the friend chosen for it is marked, so that nobody else counts on him.
bool ShouldLeaveTileForSomeoneElse(UnitGO& unitGO, RunTimes runTime);

// At the turn's end: allies may have been marked too, and the next nation makes plans of its own.
void ForgetHandOvers();
