// Nations that nobody can march to, and towns that nobody can sail to.
#pragma once

#include "base/symbol.h"

#include <unordered_set>

struct Map;
struct Tile;

// The names of those from none of whose towns one can walk to another nation's.
std::unordered_set<Symbol> FindCutOffNations(const Map& map);

// Where a harbour would open that nation's troops the way to towns that they can't reach. None when all can
// be.
std::unordered_set<const Tile*> FindLackingHarbours(const Map& map, Symbol nation);
