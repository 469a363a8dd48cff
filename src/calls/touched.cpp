#include "calls/touched.h"

#include "units/unit.h"

#include <unordered_map>

namespace {

uint64_t moment = 1;
std::unordered_map<int32_t, uint64_t> units;
std::unordered_map<Symbol, uint64_t> players;

template <typename Map, typename Key>
bool IsLater(const Map& map, const Key& key, uint64_t since) {
    const auto found = map.find(key);
    return found != map.end() && found->second > since;
}

}  // namespace

uint64_t Touched::Now() {
    return moment++;
}
void Touched::Note(const Unit& unit) {
    units[unit.ID] = moment;
}
void Touched::Note(Symbol player) {
    players[player] = moment;
}
bool Touched::Since(uint64_t since, const Unit& unit) {
    return IsLater(units, unit.ID, since);
}
bool Touched::Since(uint64_t since, Symbol player) {
    return IsLater(players, player, since);
}
