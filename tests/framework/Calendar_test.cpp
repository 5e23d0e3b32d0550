// Calendar rules in the game's zone, for different zones of the device.
#include "base/Exceptions.h"
#include "config/enums/RefreshType.h"
#include "config/enums/Week.h"
#include "framework/EngineLogCapture.h"
#include "framework/GameClock.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

namespace framework {
namespace {

using config::RefreshType;
using config::Week;

constexpr int64_t Hour = 3600;
constexpr int64_t Day = 86400;

// Sets the time zone of the whole process while it lives; tzset makes the C library read the
// changed variable. Afterwards TZ is unset, whatever it was before. Two of these at once would
// overwrite each other.
struct DeviceZone {
    explicit DeviceZone(const char* name) {
        setenv("TZ", name, 1);
        tzset();
    }
    ~DeviceZone() {
        unsetenv("TZ");
        tzset();
    }
};

TEST(DateTime, FollowsTheCalendarFromTheYear1To9999) {
    // A day that the target month lacks becomes the last day of that month, and the time of day is
    // kept. Going back 13 months from March 2024 crosses a year and lands in a February without a
    // 29th.
    EXPECT_EQ(DateTime(2023, 1, 31).AddMonths(1), DateTime(2023, 2, 28));
    EXPECT_EQ(DateTime(2024, 1, 31, 5).AddMonths(1), DateTime(2024, 2, 29, 5));
    EXPECT_EQ(DateTime(2024, 3, 31).AddMonths(-13), DateTime(2023, 2, 28));
    EXPECT_EQ(DateTime::FromUnixSeconds(0), DateTime(1970, 1, 1));
    // The fields are read as UTC, whatever the zone of the device is.
    EXPECT_EQ(DateTime(2024, 2, 29, 16).ToUnixSeconds(), 1709222400);
    // Days of the week count from Sunday as 0.
    EXPECT_EQ(DateTime(2024, 3, 3).DayOfWeek(), 0);
    // HH counts to 24 and hh to 12, so 15 becomes 03, and half past midnight below becomes 12:30.
    // M and d are not padded, and text that is no pattern is copied.
    EXPECT_EQ(DateTime(2024, 3, 1, 15, 4, 5).ToString("yyyy-MM-dd HH:mm:ss, M/d hh:mm, mm分钟ss秒"),
              "2024-03-01 15:04:05, 3/1 03:04, 04分钟05秒");
    EXPECT_EQ(DateTime(2024, 3, 1, 0, 30).ToString("hh:mm"), "12:30");
    using base::ArgumentOutOfRangeException;
    // Fields out of range are refused and not carried over: hour 24 does not become the next day.
    // Arithmetic that leaves the year 9999 throws as well.
    EXPECT_THROW(DateTime(2023, 2, 29), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(2023, 13, 1), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(2023, 1, 1, 24), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(9999, 12, 31).AddMonths(1), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(9999, 12, 31).Add(TimeSpan::FromSeconds(Day)), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MAX), ArgumentOutOfRangeException);
}

TEST(DateTimeWithZone, ShowsOneInstantInTheGamesZoneAndInTheDevices) {
    const DeviceZone device("XXX-5:30"); // east of UTC
    const GameClock game;
    // The fields are in the game's zone, 8 hours east: midnight on 1 March is 16:00 UTC on 29
    // February, and 21:30 on a device at +5:30.
    DateTimeWithZone time(2024, 3, 1);
    EXPECT_EQ(time.UtcTime(), DateTime(2024, 2, 29, 16));
    EXPECT_EQ(time.Timestamp(), 1709222400);
    EXPECT_EQ(time.LocalTime(), DateTime(2024, 2, 29, 21, 30));
    // Without a pattern the text shows the device's time, with a pattern the game's.
    EXPECT_EQ(time.ToString(), "2024/2/29 21:30:00");
    EXPECT_EQ(time.ToString("HH:mm"), "00:00");
    // A new zone changes how the instant is displayed, not the instant: the timestamp stays.
    time.SetZone(0);
    EXPECT_EQ(time.ServerTime(), DateTime(2024, 2, 29, 16));
    EXPECT_EQ(time.Timestamp(), 1709222400);
    // In zone 0 the date is 29 February. Its midnight is taken at +8, which is 28 February 16:00
    // UTC, exactly one day before the timestamp.
    EXPECT_EQ(time.Date().Timestamp(), 1709222400 - Day); // midnight of that date in the game's zone

    const DateTimeWithZone half(DateTime(2024, 3, 1, 5, 30), TimeZoneInfo::Device());
    // Zone() gives whole hours, 5 for 5:30, while the conversion to UTC uses the full offset and
    // gets midnight.
    EXPECT_EQ(half.Zone(), 5);
    EXPECT_EQ(half.UtcTime(), DateTime(2024, 3, 1));
    EXPECT_EQ(half.Timestamp(), 1709251200);

    // Comparison works in whole seconds, so two times 0.8 seconds apart are neither before nor
    // after each other. The difference keeps the milliseconds.
    const DateTimeWithZone later = time.AddSeconds(0.8);
    EXPECT_FALSE(time < later || later < time);
    EXPECT_EQ((later - time).Milliseconds(), 800);
}

// The device is one hour ahead of UTC in winter and two in summer, so noon UTC is 13:00 in January
// and 14:00 in July.
TEST(DateTimeWithZone, KnowsTheDevicesDaylightSaving) {
    const DeviceZone device("CET-1CEST,M3.5.0,M10.5.0/3");
    const GameClock game(0);
    EXPECT_EQ(DateTimeWithZone(2024, 1, 1, 12).LocalTime().Hour(), 13);
    EXPECT_EQ(DateTimeWithZone(2024, 7, 1, 12).LocalTime().Hour(), 14);
    const DateTimeWithZone summer(DateTime(2024, 7, 1, 14), TimeZoneInfo::Device());
    EXPECT_EQ(summer.UtcTime(), DateTime(2024, 7, 1, 12));
    // The conversion above used the summer offset of 2, but Zone() reports the standard offset.
    EXPECT_EQ(summer.Zone(), 1);
}

// Seconds until the next boundaries, and the boundaries in logic time.
TEST(TimeUtility, FindsTheNextBeginnings) {
    GameClock game;
    struct Case {
        int32_t month, day, hour, minute, second; // of 2024; 5 March is a Tuesday
        int64_t hourly, daily, fixed18, weekly, monthly1st, monthly16th;
    };
    // Days, weeks and months begin at 4:00, weeks on Monday. At 3:59:59 on 5 March the new day is
    // 1 second away, and Monday the 11th is 6 days and 1 second away. Exactly on a boundary the
    // answer is the full next period, never 0: at 4:00 on 16 March the next 16th is 31 days ahead.
    // The last case crosses the end of the year.
    const Case cases[] = {
        {3, 5, 3, 59, 59, 1, 1, 14 * Hour + 1, 6 * Day + 1, 27 * Day + 1, 11 * Day + 1},
        {3, 5, 4, 0, 0, Hour, Day, 14 * Hour, 6 * Day, 27 * Day, 11 * Day},
        {3, 5, 17, 59, 30, 30, 10 * Hour + 30, 30, 5 * Day + 10 * Hour + 30, 26 * Day + 10 * Hour + 30,
         10 * Day + 10 * Hour + 30},
        {3, 5, 18, 0, 0, Hour, 10 * Hour, Day, 5 * Day + 10 * Hour, 26 * Day + 10 * Hour, 10 * Day + 10 * Hour},
        {3, 11, 3, 0, 0, Hour, Hour, 15 * Hour, Hour, 21 * Day + Hour, 5 * Day + Hour},
        {3, 11, 4, 0, 0, Hour, Day, 14 * Hour, 7 * Day, 21 * Day, 5 * Day},
        {3, 16, 4, 0, 0, Hour, Day, 14 * Hour, 2 * Day, 16 * Day, 31 * Day},
        {12, 31, 23, 0, 0, Hour, 5 * Hour, 19 * Hour, 5 * Day + 5 * Hour, 5 * Hour, 15 * Day + 5 * Hour},
    };
    for (const Case& one : cases) {
        game.Set(2024, one.month, one.day, one.hour, one.minute, one.second);
        SCOPED_TRACE(TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime()).ToString("MM/dd HH:mm:ss"));
        EXPECT_EQ(TimeUtility::SecondsToNextHour(), one.hourly);
        EXPECT_EQ(TimeUtility::SecondsToNextDay(), one.daily);
        EXPECT_EQ(TimeUtility::SecondsToFixedClock(18), one.fixed18);
        EXPECT_EQ(TimeUtility::SecondsToNextWeek(), one.weekly);
        EXPECT_EQ(TimeUtility::SecondsToNextMonth1st(), one.monthly1st);
        EXPECT_EQ(TimeUtility::SecondsToNextMonth16th(), one.monthly16th);

        const int64_t now = TimeUtility::GetGameTime();
        // Hours and fixed clocks are answered in game time, but days, weeks and months in logic
        // time. NextMonth1st even takes a game time and returns a logic time, so the results must
        // not be mixed.
        const int64_t logicNow = TimeUtility::GetLogicGameTime();
        EXPECT_EQ(TimeUtility::NextHour(), now + one.hourly);
        EXPECT_EQ(TimeUtility::NextFixedTime(now, 18), now + one.fixed18);
        EXPECT_EQ(TimeUtility::NextDay(), logicNow + one.daily);
        EXPECT_EQ(TimeUtility::NextWeek(), logicNow + one.weekly);
        EXPECT_EQ(TimeUtility::NextMonth1st(now), logicNow + one.monthly1st);
        EXPECT_EQ(TimeUtility::NextMonth16th(), logicNow + one.monthly16th);

        // Whether a timestamp is in logic time depends on the type, and on whether a time is given.
        const struct {
            RefreshType type;
            int64_t seconds, clock, clockOfGiven;
        } refreshes[] = {
            {RefreshType::Hourly, one.hourly, now, now},
            {RefreshType::Daily_4, one.daily, logicNow, now},
            {RefreshType::Daily_18, one.fixed18, logicNow, now},
            {RefreshType::Monday, one.weekly, logicNow, logicNow},
            {RefreshType::Monthly1st, one.monthly1st, logicNow, logicNow},
            {RefreshType::Monthly16th, one.monthly16th, logicNow, logicNow},
        };
        // For Daily_4 and Daily_18 the two functions answer on different clocks: logic time when
        // no time is given, game time when one is. The distance in seconds is the same for both.
        for (const auto& [type, seconds, clock, clockOfGiven] : refreshes) {
            EXPECT_EQ(TimeUtility::GetNextRefreshTimeDiffByRefreshType(type), seconds);
            EXPECT_EQ(TimeUtility::GetNextRefreshTimeByRefreshType(type), clock + seconds);
            EXPECT_EQ(TimeUtility::GetNextRefreshTimeByRefreshTypeAndTime(type, now), clockOfGiven + seconds);
        }
    }
    game.Set(2024, 3, 5, 4);
    EXPECT_EQ(TimeUtility::GetNextRefreshTimeByPassDay(1), Day);
    EXPECT_GT(TimeUtility::GetNextRefreshTimeDiffByRefreshType(RefreshType::SellOut), Day);
}

