// Units and nations of which peers have been told something since a given moment. They count as changed
// (agreement.h) even when they are as they were.
#pragma once

#include "base/symbol.h"

#include <cstdint>
#include <memory>

struct Player;
struct Unit;

namespace Touched {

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
