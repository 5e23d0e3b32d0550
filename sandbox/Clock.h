// The server's time. A command can move it forward, for tests.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

namespace sandbox {

class Clock {
public:
    static constexpr int32_t Zone = 8;           // hours from UTC
    static constexpr int32_t DayRefreshHour = 4; // start of the game's day

    static int64_t Milliseconds();
    static int64_t Seconds() { return Milliseconds() / 1000; }
    // Returns the number of the game day that contains the time.
    static int64_t DayOf(int64_t seconds) { return (seconds + (Zone - DayRefreshHour) * 3600) / 86400; }
    static int64_t StartOf(int64_t day) { return day * 86400 - (Zone - DayRefreshHour) * 3600; }
    // Midnight of the calendar day that contains the time.
    static int64_t Midnight(int64_t seconds) { return (seconds + Zone * 3600) / 86400 * 86400 - Zone * 3600; }
    // The seconds since midnight of a text such as "21:00".
    static int64_t TimeOfDay(std::string_view text);
    // 0 is Sunday.
    static int32_t WeekdayOf(int64_t day) { return static_cast<int32_t>((day + 4) % 7); }
    static void Advance(int64_t seconds);
    // What began in the future, because the machine's clock was ahead for a while, begins now.
    static void LimitToNow(int64_t& begin) { begin = std::min(begin, Seconds()); }
};

} // namespace sandbox