TEST(TimeUtility, CountsDaysAndWeeks) {
    GameClock game;
    game.Set(2024, 3, 6, 12); // a Wednesday
    // These functions split days at midnight, not at 4:00: 3:00 and 5:00 on one date are the same
    // day.
    EXPECT_FALSE(TimeUtility::IsSameDay(At(2024, 3, 5, 23, 59, 59), At(2024, 3, 6)));
    EXPECT_TRUE(TimeUtility::IsSameDay(At(2024, 3, 6, 3), At(2024, 3, 6, 5)));
    // Counts changes of date, not spans of 24 hours: from 23:00 on the 4th to noon on the 6th only
    // 37 hours pass, yet the answer is 2. A later date gives a negative number.
    EXPECT_EQ(TimeUtility::DaysFrom(At(2024, 3, 4, 23)), 2);
    EXPECT_EQ(TimeUtility::DaysFrom(At(2024, 3, 7)), -1);
    EXPECT_EQ(TimeUtility::HoursFrom(At(2024, 3, 6, 9, 59)), 3);
    // The current day counts as 1, so yesterday is 2.
    EXPECT_EQ(TimeUtility::GetPassDayFromLogicTimestamp(At(2024, 3, 6)), 1);
    EXPECT_EQ(TimeUtility::GetPassDayFromLogicTimestamp(At(2024, 3, 5)), 2);

    // Gives midnight of the latest such weekday up to today. Today is a Wednesday, so Wednesday is
    // today itself, and Thursday lies in the week before.
    EXPECT_EQ(TimeUtility::GetPreWeekTimestamp(Week::Wednesday), At(2024, 3, 6));
    EXPECT_EQ(TimeUtility::GetPreWeekTimestamp(Week::Thursday), At(2024, 2, 29));
    // Weeks run from Monday to Sunday, so on Wednesday the 6th this week's Sunday is still to
    // come, on the 10th. The end of the range, 23:59:59, is not part of it.
    const TimeRange sunday = TimeUtility::GetCurWeekRange(Week::Sunday);
    EXPECT_EQ(sunday.StartTime, At(2024, 3, 10));
    EXPECT_TRUE(sunday.InRange(At(2024, 3, 10, 23, 59, 58)));
    EXPECT_FALSE(sunday.InRange(At(2024, 3, 10, 23, 59, 59)));
    game.Set(2024, 3, 10, 12);
    EXPECT_EQ(TimeUtility::GetCurWeekRange(Week::Monday).StartTime, At(2024, 3, 4));
}

