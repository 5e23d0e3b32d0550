// Source of time. Tests use a clock that they advance themselves, so they never wait.
#pragma once

#include <cstdint>

namespace platform {

class Clock {
public:
    virtual ~Clock() = default;
    // Monotonic seconds since an arbitrary start, including time in which the system was suspended.
    virtual double Seconds() = 0;
    // Wall clock time: milliseconds since 1970, UTC.
    virtual int64_t WallMilliseconds() = 0;
};

// Its wall clock goes on from the system's time at the start. Time services set that later, also by hours.
class SystemClock final : public Clock {
public:
    SystemClock();
    double Seconds() override;
    int64_t WallMilliseconds() override;

private:
    double wallStart_ = 0; // when Seconds() was 0
};

// Advanced by Application::Step.
class SteppedClock final : public Clock {
public:
    explicit SteppedClock(int64_t wallMilliseconds = 1'700'000'000'000) : wallStart_(wallMilliseconds) {}
    double Seconds() override { return seconds_; }
    int64_t WallMilliseconds() override { return wallStart_ + static_cast<int64_t>(seconds_ * 1000 + 0.5); }
    void Advance(double seconds) { seconds_ += seconds; }
    // Simulates a change of the system time by the player or a server.
    void SetWall(int64_t milliseconds) { wallStart_ = milliseconds - static_cast<int64_t>(seconds_ * 1000 + 0.5); }

private:
    int64_t wallStart_;
    double seconds_ = 0;
};

} // namespace platform
