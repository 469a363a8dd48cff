// Two words as the key of a hash table: a unit's country and name, a kind of terrain's name and season.
#pragma once

#include "base/symbol.h"

#include <utility>

using SymbolPair = std::pair<Symbol, Symbol>;

struct SymbolPairHash {
    size_t operator()(const SymbolPair& pair) const {
        return std::hash<Symbol>()(pair.first) * 31 + std::hash<Symbol>()(pair.second);
    }
};
