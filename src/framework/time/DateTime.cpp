/*
 * Stores a calendar time as one count of ticks from the start of year 1 and converts it to and
 * from date fields, Unix times and text. The constructor and FromTicks check the range before they
 * keep a count, and the conversions from Unix time, Date, Add and AddMonths all end in FromTicks,
 * so a count stays between 0 and LastTick. The getters rely on this: they split the count into
 * whole days, which chrono turns into a date, and the rest of the day, which comes from TimeOfDay.
 * ToString is built on the getters.
 */
#include "framework/time/DateTime.h"

#include "base/Exceptions.h"

#include <chrono>

namespace framework {

namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr year_month_day FirstDay{std::chrono::year{1}, std::chrono::month{1}, std::chrono::day{1}};
// The first day lies before 1970, so its day count is negative; negated, it gives the ticks from
// year 1 to the Unix epoch.
constexpr int64_t UnixTicks = -int64_t{sys_days(FirstDay).time_since_epoch().count()} * TimeSpan::TicksPerDay;
constexpr int64_t LastTick = 3'155'378'975'999'999'999; // the end of year 9999

year_month_day DateOf(int64_t ticks) {
    return sys_days(FirstDay) + days(ticks / TimeSpan::TicksPerDay);
}

[[noreturn]] void ThrowOutside() {
    throw base::ArgumentOutOfRangeException("this leads out of the calendar");
}

bool IsIn(int32_t value, int32_t from, int32_t to) {
    return from <= value && value <= to;
}

} // namespace

DateTime::DateTime(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute, int32_t second,
                   int32_t millisecond) {
    const year_month_day date{std::chrono::year{year}, std::chrono::month{static_cast<unsigned>(month)},
                              std::chrono::day{static_cast<unsigned>(day)}};
    // The raw numbers are tested as well as the date, because chrono's types hold smaller integers
    // and a month like 257 could turn into a valid one. date.ok() then rejects days that the month
    // lacks, such as 30 February.
    if (!IsIn(year, 1, 9999) || !IsIn(month, 1, 12) || !IsIn(day, 1, 31) || !date.ok() || !IsIn(hour, 0, 23) ||
        !IsIn(minute, 0, 59) || !IsIn(second, 0, 59) || !IsIn(millisecond, 0, 999))
        ThrowOutside();
    const int64_t seconds = hour * 3600 + minute * 60 + second;
    ticks_ = (sys_days(date) - sys_days(FirstDay)).count() * TimeSpan::TicksPerDay +
             seconds * TimeSpan::TicksPerSecond + millisecond * TimeSpan::TicksPerMillisecond;
}

DateTime DateTime::FromTicks(int64_t ticks) {
    if (ticks < 0 || ticks > LastTick) ThrowOutside();
    DateTime time;
    time.ticks_ = ticks;
    return time;
}

DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
    int64_t ticks = 0;
    // Both steps can overflow for extreme input, and FromTicks can only judge a sum that was
    // computed correctly.
    if (__builtin_mul_overflow(milliseconds, TimeSpan::TicksPerMillisecond, &ticks) ||
        __builtin_add_overflow(ticks, UnixTicks, &ticks))
        ThrowOutside();
    return FromTicks(ticks);
}

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    int64_t milliseconds = 0;
    if (__builtin_mul_overflow(seconds, 1000, &milliseconds)) ThrowOutside();
    return FromUnixMilliseconds(milliseconds);
}

int64_t DateTime::ToUnixSeconds() const {
    return (ticks_ - UnixTicks) / TimeSpan::TicksPerSecond;
}

