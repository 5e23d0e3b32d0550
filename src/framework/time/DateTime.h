// Calendar times and time spans, with a resolution of 100 nanoseconds and no zone (see DateTimeWithZone).
//
//   DateTime(2024, 1, 31).AddMonths(1) == DateTime(2024, 2, 29)
//   (DateTime(2024, 3, 1) - DateTime(2024, 2, 1)).Days() == 29
//
// The range is the years 1 to 9999; leaving it throws ArgumentOutOfRangeException.
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

class TimeSpan {
public:
    static constexpr int64_t TicksPerMillisecond = 10'000;
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static constexpr int64_t TicksPerHour = 3600 * TicksPerSecond;
    static constexpr int64_t TicksPerDay = 24 * TicksPerHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : ticks_(ticks) {}
    static constexpr TimeSpan FromSeconds(int64_t seconds) { return TimeSpan(seconds * TicksPerSecond); }

    constexpr int64_t Ticks() const { return ticks_; }
    // Whole units, truncated.
    constexpr int64_t Days() const { return ticks_ / TicksPerDay; }
    constexpr int64_t Hours() const { return ticks_ / TicksPerHour; }
    constexpr int64_t Seconds() const { return ticks_ / TicksPerSecond; }
    constexpr int64_t Milliseconds() const { return ticks_ / TicksPerMillisecond; }

    friend constexpr auto operator<=>(TimeSpan, TimeSpan) = default;

private:
    int64_t ticks_ = 0;
};

class DateTime {
public:
    DateTime() = default; // the start of year 1
    DateTime(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0, int32_t second = 0,
             int32_t millisecond = 0);
    static DateTime FromUnixMilliseconds(int64_t milliseconds);
    static DateTime FromUnixSeconds(int64_t seconds);
    int64_t ToUnixSeconds() const;

    int32_t Year() const;
    int32_t Month() const;
    int32_t Day() const;
    int32_t Hour() const;
    int32_t Minute() const;
    int32_t Second() const;
    int32_t Millisecond() const;
    int32_t DayOfWeek() const; // Sunday 0 to Saturday 6
    DateTime Date() const;     // midnight of the same day
    TimeSpan TimeOfDay() const;

    // Keeps the day of the month, clamped to the month's length.
    DateTime AddMonths(int32_t months) const;
    DateTime Add(TimeSpan span) const;

    TimeSpan operator-(DateTime other) const { return TimeSpan(ticks_ - other.ticks_); }
    friend auto operator<=>(DateTime, DateTime) = default;

    // yyyy, MM, dd, HH, hh (12-hour), mm, ss and fff (milliseconds); a single letter omits the leading zero. Other
    // characters are literal.
    std::string ToString(std::string_view format) const;

private:
    static DateTime FromTicks(int64_t ticks);

    int64_t ticks_ = 0;
};

} // namespace framework
