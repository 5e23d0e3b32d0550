// What time it is, in the frame and outside.
#pragma once

#include <cstdint>

namespace platform {

class Time {
public:
    // Seconds since the last frame: scaled by TimeScale, and real ones, pauses included.
    static float Delta();
    static float UnscaledDelta();
    // Seconds of one fixed step.
    static constexpr float FixedDelta() { return 0.02f; }

    // Seconds since the start, as of this frame: scaled, and real ones.
    static double Now();
    static double UnscaledNow();
    // Seconds since the start, right now. Counts the time in which the machine slept.
    static double RealSinceStart();
    // The device's time of day right now: milliseconds since 1970, UTC.
    static int64_t WallMilliseconds();

    static int64_t FrameCount();
};

} // namespace platform
