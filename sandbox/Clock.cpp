/*
 * Adds an offset to the system's time, which Advance raises for the whole process.
 */
#include "sandbox/Clock.h"

#include <chrono>
#include <cstdio>
#include <string>

namespace sandbox {

namespace {
int64_t ahead = 0;
}

int64_t Clock::Milliseconds() {
    return std::chrono::system_clock::now().time_since_epoch() / std::chrono::milliseconds(1) + ahead * 1000;
}

void Clock::Advance(int64_t seconds) {
    ahead += seconds;
}

int64_t Clock::TimeOfDay(std::string_view text) {
    int hours = 0, minutes = 0, seconds = 0;
    // Missing fields stay 0: "21:00" gives 21 * 3600 = 75600.
    std::sscanf(std::string(text).c_str(), "%d:%d:%d", &hours, &minutes, &seconds);
    return hours * 3600 + minutes * 60 + seconds;
}

} // namespace sandbox
