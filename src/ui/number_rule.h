// How a field of an editor reads what the author writes in it. Nothing wraps around: a number that the
// game can't store is refused or brought to the nearest that it can.
#pragma once

#include <QString>

#include <cstdint>
#include <limits>
#include <optional>

struct NumberRule {
    // Numbers outside these aren't read.
    int64_t least = std::numeric_limits<int32_t>::min();
    int64_t most = std::numeric_limits<int32_t>::max();
    // A number outside these becomes the nearest inside.
    std::optional<int64_t> from{};
    std::optional<int64_t> to{};
    // The numbers for which an empty and an unreadable text stand; without one the text changes nothing.
    std::optional<int64_t> ifBlank{};
    std::optional<int64_t> ifUnreadable{};
    enum Shows { WhatIsWritten, WhatReplacedIt, WhatIsStored } shows = WhatIsWritten;

    int64_t lowest() const { return from.value_or(least); }
    int64_t highest() const { return to.value_or(most); }
};

struct NumberReading {
    std::optional<int64_t> value;  // the number to store; without one nothing changes
    QString text;                  // what the field shows now
    bool isOutside = false;        // whether to tell the author which numbers can be written
};
NumberReading ReadNumber(const NumberRule& rule, const QString& written);
