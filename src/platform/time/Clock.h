// Where time comes from. Tests use one that they move by hand, and never wait.
#pragma once

#include <cstdint>

namespace platform {

class Clock {
public:
    virtual ~Clock() = default;
    // Seconds since some start. Never goes back, and counts the time in which the machine slept.
    virtual double Seconds() = 0;
    // The time of day: milliseconds since 1970, UTC. May jump.
    virtual int64_t WallMilliseconds() = 0;
};

class SystemClock final : public Clock {
public:
    double Seconds() override;
    int64_t WallMilliseconds() override;
};

// Application::Step moves it.
class SteppedClock final : public Clock {
public:
    explicit SteppedClock(int64_t wallMilliseconds = 1'700'000'000'000) : wallStart_(wallMilliseconds) {}
    double Seconds() override { return seconds_; }
    int64_t WallMilliseconds() override { return wallStart_ + static_cast<int64_t>(seconds_ * 1000 + 0.5); }
    void Advance(double seconds) { seconds_ += seconds; }
    // The player, or a server, changes the time of day.
    void SetWall(int64_t milliseconds) { wallStart_ = milliseconds - static_cast<int64_t>(seconds_ * 1000 + 0.5); }

private:
    int64_t wallStart_;
    double seconds_ = 0;
};

} // namespace platform
