/*
 * Reads CLOCK_BOOTTIME, which also counts while the system is suspended, and gets wall time by
 * adding an offset taken once in the constructor, so later changes of the system time have no
 * effect.
 */
#include "platform/time/Clock.h"

#include <chrono>
#include <ctime>

namespace platform {

double SystemClock::Seconds() {
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

SystemClock::SystemClock() {
    const std::chrono::duration<double> now = std::chrono::system_clock::now().time_since_epoch();
    wallStart_ = now.count() - Seconds();
}

int64_t SystemClock::WallMilliseconds() {
    return static_cast<int64_t>((wallStart_ + Seconds()) * 1000);
}

} // namespace platform
