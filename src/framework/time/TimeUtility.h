// Calendar rules: when the next hour, day, week or half month begins in the game's zone, and whether it has been
// reached.
//
// Times are seconds of game time. The game's day begins some hours after midnight (TimeController::PassDayTiming), so
// the rules for days, weeks and months use a "logic" clock that is that many hours behind. They return logic times:
// compare them with GetLogicGameTime, never with GetGameTime. Functions marked (real) use game time.
#pragma once

#include "framework/time/DateTimeWithZone.h"
#include "framework/time/TimeRange.h"

#include <cstdint>

namespace config {
enum class RefreshType : int32_t;
enum class Week : int32_t;
} // namespace config

namespace framework {

class TimeUtility {
public:
    static constexpr int64_t DaySeconds = 86400;

    static int64_t GetGameTime();
    static int64_t GetLogicGameTime();
    static int64_t ToLogicTime(int64_t time);
    static int64_t ToOffsetTime(int64_t time, int32_t offsetHour) { return time - int64_t{offsetHour} * 3600; }

    static TimeZoneInfo GetTimeZoneInfoByOffset(int32_t hours) { return TimeZoneInfo::FromOffset(hours); }
    // In the game's zone, unless another one is given.
    static DateTimeWithZone GetDateTimeBySecond(int64_t timeStamp);
    static DateTimeWithZone GetDateTimeBySecond(int64_t timeStamp, int32_t zone);
    static DateTimeWithZone GetDateTimeByMillisecond(int64_t timeStamp);
    static DateTimeWithZone GetDateTimeByMillisecond(int64_t timeStamp, int32_t zone);
    static DateTimeWithZone ToLocalDateTime(int64_t ts) { return GetDateTimeBySecond(ts); }
    static DateTimeWithZone ToDateTime(int64_t ts, int32_t zone) { return GetDateTimeBySecond(ts, zone); }
    static DateTimeWithZone MilliToLocalDateTime(int64_t milli) { return GetDateTimeByMillisecond(milli); }
    static DateTimeWithZone MilliToLocalDateTime(int64_t milli, int32_t zone) {
        return GetDateTimeByMillisecond(milli, zone);
    }
    static DateTimeWithZone GetDateTime(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0,
                                        int32_t second = 0, int32_t millisecond = 0) {
        return {year, month, day, hour, minute, second, millisecond};
    }
    // Converts a wall clock time in the game's zone to a timestamp.
    static int64_t ToTimestamp(DateTime dateTime);

    // These use calendar days, which change at midnight.
    static bool IsSameDay(int64_t timestamp1, int64_t timestamp2);
    static int32_t DaysFrom(int64_t start);
    static int32_t HoursFrom(int64_t start);
    // Today's day number, where the day of this logic time is day 1.
    static int32_t GetPassDayFromLogicTimestamp(int64_t starTime);
    // Seconds until the start of the day that is `passDay` days after today.
    static int64_t GetNextRefreshTimeByPassDay(int32_t passDay);
    // The start of the most recent such weekday, including today.
    static int64_t GetPreWeekTimestamp(config::Week week);
    // That day of the current week, which starts on Monday. Its last second is excluded.
    static TimeRange GetCurWeekRange(config::Week week);

    // The result is always later than the given time, even if that time is a boundary itself.
    static int64_t NextHour() { return NextHour(GetGameTime()); } // (real)
    static int64_t NextHour(int64_t time);                        // (real)
    static int64_t NextFixedTime(int64_t time, int32_t hour);     // (real)
    static int64_t NextDay();
    static int64_t NextWeek() { return NextWeek(GetGameTime()); }
    static int64_t NextWeek(int64_t time);
    static int64_t NextMonth1st() { return NextMonth1st(GetGameTime()); }
    static int64_t NextMonth1st(int64_t time);
    static int64_t NextMonth16th() { return NextMonth16th(GetGameTime()); }
    static int64_t NextMonth16th(int64_t time);

    static int64_t SecondsToNextMinute();
    static int64_t SecondsToNextHour();
    static int64_t SecondsToFixedClock(int32_t hour);
    static int64_t SecondsToNextDay();
    static int64_t SecondsToNextWeek();
    static int64_t SecondsToNextMonth1st();
    static int64_t SecondsToNextMonth16th();

    // A type that never refreshes is logged and returns a very long span or, as a timestamp, now.
    static int64_t GetNextRefreshTimeDiffByRefreshType(config::RefreshType type);
    // Returns a logic time, except for the next hour (real).
    static int64_t GetNextRefreshTimeByRefreshType(config::RefreshType type);
    // Returns real time for hours and fixed clocks, logic time for the others.
    static int64_t GetNextRefreshTimeByRefreshTypeAndTime(config::RefreshType type, int64_t timestamp);

    // Whether the boundary was crossed since the last call. Each crossing is reported once; the first call only records
    // the next boundary.
    static bool IsPassedHour();
    static bool IsPassedDayCustomized();
    static bool IsPassedFixedClock();
    static bool IsPassedMonday();
    static bool IsPassedMonthly1St();
    static bool IsPassedMonthly16Th();
    // Forgets the recorded boundaries, for a new session.
    static void Reset();
};

} // namespace framework