// The functions remember what they saw at their last call, so asking changes the answer: the first
// call after a boundary returns true, and the next one false. The calls before the first boundary
// return false.
TEST(TimeUtility, TellsEachCrossingOnce) {
    GameClock game;
    game.Set(2024, 3, 4, 10, 59, 59);
    EXPECT_FALSE(TimeUtility::IsPassedHour());
    EXPECT_FALSE(TimeUtility::IsPassedDayCustomized());
    EXPECT_FALSE(TimeUtility::IsPassedMonthly16Th());
    game.Set(2024, 3, 4, 11);
    EXPECT_TRUE(TimeUtility::IsPassedHour());
    EXPECT_FALSE(TimeUtility::IsPassedHour());
    // Several missed days are reported as one crossing.
    game.Set(2024, 3, 7, 11); // the device was suspended for days
    EXPECT_TRUE(TimeUtility::IsPassedDayCustomized());
    EXPECT_FALSE(TimeUtility::IsPassedDayCustomized());
    // The day that began on the 7th lasts until 4:00 on the 8th, so one second earlier nothing has
    // been crossed.
    game.Set(2024, 3, 8, 3, 59, 59);
    EXPECT_FALSE(TimeUtility::IsPassedDayCustomized());
    game.Set(2024, 3, 8, 4);
    EXPECT_TRUE(TimeUtility::IsPassedDayCustomized());
    game.Set(2024, 3, 16, 3, 59, 59);
    EXPECT_FALSE(TimeUtility::IsPassedMonthly16Th());
    game.Set(2024, 3, 16, 4);
    EXPECT_TRUE(TimeUtility::IsPassedMonthly16Th());
    game.Set(2024, 4, 16, 3);
    EXPECT_FALSE(TimeUtility::IsPassedMonthly16Th());
}

