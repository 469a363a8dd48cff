// What planes ask of the hexes around a target.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

struct GoalSearch;
struct Tile;
class TileGO;
class UnitGO;

TileGO* FindFreeAirBeside(const Tile& tile);  // not over a country that keeps out of the war
// The same; towns, which have guns, come last.
TileGO* FindFreeAirBesideTownsLast(const Tile& tile);

// The damage that the plane would do to an enemy there, if it can risk the attack.
std::optional<int32_t> GetSafeDamage(const GoalSearch& search, const UnitGO& enemy, const Tile& tile);
// The same, and notes the enemy if the plane would kill it.
std::optional<int32_t> NoteSafeDamage(GoalSearch& search, UnitGO& enemy, const Tile& tile);

// An enemy fighter or anti-air gun in good shape stands there or beside it.
bool IsDangerousToRestAt(const GoalSearch& search, const Tile& tile);
// The hexes where a plane that has attacked may end its turn, the furthest first.
std::vector<TileGO*> FindRestingPlaces(const GoalSearch& search);
TileGO* FindAnyRestingPlace(const GoalSearch& search);
