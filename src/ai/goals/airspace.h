// What planes ask of the hexes around a target.
#pragma once

#include <cstdint>
#include <vector>

struct GoalSearch;
struct Tile;
class TileGO;

TileGO* FindFreeAirBeside(const Tile& tile);  // not over a country that keeps out of the war
// The same; towns, which have guns, come last.
TileGO* FindFreeAirBesideTownsLast(const Tile& tile);

// An enemy fighter or anti-air gun in good shape stands there or beside it.
bool IsDangerousToRestAt(const GoalSearch& search, const Tile& tile);
// Where a plane that has attacked may end its turn: the furthest first.
std::vector<TileGO*> FindRestingPlaces(const GoalSearch& search);
TileGO* FindAnyRestingPlace(const GoalSearch& search);
