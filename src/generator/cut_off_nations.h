// Nations that nobody can march to, and towns that nobody can sail to.
#pragma once

#include "base/symbol.h"

#include <unordered_set>

struct Map;
struct Tile;

// Names of the nations from none of whose towns one can walk to another nation's.
std::unordered_set<Symbol> FindCutOffNations(const Map& map);

// Towns that some nation can reach neither on land nor by sea; each counts once for each such nation.
size_t CountTownsOutOfReach(const Map& map);

// The hexes where a harbour would open that nation's troops the way to towns that they can't reach. Empty
// when they can reach all.
std::unordered_set<const Tile*> FindLackingHarbours(const Map& map, Symbol nation);
