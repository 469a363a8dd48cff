// Records in the order of their names, as the player's language sorts them, 2 before 10.
#pragma once

#include "i18n/localization_manager.h"

#include <QCollator>

#include <memory>
#include <vector>

// Gives a new list and leaves the given one in its order; the records themselves are shared, not
// copied.
template <typename R>
std::vector<std::shared_ptr<R>> ByName(const std::vector<std::shared_ptr<R>>& records,
                                       QString (*translate)(const QString&) = nullptr) {
    QCollator collator(LocalizationManager::GetCultureInfo());
    collator.setNumericMode(true);
    std::vector<std::pair<QCollatorSortKey, std::shared_ptr<R>>> keys;
    for (const auto& record : records) {
        const QString& name = record->Name;
        // Each name is translated and keyed once here, not anew at each comparison.
        keys.emplace_back(collator.sortKey(translate ? translate(name) : name), record);
    }
    // Stable, so records of equal name keep the order they came in.
    std::stable_sort(keys.begin(), keys.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<std::shared_ptr<R>> sorted;
    for (auto& [key, record] : keys) sorted.push_back(std::move(record));
    return sorted;
}
