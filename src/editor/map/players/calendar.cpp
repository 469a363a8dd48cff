/*
 * Reads and replaces single parts of a date, and gives the range for the field of each.
 */
#include "editor/map/players/calendar.h"

NumberRule RuleOf(DatePart part) {
    if (part == DatePart::Year) return {.least = 0};
    return {.from = 1, .to = part == DatePart::Month ? 12 : 31, .shows = NumberRule::WhatIsStored};
}

int GetPart(Date date, DatePart part) {
    return part == DatePart::Year ? date.year() : part == DatePart::Month ? date.month() : date.day();
}

std::optional<Date> WithPart(Date date, DatePart part, int64_t number) {
    const auto take = [&](DatePart asked) { return asked == part ? int(number) : GetPart(date, asked); };
    const int year = take(DatePart::Year), month = take(DatePart::Month), day = take(DatePart::Day);
    const Date changed(Date(year, month, day, date.hour(), date.minute()).ticks(), date.kind());
    // The parts must read back as asked: 31 April can't, so changing 31 March to month 4 gives
    // none. Hour and minute are kept.
    const bool exists = changed.year() == year && changed.month() == month && changed.day() == day;
    return exists ? std::optional(changed) : std::nullopt;
}
