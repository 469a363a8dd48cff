// Dates as saves hold them: ticks of 100 ns since the first day of year 1, and the kind of clock they belong
// to.
#pragma once

#include <QString>

#include <compare>
#include <cstdint>

class Date {
  public:
    enum Kind : uint8_t { Unspecified = 0, Utc = 1, Local = 2, LocalAmbiguous = 3 };
    static constexpr int64_t kTicksPerSecond = 10'000'000;
    static constexpr int64_t kTicksPerDay = 86'400 * kTicksPerSecond;
    static constexpr int64_t kMaxTicks = 3'652'059 * kTicksPerDay - 1;  // the last tick of year 9999

    constexpr Date() = default;
    constexpr explicit Date(int64_t ticks, Kind kind = Unspecified) : ticks_(ticks), kind_(kind) {}
    // The day and the time of day; a day that the month lacks gives the default date.
    Date(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static Date now();

    constexpr int64_t ticks() const { return ticks_; }
    constexpr Kind kind() const { return kind_; }
    int year() const;
    int month() const;
    int day() const;
    int hour() const { return static_cast<int>(ticks_ / (3600 * kTicksPerSecond) % 24); }
    int minute() const { return static_cast<int>(ticks_ / (60 * kTicksPerSecond) % 60); }
    int second() const { return static_cast<int>(ticks_ / kTicksPerSecond % 60); }

    // Results outside the years 1 to 9999 stop at the end of that range. Adding months keeps the day where
    // the month has it, else takes the month's last day.
    Date addDays(int64_t days) const;
    Date addSeconds(double seconds) const;
    Date addMonths(int months) const;
    int64_t daysTo(Date other) const { return (other.ticks_ - ticks_) / kTicksPerDay; }

    // The kind of clock doesn't count in comparisons.
    friend constexpr bool operator==(Date a, Date b) { return a.ticks_ == b.ticks_; }
    friend constexpr auto operator<=>(Date a, Date b) { return a.ticks_ <=> b.ticks_; }

    // The stored 64 bits: ticks in the low 62, the kind in the top 2.
    uint64_t toBinary() const { return static_cast<uint64_t>(ticks_) | (static_cast<uint64_t>(kind_) << 62); }
    static Date fromBinary(uint64_t bits);

    QString toIsoText() const;  // 1939-09-01, or 1939-09-01T04:45:00 with a time of day

  private:
    int64_t ticks_ = 0;
    Kind kind_ = Unspecified;
};