int32_t DateTime::Year() const {
    return static_cast<int>(DateOf(ticks_).year());
}
int32_t DateTime::Month() const {
    return static_cast<int32_t>(static_cast<unsigned>(DateOf(ticks_).month()));
}
int32_t DateTime::Day() const {
    return static_cast<int32_t>(static_cast<unsigned>(DateOf(ticks_).day()));
}
int32_t DateTime::Hour() const {
    return static_cast<int32_t>(TimeOfDay().Hours());
}
int32_t DateTime::Minute() const {
    // For 18:30:05 the day has 66605 seconds, which are 1110 whole minutes, and 1110 % 60 is 30.
    return static_cast<int32_t>(TimeOfDay().Seconds() / 60 % 60);
}
int32_t DateTime::Second() const {
    return static_cast<int32_t>(TimeOfDay().Seconds() % 60);
}
int32_t DateTime::Millisecond() const {
    return static_cast<int32_t>(TimeOfDay().Milliseconds() % 1000);
}
int32_t DateTime::DayOfWeek() const {
    return static_cast<int32_t>((ticks_ / TimeSpan::TicksPerDay + 1) % 7); // the first day of year 1 was a Monday
}
DateTime DateTime::Date() const {
    return FromTicks(ticks_ - ticks_ % TimeSpan::TicksPerDay);
}
TimeSpan DateTime::TimeOfDay() const {
    return TimeSpan(ticks_ % TimeSpan::TicksPerDay);
}

DateTime DateTime::AddMonths(int32_t months) const {
    const year_month_day date = DateOf(ticks_);
    // Months are counted from January of year 0, so that carrying into another year is plain
    // division. January 2024 plus 1 is 2024 * 12 + 0 + 1 = 24289, which splits into year 2024 and
    // month 1 + 1 = 2.
    const int64_t month =
        int64_t{static_cast<int>(date.year())} * 12 + static_cast<unsigned>(date.month()) - 1 + months;
    // 12 is January of year 1 and 120000 would be January of year 10000.
    if (month < 12 || month >= 10'000 * 12) ThrowOutside();
    const std::chrono::year_month target{std::chrono::year{static_cast<int>(month / 12)},
                                         std::chrono::month{static_cast<unsigned>(month % 12 + 1)}};
    const std::chrono::day last = (target / std::chrono::last).day();
    // From 31 January 2024 to February this takes the smaller of 31 and 29.
    const year_month_day moved = target / std::min(date.day(), last);
    // Moves midnight by the whole days between the two dates, then puts the time of day back.
    return Date().Add(TimeSpan((sys_days(moved) - sys_days(date)).count() * TimeSpan::TicksPerDay)).Add(TimeOfDay());
}

DateTime DateTime::Add(TimeSpan span) const {
    int64_t ticks = 0;
    if (__builtin_add_overflow(ticks_, span.Ticks(), &ticks)) ThrowOutside();
    return FromTicks(ticks);
}

std::string DateTime::ToString(std::string_view format) const {
    const auto number = [&](char letter) {
        switch (letter) {
        case 'y': return Year();
        case 'M': return Month();
        case 'd': return Day();
        case 'H': return Hour();
        // Maps 0 to 12, 12 to 12 and 13 to 1.
        case 'h': return (Hour() + 11) % 12 + 1;
        case 'm': return Minute();
        case 's': return Second();
        default: return -1;
        }
    };
    std::string text;
    for (size_t i = 0; i < format.size();) {
        // A run of one repeated character is handled as a unit. At the end of the format the
        // search finds nothing and returns npos, which the minimum turns into the size.
        const size_t end = std::min(format.find_first_not_of(format[i], i), format.size());
        if (format[i] == 'f') { // the leading digits of the fraction
            // Adding 1000 keeps the leading zeros: 7 gives "1007", of which "fff" takes "007" and
            // "ff" takes "00". More than three letters still give three digits.
            const std::string fraction = std::to_string(1000 + Millisecond());
            text += fraction.substr(1, end - i);
            i = end;
            continue;
        }
        const int32_t value = number(format[i]);
        // The fields are never negative, so -1 can mark a character that isn't a pattern.
        if (value < 0) {
            text += format.substr(i, end - i);
        } else {
            const std::string digits = std::to_string(value);
            // The run's length is a minimum width: "dd" turns 5 into "05", but "yy" still gives
            // all of 2024.
            if (digits.size() < end - i) text.append(end - i - digits.size(), '0');
            text += digits;
        }
        i = end;
    }
    return text;
}

} // namespace framework
