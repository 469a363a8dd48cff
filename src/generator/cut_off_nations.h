// Nations that nobody can march to, and towns that nobody can sail to.
#pragma once

#include "base/symbol.h"

#include <unordered_set>

struct Map;
struct Tile;

// The names of those from none of whose towns one can walk to another nation's.
std::unordered_set<Symbol> FindCutOffNations(const Map& map);

// To which somebody can neither walk nor sail; each counts once for each nation that it is closed to.
size_t CountTownsOutOfReach(const Map& map);

// Where a harbour would open that nation's troops the way to towns that they can't reach. None when all can
// be.
std::unordered_set<const Tile*> FindLackingHarbours(const Map& map, Symbol nation);
