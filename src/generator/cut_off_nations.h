// Nations and towns that nobody can march to.
#pragma once

#include "base/symbol.h"

#include <unordered_set>

struct Map;
struct Tile;

// The names of those from none of whose towns one can walk to another nation's.
std::unordered_set<Symbol> FindCutOffNations(const Map& map);

using Seas = std::unordered_set<const Tile*>;  // all their hexes
Seas FindStraits(const Map& map);              // between lands with towns
bool IsBeside(const Tile& tile, const Seas& seas);
