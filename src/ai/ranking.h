// Orders of preference. Equals keep their order, and keys that are not a number are equal to each other.
#pragma once

#include <algorithm>
#include <cmath>
#include <type_traits>
#include <vector>

namespace Ranking {

template <typename K>
bool IsLess(K a, K b) {
    if constexpr (std::is_floating_point_v<K>) {
        if (std::isnan(a) || std::isnan(b)) return std::isnan(a) && !std::isnan(b);
    }
    return a < b;
}

}  // namespace Ranking

template <typename List, typename Key>
void SortLowestFirst(List& list, Key key) {
    std::stable_sort(list.begin(), list.end(),
                     [&key](const auto& a, const auto& b) { return Ranking::IsLess(key(a), key(b)); });
}
template <typename List, typename Key>
void SortHighestFirst(List& list, Key key) {
    std::stable_sort(list.begin(), list.end(),
                     [&key](const auto& a, const auto& b) { return Ranking::IsLess(key(b), key(a)); });
}

// The entries of an OrderedMap, the highest value first.
template <typename Map>
std::vector<typename Map::Entry> HighestFirst(const Map& map) {
    std::vector<typename Map::Entry> entries(map.begin(), map.end());
    SortHighestFirst(entries, [](const auto& entry) { return entry.second; });
    return entries;
}
