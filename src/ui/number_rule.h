// How a field of an editor reads what the author writes in it. Nothing wraps around: a number that the
// game can't store is refused or brought to the nearest that it can.
#pragma once

#include <QString>

#include <cstdint>
#include <limits>
#include <optional>

struct NumberRule {
    // Whole numbers between these are read.
    int64_t least = std::numeric_limits<int32_t>::min();
    int64_t most = std::numeric_limits<int32_t>::max();
    // What is read becomes the nearest of these.
    std::optional<int64_t> from{};
    std::optional<int64_t> to{};
    // What these stand for; without one they change nothing.
    std::optional<int64_t> ifBlank{};
    std::optional<int64_t> ifUnreadable{};
    enum Shows { WhatIsWritten, WhatReplacedIt, WhatIsStored } shows = WhatIsWritten;

    int64_t lowest() const { return from.value_or(least); }
    int64_t highest() const { return to.value_or(most); }
};

struct NumberReading {
    std::optional<int64_t> value;  // to store; none changes nothing
    QString text;                  // what the field shows now
    bool isOutside = false;        // the author should know which numbers can be written
};
NumberReading ReadNumber(const NumberRule& rule, const QString& written);
