/*
 * Converts between a zone's wall clock and UTC, and keeps both for each instant so that reading
 * either costs nothing. A zone with a fixed offset only adds or subtracts hours, while the
 * device's zone asks the C library, which knows about daylight saving. The constructors start from
 * the wall clock and derive UTC; SetZone goes the other way.
 */
#include "framework/time/DateTimeWithZone.h"

#include "framework/time/TimeController.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Time.h"

#include <cmath>
#include <ctime>

namespace framework {

DateTime TimeZoneInfo::ToUtc(DateTime wallClock) const {
    if (hours_ != DeviceZone) return wallClock.Add(TimeSpan::FromSeconds(-int64_t{hours_} * 3600));
    tm parts{};
    parts.tm_year = wallClock.Year() - 1900;
    parts.tm_mon = wallClock.Month() - 1;
    parts.tm_mday = wallClock.Day();
    parts.tm_hour = wallClock.Hour();
    parts.tm_min = wallClock.Minute();
    parts.tm_sec = wallClock.Second();
    // A negative value makes mktime find out itself whether daylight saving applies on that date.
    parts.tm_isdst = -1;
    const DateTime utc = DateTime::FromUnixSeconds(mktime(&parts));
    // mktime works in whole seconds, so the fraction is added back from the wall clock.
    return utc.Add(TimeSpan(wallClock.TimeOfDay().Ticks() % TimeSpan::TicksPerSecond));
}

DateTime TimeZoneInfo::FromUtc(DateTime utc) const {
    if (hours_ != DeviceZone) return utc.Add(TimeSpan::FromSeconds(int64_t{hours_} * 3600));
    const time_t seconds = utc.ToUnixSeconds();
    tm parts{};
    localtime_r(&seconds, &parts);
    // tm_gmtoff is the offset in force at that instant, including daylight saving, in seconds east
    // of UTC.
    return utc.Add(TimeSpan::FromSeconds(parts.tm_gmtoff));
}

int32_t TimeZoneInfo::Hours() const {
    if (hours_ != DeviceZone) return hours_;
    tzset();
    // timezone is set by tzset and counts seconds west of UTC, hence the sign: -28800 gives 8.
    return static_cast<int32_t>(-timezone / 3600);
}

DateTimeWithZone::DateTimeWithZone(DateTime wallClock, TimeZoneInfo zone)
    : serverTime_(wallClock), utcTime_(zone.ToUtc(wallClock)), zone_(zone) {}

DateTimeWithZone::DateTimeWithZone(int32_t year, int32_t month, int32_t day, int32_t hour, int32_t minute,
                                   int32_t second, int32_t millisecond)
    : DateTimeWithZone(DateTime(year, month, day, hour, minute, second, millisecond),
                       TimeController::Instance().Zone()) {}

void DateTimeWithZone::SetZone(int32_t newZone) {
    zone_ = TimeZoneInfo::FromOffset(newZone);
    serverTime_ = zone_.FromUtc(utcTime_);
}

DateTimeWithZone DateTimeWithZone::AddSeconds(double value) const {
    const double ticks = std::round(value * TimeSpan::TicksPerSecond);
    // Written as a negation so that NaN is refused too. The limit lies below the largest int64_t,
    // about 9.22e18, which keeps the cast below defined.
    if (!(std::abs(ticks) < 9e18)) throw base::ArgumentOutOfRangeException("this leads out of the calendar");
    return AddTimeSpan(TimeSpan(static_cast<int64_t>(ticks)));
}

DateTimeWithZone DateTimeProvider::GetLocalTime() {
    const TimeZoneInfo device = TimeZoneInfo::Device();
    return {device.FromUtc(DateTime::FromUnixMilliseconds(platform::Time::WallMilliseconds())), device};
}

DateTimeWithZone DateTimeProvider::GetServerTime() {
    return TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
}

} // namespace framework
