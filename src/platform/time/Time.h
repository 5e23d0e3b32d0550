// Frame time and real time.
#pragma once

#include <cstdint>

namespace platform {

class Time {
public:
    // Seconds since the last frame: in scaled time, and in real time including pauses.
    static float Delta();
    static float UnscaledDelta();
    // Length of a fixed step, in seconds.
    static constexpr float FixedDelta() { return 0.02f; }

    // Seconds since the start, as of this frame: in scaled time and in real time.
    static double Now();
    static double UnscaledNow();
    // Seconds since the start, measured now. Includes time in which the system was suspended.
    static double RealSinceStart();
    // The system time now: milliseconds since 1970, UTC.
    static int64_t WallMilliseconds();

    static int64_t FrameCount();
};

} // namespace platform
