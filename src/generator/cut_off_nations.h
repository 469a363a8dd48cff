// Nations that nobody can march to.
#pragma once

#include "base/symbol.h"

#include <unordered_set>

struct Map;

// The names of those from none of whose towns one can walk to another nation's.
std::unordered_set<Symbol> FindCutOffNations(const Map& map);
