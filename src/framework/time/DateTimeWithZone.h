// An instant with a time zone: normally the game's zone, which is shown to players and used by the calendar rules.
//
//   DateTimeWithZone(2024, 3, 1, 18).AddDays(1).ToString("MM/dd HH:mm") == "03/02 18:00"
//   TimeUtility::ToLocalDateTime(quest.EndTime)
//
// Fields and arithmetic use the zone's wall clock; comparison and subtraction use the instant.
#pragma once

#include "framework/time/DateTime.h"

namespace framework {

// A fixed number of hours from UTC, or the device's own zone with its daylight saving.
class TimeZoneInfo {
public:
    static TimeZoneInfo Device() { return TimeZoneInfo(DeviceZone); }
    static TimeZoneInfo FromOffset(int32_t hours) { return TimeZoneInfo(hours); }

    DateTime ToUtc(DateTime wallClock) const;
    DateTime FromUtc(DateTime utc) const;
    // Whole hours from UTC, without daylight saving.
    int32_t Hours() const;

private:
    static constexpr int32_t DeviceZone = INT32_MIN;
    explicit TimeZoneInfo(int32_t hours) : hours_(hours) {}
    int32_t hours_;
};

class DateTimeWithZone {
public:
    DateTimeWithZone(DateTime wallClock, TimeZoneInfo zone);
    DateTimeWithZone(DateTime wallClock, int32_t zone) : DateTimeWithZone(wallClock, TimeZoneInfo::FromOffset(zone)) {}
    // In the game's zone.
    DateTimeWithZone(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0, int32_t second = 0,
                     int32_t millisecond = 0);

    DateTime ServerTime() const { return serverTime_; }                             // the zone's wall clock
    DateTime LocalTime() const { return TimeZoneInfo::Device().FromUtc(utcTime_); } // the device's wall clock
    DateTime UtcTime() const { return utcTime_; }
    int64_t Timestamp() const { return utcTime_.ToUnixSeconds(); }
    int32_t Zone() const { return zone_.Hours(); }
    // Changes the zone, but not the instant.
    void SetZone(int32_t newZone);

    int32_t Year() const { return serverTime_.Year(); }
    int32_t Month() const { return serverTime_.Month(); }
    int32_t Day() const { return serverTime_.Day(); }
    int32_t Hour() const { return serverTime_.Hour(); }
    int32_t Minute() const { return serverTime_.Minute(); }
    int32_t Second() const { return serverTime_.Second(); }
    int32_t Millisecond() const { return serverTime_.Millisecond(); }
    int32_t DayOfWeek() const { return serverTime_.DayOfWeek(); }
    TimeSpan TimeOfDay() const { return serverTime_.TimeOfDay(); }
    // Midnight of the same date in the game's zone.
    DateTimeWithZone Date() const { return {Year(), Month(), Day()}; }

    DateTimeWithZone AddYears(int32_t value) const { return AddMonths(value * 12); }
    DateTimeWithZone AddMonths(int32_t value) const { return {serverTime_.AddMonths(value), zone_}; }
    DateTimeWithZone AddDays(double value) const { return AddHours(value * 24); }
    DateTimeWithZone AddHours(double value) const { return AddSeconds(value * 3600); }
    DateTimeWithZone AddMinutes(double value) const { return AddSeconds(value * 60); }
    DateTimeWithZone AddSeconds(double value) const;
    DateTimeWithZone AddTimeSpan(TimeSpan value) const { return {serverTime_.Add(value), zone_}; }

    TimeSpan Subtract(const DateTimeWithZone& other) const { return utcTime_ - other.utcTime_; }
    friend TimeSpan operator-(const DateTimeWithZone& a, const DateTimeWithZone& b) { return a.Subtract(b); }
    // Compared in whole seconds.
    friend bool operator<(const DateTimeWithZone& a, const DateTimeWithZone& b) {
        return a.Timestamp() < b.Timestamp();
    }
    friend bool operator>(const DateTimeWithZone& a, const DateTimeWithZone& b) { return b < a; }
    friend bool operator<=(const DateTimeWithZone& a, const DateTimeWithZone& b) { return !(b < a); }
    friend bool operator>=(const DateTimeWithZone& a, const DateTimeWithZone& b) { return !(a < b); }

    // The device's wall clock, as logs show it.
    std::string ToString() const { return LocalTime().ToString("yyyy/M/d H:mm:ss"); }
    // Formats the zone's wall clock; see DateTime.h for the patterns.
    std::string ToString(std::string_view format) const { return serverTime_.ToString(format); }
    friend std::string ToText(const DateTimeWithZone& time) { return time.ToString(); }

private:
    DateTime serverTime_;
    DateTime utcTime_;
    TimeZoneInfo zone_;
};

class DateTimeProvider {
public:
    static DateTimeWithZone GetLocalTime();
    static DateTimeWithZone GetServerTime();
};

} // namespace framework
