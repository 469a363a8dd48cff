#include "calls/touched.h"

#include "battle/session.h"
#include "units/unit.h"

namespace {

Touched::Memory& TheMemory() {
    return Session::now().touched;
}

template <typename Map, typename Key>
bool IsLater(const Map& map, const Key& key, uint64_t since) {
    const auto found = map.find(key);
    return found != map.end() && found->second > since;
}

}  // namespace

uint64_t Touched::Now() {
    return TheMemory().moment++;
}
void Touched::Note(const Unit& unit) {
    TheMemory().units[unit.ID] = TheMemory().moment;
}
void Touched::Note(Symbol player) {
    TheMemory().players[player] = TheMemory().moment;
}
bool Touched::Since(uint64_t since, const Unit& unit) {
    return IsLater(TheMemory().units, unit.ID, since);
}
bool Touched::Since(uint64_t since, Symbol player) {
    return IsLater(TheMemory().players, player, since);
}
