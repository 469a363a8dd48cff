/*
 * Turns what an author typed into the number to store, the text to show and whether to warn, all
 * by the given rule and without side effects.
 */
#include "ui/number_rule.h"

#include <algorithm>

NumberReading ReadNumber(const NumberRule& rule, const QString& written) {
    const QString trimmed = written.trimmed();
    bool isRead = false;
    const int64_t number = trimmed.toLongLong(&isRead);
    isRead = isRead && number >= rule.least && number <= rule.most;
    const bool isBlank = trimmed.isEmpty();
    const std::optional<int64_t> meant = isRead ? number : isBlank ? rule.ifBlank : rule.ifUnreadable;
    if (!meant) return {.text = written, .isOutside = !isBlank};
    // Only a number that was read is clamped, a substitute is stored as it is. With from = 1, "0"
    // stores 1 and sets isOutside; the field shows "1" only under WhatIsStored.
    const int64_t stored = isRead ? std::clamp(number, rule.lowest(), rule.highest()) : *meant;
    const bool isRewritten = rule.shows == NumberRule::WhatIsStored
                                 ? isRead && stored != number
                                 : rule.shows == NumberRule::WhatReplacedIt && !isRead;
    return {stored, isRewritten ? QString::number(stored) : written, isRead && stored != number};
}
