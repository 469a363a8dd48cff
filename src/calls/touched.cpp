/*
 * Remembers for units, by ID, and for players the moment at which each was last noted, and
 * compares it with a moment got from Now.
 */
#include "calls/touched.h"

#include "core/of_battle.h"
#include "core/units/unit.h"

namespace {

struct Memory {  // when each was last heard of
    uint64_t moment = 1;
    std::unordered_map<int32_t, uint64_t> units;
    std::unordered_map<Symbol, uint64_t> players;
};
OfBattle<Memory> memory;

template <typename Map, typename Key>
bool IsLater(const Map& map, const Key& key, uint64_t since) {
    const auto found = map.find(key);
    return found != map.end() && found->second > since;
}

}  // namespace

// Moves on after reading: if this gives 5, later notes store at least 6 and count as since 5,
// while earlier ones hold 5 at most.
uint64_t Touched::Now() {
    return memory->moment++;
}
void Touched::Note(const Unit& unit) {
    memory->units[unit.ID] = memory->moment;
}
void Touched::Note(Symbol player) {
    memory->players[player] = memory->moment;
}
bool Touched::Since(uint64_t since, const Unit& unit) {
    return IsLater(memory->units, unit.ID, since);
}
bool Touched::Since(uint64_t since, Symbol player) {
    return IsLater(memory->players, player, since);
}
