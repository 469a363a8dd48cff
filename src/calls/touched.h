// Units and nations of which peers have heard something since a moment: whoever compares what has changed
// (agreement.h) counts them in, even when they are as they were.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>
#include <unordered_map>

struct Player;
struct Unit;

namespace Touched {

// Kept in the Session: when each was last heard of.
struct Memory {
    uint64_t moment = 1;
    std::unordered_map<int32_t, uint64_t> units;
    std::unordered_map<Symbol, uint64_t> players;
};

uint64_t Now();
void Note(const Unit& unit);
void Note(Symbol player);
bool Since(uint64_t moment, const Unit& unit);
bool Since(uint64_t moment, Symbol player);

template <typename V>
void NoteValue(const V&) {}
inline void NoteValue(const std::shared_ptr<Unit>& unit) {
    if (unit) Note(*unit);
}

}  // namespace Touched
