// Files of a list in the alphabet of the player's language. Groups, which lie together, stay where they are.
#pragma once

#include "i18n/phrases.h"

#include <algorithm>

template <typename File, typename Group, typename Title>
void SortByTitle(File from, const File end, const Group& group, const Title& title) {
    while (from != end) {
        const auto to =
            std::find_if(from, end, [&](const auto& file) { return group(file) != group(*from); });
        std::stable_sort(from, to, [&](const auto& one, const auto& other) {
            return ComesBefore(title(one), title(other));
        });
        from = to;
    }
}
