/*
 * Finds calendar boundaries by turning a timestamp into a wall clock time in the game's zone,
 * going back to the start of its day or month and adding from there. The helpers ending in After
 * hold these rules. The Next, SecondsTo and IsPassed functions share them, so changing one rule
 * affects all three groups. Boundaries of days, weeks and months are worked out on the logic
 * clock, those of hours and fixed clocks on game time. The IsPassed functions keep the boundaries
 * they wait for in the client context until Reset.
 */
#include "framework/time/TimeUtility.h"

#include "base/Context.h"
#include "base/Logger.h"
#include "config/enums/RefreshType.h"
#include "framework/time/TimeController.h"

#include <array>
#include <optional>

namespace framework {

namespace {

using base::Logger;

// These return the next boundary after a wall clock time.
DateTimeWithZone HourAfter(const DateTimeWithZone& now) {
    // At 23:15 this adds 24 hours to midnight, which carries over to the next day.
    return now.Date().AddHours(now.Hour() + 1);
}
DateTimeWithZone DayAfter(const DateTimeWithZone& now) {
    return now.Date().AddDays(1);
}
DateTimeWithZone MondayAfter(const DateTimeWithZone& now) {
    // DayOfWeek counts from Sunday 0. Sunday is 1 day before Monday, Saturday 8 - 6 = 2 days, and
    // Monday itself 7 days, so the result is never today.
    return now.Date().AddDays(now.DayOfWeek() == 0 ? 1 : 8 - now.DayOfWeek());
}
DateTimeWithZone FirstAfter(const DateTimeWithZone& now) {
    return DateTimeWithZone(now.Year(), now.Month(), 1).AddMonths(1);
}
DateTimeWithZone SixteenthAfter(const DateTimeWithZone& now) {
    // On the 16th itself this already gives the 16th of the next month.
    return DateTimeWithZone(now.Year(), now.Month(), 16).AddMonths(now.Day() < 16 ? 0 : 1);
}
DateTimeWithZone FixedClockAfter(const DateTimeWithZone& now, int32_t hour) {
    // Shifting back by `hour` makes the fixed clock fall on midnight, so the day rule applies. For
    // hour 18, 17:00 becomes 23:00 of the day before and gives 18:00 today, while 18:00 becomes
    // 00:00 today and gives 18:00 tomorrow.
    return now.AddHours(-hour).Date().AddDays(1).AddHours(hour);
}

DateTimeWithZone Now() {
    return TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
}
DateTimeWithZone LogicNow() {
    return TimeUtility::ToLocalDateTime(TimeUtility::GetLogicGameTime());
}
DateTimeWithZone LogicDateTime(int64_t time) {
    // Expects game time. A logic time would be shifted back twice.
    return TimeUtility::ToLocalDateTime(TimeUtility::ToLogicTime(time));
}

int64_t SecondsUntil(DateTimeWithZone (*next)(const DateTimeWithZone&), const DateTimeWithZone& now) {
    return (next(now) - now).Seconds();
}

// Converts to Monday 0 ... Sunday 6.
int32_t DayOfGameWeek(int32_t dayOfWeek) {
    return (dayOfWeek + 6) % 7;
}

int64_t WarnOfRefreshType(config::RefreshType type, int64_t answer) {
    GAME_WARNING("当前的刷新类型不支持返回刷新时间,RefreshType = {0}", type);
    return answer;
}

// The boundaries checked by the IsPassed functions.
enum Boundary { Hour, Day, FixedClock, Monday, Monthly1St, Monthly16Th, BoundaryCount };
// An empty entry means that this boundary hasn't been checked since the start or the last Reset.
struct Boundaries {
    std::array<std::optional<DateTimeWithZone>, BoundaryCount> next;
};
Boundaries& Waiting() {
    return base::Context::Client().Get<Boundaries>();
}

template <class Next>
bool IsPassed(Boundary boundary, const DateTimeWithZone& now, Next next) {
    auto& waiting = Waiting().next[boundary];
    if (!waiting) waiting = next(now);
    // Reaching the boundary exactly counts as passing it.
    if (*waiting - now > TimeSpan()) return false;
    // Counts from `now`, not from the old boundary, so a jump over several is reported once. If
    // 10:00 was awaited and it is 12:30, this returns true and then waits for 13:00.
    waiting = next(now);
    return true;
}

} // namespace

int64_t TimeUtility::GetGameTime() {
    return TimeController::Instance().GetGameTime();
}
int64_t TimeUtility::GetLogicGameTime() {
    return TimeController::Instance().GetLogicGameTime();
}
int64_t TimeUtility::ToLogicTime(int64_t time) {
    // If the game's day begins at 4:00, 03:00 on the 2nd becomes 23:00 on the 1st, and so still
    // belongs to the day before.
    return ToOffsetTime(time, TimeController::Instance().PassDayTiming());
}

DateTimeWithZone TimeUtility::GetDateTimeBySecond(int64_t timeStamp) {
    return GetDateTimeBySecond(timeStamp, TimeController::Instance().Zone());
}
DateTimeWithZone TimeUtility::GetDateTimeBySecond(int64_t timeStamp, int32_t zone) {
    const TimeZoneInfo info = GetTimeZoneInfoByOffset(zone);
    return {info.FromUtc(DateTime::FromUnixSeconds(timeStamp)), info};
}
DateTimeWithZone TimeUtility::GetDateTimeByMillisecond(int64_t timeStamp) {
    return GetDateTimeByMillisecond(timeStamp, TimeController::Instance().Zone());
}
DateTimeWithZone TimeUtility::GetDateTimeByMillisecond(int64_t timeStamp, int32_t zone) {
    const TimeZoneInfo info = GetTimeZoneInfoByOffset(zone);
    return {info.FromUtc(DateTime::FromUnixMilliseconds(timeStamp)), info};
}
int64_t TimeUtility::ToTimestamp(DateTime dateTime) {
    return DateTimeWithZone(dateTime, TimeController::Instance().Zone()).Timestamp();
}

bool TimeUtility::IsSameDay(int64_t timestamp1, int64_t timestamp2) {
    // Compares dates, not the distance: 23:59 and 00:01 are different days.
    return ToLocalDateTime(timestamp1).ServerTime().Date() == ToLocalDateTime(timestamp2).ServerTime().Date();
}
int32_t TimeUtility::DaysFrom(int64_t start) {
    // Counts changes of date, so from 23:00 yesterday to 01:00 today is 1. A start on a later date
    // gives a negative number.
    return static_cast<int32_t>((Now().ServerTime().Date() - ToLocalDateTime(start).ServerTime().Date()).Days());
}
int32_t TimeUtility::HoursFrom(int64_t start) {
    // Moves both times to their next full hour, so this counts the hours begun: from 10:59 to
    // 11:01 is 12:00 - 11:00 = 1.
    return static_cast<int32_t>((HourAfter(Now()) - HourAfter(ToLocalDateTime(start))).Hours());
}

int32_t TimeUtility::GetPassDayFromLogicTimestamp(int64_t starTime) {
    // `starTime` isn't converted here, so it must already be a logic time to match LogicNow.
    const TimeSpan passed = LogicNow().ServerTime().Date() - ToLocalDateTime(starTime).ServerTime().Date();
    const auto day = static_cast<int32_t>(passed.Days() + 1);
    GAME_LOG("当前的时间为:{0},传入的时间为：{1},相隔的天数为:{2}", GetLogicGameTime(), starTime, day);
    return day;
}

int64_t TimeUtility::GetNextRefreshTimeByPassDay(int32_t passDay) {
    const DateTimeWithZone now = LogicNow();
    // A `passDay` of 1 means the next start of a day. With 0 the result is zero or negative,
    // because today has already begun.
    return (now.Date().AddDays(passDay) - now).Seconds();
}

int64_t TimeUtility::GetPreWeekTimestamp(config::Week week) {
    const DateTimeWithZone now = LogicNow();
    // Adding 7 keeps the remainder from going negative. If today is 2 and `week` is 5, the day was
    // (2 - 5 + 7) % 7 = 4 days ago.
    const int32_t daysAgo = (now.DayOfWeek() - static_cast<int32_t>(week) + 7) % 7;
    return now.Date().AddDays(-daysAgo).Timestamp();
}

TimeRange TimeUtility::GetCurWeekRange(config::Week week) {
    const DateTimeWithZone now = LogicNow();
    // Negative for a day of this week that has gone by: on Sunday, Monday is 0 - 6 = -6 days
    // ahead. Both days must be converted first, or Sunday would count as the start of the week.
    const int32_t daysAhead = DayOfGameWeek(static_cast<int32_t>(week)) - DayOfGameWeek(now.DayOfWeek());
    const int64_t start = now.Date().AddDays(daysAhead).Timestamp();
    return {start, start + DaySeconds - 1};
}

int64_t TimeUtility::NextHour(int64_t time) {
    return HourAfter(ToLocalDateTime(time)).Timestamp();
}
int64_t TimeUtility::NextFixedTime(int64_t time, int32_t hour) {
    return FixedClockAfter(ToLocalDateTime(time), hour).Timestamp();
}
int64_t TimeUtility::NextDay() {
    return DayAfter(LogicNow()).Timestamp();
}
int64_t TimeUtility::NextWeek(int64_t time) {
    return MondayAfter(LogicDateTime(time)).Timestamp();
}
int64_t TimeUtility::NextMonth1st(int64_t time) {
    return FirstAfter(LogicDateTime(time)).Timestamp();
}
int64_t TimeUtility::NextMonth16th(int64_t time) {
    return SixteenthAfter(LogicDateTime(time)).Timestamp();
}

int64_t TimeUtility::SecondsToNextMinute() {
    // Ranges from 60 at the start of a minute down to 1, and is never 0.
    return 60 - Now().Second();
}
int64_t TimeUtility::SecondsToNextHour() {
    return SecondsUntil(HourAfter, Now());
}
int64_t TimeUtility::SecondsToFixedClock(int32_t hour) {
    // Reads the clock once, so that the boundary and the difference refer to the same moment.
    const int64_t now = GetGameTime();
    return NextFixedTime(now, hour) - now;
}
int64_t TimeUtility::SecondsToNextDay() {
    return SecondsUntil(DayAfter, LogicNow());
}
int64_t TimeUtility::SecondsToNextWeek() {
    return SecondsUntil(MondayAfter, LogicNow());
}
int64_t TimeUtility::SecondsToNextMonth1st() {
    return SecondsUntil(FirstAfter, LogicNow());
}
int64_t TimeUtility::SecondsToNextMonth16th() {
    return SecondsUntil(SixteenthAfter, LogicNow());
}

int64_t TimeUtility::GetNextRefreshTimeDiffByRefreshType(config::RefreshType type) {
    switch (type) {
    case config::RefreshType::Hourly: return SecondsToNextHour();
    // Uses 4:00 of game time, whatever PassDayTiming is.
    case config::RefreshType::Daily_4: return SecondsToFixedClock(4);
    case config::RefreshType::Monday: return SecondsToNextWeek();
    case config::RefreshType::Monthly1st: return SecondsToNextMonth1st();
    case config::RefreshType::Monthly16th: return SecondsToNextMonth16th();
    case config::RefreshType::Daily_18: return SecondsToFixedClock(18);
    // A long time, so that callers don't retry immediately.
    default: return WarnOfRefreshType(type, 3650 * DaySeconds);
    }
}

int64_t TimeUtility::GetNextRefreshTimeByRefreshType(config::RefreshType type) {
    switch (type) {
    case config::RefreshType::Hourly: return NextHour();
    // Follows PassDayTiming and returns the logic midnight at which the next game day starts.
    case config::RefreshType::Daily_4: return NextDay();
    case config::RefreshType::Monday: return NextWeek();
    case config::RefreshType::Monthly1st: return NextMonth1st();
    case config::RefreshType::Monthly16th: return NextMonth16th();
    // The fixed clock is found in game time and then converted, to be comparable with
    // GetLogicGameTime. If the day begins at 4:00, 18:00 is returned as 14:00.
    case config::RefreshType::Daily_18: return ToLogicTime(NextFixedTime(GetGameTime(), 18));
    default: return WarnOfRefreshType(type, GetGameTime());
    }
}

int64_t TimeUtility::GetNextRefreshTimeByRefreshTypeAndTime(config::RefreshType type, int64_t timestamp) {
    switch (type) {
    case config::RefreshType::Hourly: return NextHour(timestamp);
    case config::RefreshType::Daily_4: return NextFixedTime(timestamp, 4);
    case config::RefreshType::Monday: return NextWeek(timestamp);
    case config::RefreshType::Monthly1st: return NextMonth1st(timestamp);
    case config::RefreshType::Monthly16th: return NextMonth16th(timestamp);
    case config::RefreshType::Daily_18: return NextFixedTime(timestamp, 18);
    default: return WarnOfRefreshType(type, GetGameTime());
    }
}

bool TimeUtility::IsPassedHour() {
    return IsPassed(Hour, Now(), HourAfter);
}

bool TimeUtility::IsPassedDayCustomized() {
    const DateTimeWithZone now = LogicNow();
    if (!IsPassed(Day, now, DayAfter)) return false;
    if (Logger::Inst) {
        GAME_LOG_T("Time", "[TimeUtility:IsPassedDayCustomized] 逻辑时间点跨天:{0}", now);
        // IsPassed has already replaced the boundary, so this logs the next one and not the one
        // just crossed.
        GAME_LOG_T("Time", "[TimeUtility:IsPassedDayCustomized] 新的跨天时间{0}点", *Waiting().next[Day]);
    }
    return true;
}

bool TimeUtility::IsPassedFixedClock() {
    // The hour is read when a boundary is computed. A change to FixedClockTiming therefore takes
    // effect after the recorded boundary has passed or after Reset.
    return IsPassed(FixedClock, Now(), [](const DateTimeWithZone& now) {
        return FixedClockAfter(now, TimeController::Instance().FixedClockTiming());
    });
}

bool TimeUtility::IsPassedMonday() {
    return IsPassed(Monday, LogicNow(), MondayAfter);
}
bool TimeUtility::IsPassedMonthly1St() {
    return IsPassed(Monthly1St, LogicNow(), FirstAfter);
}
bool TimeUtility::IsPassedMonthly16Th() {
    return IsPassed(Monthly16Th, LogicNow(), SixteenthAfter);
}
void TimeUtility::Reset() {
    // Without this, boundaries recorded in an earlier session would decide the first answers of
    // the new one.
    Waiting() = {};
}

} // namespace framework
