/*
 * Turns ticks into calendar dates and back, by the Gregorian rules carried back to year 1, and
 * does arithmetic on them. DaysBefore counts the days up to a date and CivilOf undoes this. Both
 * work on whole days, so the members split the time of day off the ticks first and add it again
 * where it is kept.
 */
#include "base/date.h"

#include <QDateTime>

#include <algorithm>
#include <cmath>

namespace {

struct Civil {
    int year, month, day;
};

constexpr int kMonthDays[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};

constexpr bool IsLeap(int year) {
    return year % 4 == 0 && (year % 100 != 0 || year % 400 == 0);
}
constexpr int DaysIn(int year, int month) {
    return month == 2 && IsLeap(year) ? 29 : kMonthDays[month - 1];
}

// Days since the first day of year 1.
constexpr int64_t DaysBefore(int year, int month, int day) {
    const int64_t y = year - 1;
    // Adds the leap days of the years before: for 2000, y is 1999 and 499 - 19 + 4 gives 484.
    int64_t days = y * 365 + y / 4 - y / 100 + y / 400;
    for (int m = 1; m < month; ++m) days += DaysIn(year, m);
    return days + day - 1;
}

Civil CivilOf(int64_t days) {
    const int64_t in400 = days % 146'097;
    // The fourth century is a day longer than the others: on its last day 146,096 / 36,524 gives
    // 4, which must stay 3.
    const int64_t centuries = std::min<int64_t>(in400 / 36'524, 3);
    const int64_t inCentury = in400 - centuries * 36'524;
    const int64_t in4 = inCentury % 1'461;
    // Likewise the last day of a leap year, 1,460 / 365, would give 4.
    const int64_t years = std::min<int64_t>(in4 / 365, 3);
    const int year =
        static_cast<int>(days / 146'097 * 400 + centuries * 100 + inCentury / 1'461 * 4 + years + 1);
    int left = static_cast<int>(in4 - years * 365);
    int month = 1;
    while (left >= DaysIn(year, month)) left -= DaysIn(year, month++);
    return {year, month, left + 1};
}

Date FromClock(const QDateTime& time, Date::Kind kind) {
    const QDate day = time.date();
    const Date date(day.year(), day.month(), day.day());
    return Date(date.ticks() + int64_t(time.time().msecsSinceStartOfDay()) * 10'000, kind);
}

}  // namespace

Date::Date(int year, int month, int day, int hour, int minute, int second) {
    if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > DaysIn(year, month)) return;
    ticks_ =
        DaysBefore(year, month, day) * kTicksPerDay + (hour * 3600 + minute * 60 + second) * kTicksPerSecond;
}

Date Date::now() {
    return FromClock(QDateTime::currentDateTime(), Local);
}
int Date::year() const {
    return CivilOf(ticks_ / kTicksPerDay).year;
}
int Date::month() const {
    return CivilOf(ticks_ / kTicksPerDay).month;
}
int Date::day() const {
    return CivilOf(ticks_ / kTicksPerDay).day;
}

Date Date::addDays(int64_t days) const {
    const int64_t limit = kMaxTicks / kTicksPerDay;
    // One day more than the whole range still reaches either end from anywhere, and keeps the
    // product and the sum within 64 bits.
    days = std::clamp(days, -limit - 1, limit + 1);
    return Date(std::clamp<int64_t>(ticks_ + days * kTicksPerDay, 0, kMaxTicks), kind_);
}

Date Date::addSeconds(double seconds) const {
    const double ticks = static_cast<double>(ticks_) + std::round(seconds * 1000) * 10'000;
    // Written as a negation so that NaN ends here too. The range is tested in floating point
    // before llround, which can't take huge values.
    if (!(ticks > 0)) return Date(0, kind_);
    return ticks >= static_cast<double>(kMaxTicks)
               ? Date(kMaxTicks, kind_)
               : Date(ticks_ + std::llround(seconds * 1000) * 10'000, kind_);
}

Date Date::addMonths(int months) const {
    const Civil at = CivilOf(ticks_ / kTicksPerDay);
    // Months counted from a year 0, so January of year 1 is 12. For 31 January 1940 plus one
    // month, 23,281 gives year 1940 and month 2, and the day drops to 29.
    const int64_t count = int64_t(at.year) * 12 + at.month - 1 + months;
    if (count < 12) return Date(0, kind_);
    if (count >= 10'000 * 12) return Date(kMaxTicks, kind_);
    const int year = static_cast<int>(count / 12), month = static_cast<int>(count % 12) + 1;
    const int day = std::min(at.day, DaysIn(year, month));
    return Date(DaysBefore(year, month, day) * kTicksPerDay + ticks_ % kTicksPerDay, kind_);
}

Date Date::fromBinary(uint64_t bits) {
    const auto ticks = static_cast<int64_t>(bits & 0x3FFF'FFFF'FFFF'FFFF);
    // The 62 bits can hold more than kMaxTicks, so larger values are cut to the last tick of year
    // 9999.
    return Date(std::min(ticks, kMaxTicks), static_cast<Kind>(bits >> 62));
}

QString Date::toIsoText() const {
    const Civil at = CivilOf(ticks_ / kTicksPerDay);
    QString text = QString::asprintf("%04d-%02d-%02d", at.year, at.month, at.day);
    if (ticks_ % kTicksPerDay) text += QString::asprintf("T%02d:%02d:%02d", hour(), minute(), second());
    return text;
}