TEST(TimeController, FollowsTheServerAndRefusesWhatLeadsOutOfTheCalendar) {
    GameClock game;
    TimeController& clock = TimeController::Instance();
    clock.CalibrateTime(game.clock->WallMilliseconds() - 5000);
    EXPECT_EQ(clock.GetMillisecondsGameTime(), game.clock->WallMilliseconds() - 5000);
    // The server's time comes in milliseconds, and the seconds are cut off, not rounded: 1999
    // becomes 1.
    clock.CalibrateTime(1999);
    EXPECT_EQ(clock.GetGameTime(), 1);
    // Only zones east of UTC get a sign added; 0 stays bare.
    for (const auto& [zone, text] : {std::pair(0, "0"), {-3, "-3"}, {9, "+9"}}) {
        clock.RefreshGameTime(game.clock->WallMilliseconds(), 5, zone);
        EXPECT_EQ(clock.DisplayZone(), text);
    }
    EXPECT_EQ(clock.PassDayTiming(), 5);

    const EngineLogCapture log;
    clock.Reset();
    // Values out of range are logged and not taken over: the zone stays at 9 from the last good
    // call, and the time is that of the wall clock. The connection still counts as made.
    clock.RefreshGameTime(INT64_MAX, 2'000'000'000, -2'000'000'000);
    EXPECT_TRUE(clock.ConnectedServer);
    EXPECT_EQ(clock.Zone(), 9);
    EXPECT_EQ(clock.GetMillisecondsGameTime(), game.clock->WallMilliseconds());
    EXPECT_EQ(log.Count(base::LogKind::Error), 2u);
}

} // namespace
} // namespace framework
