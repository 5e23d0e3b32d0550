// The game's clock: the server's time, based on the last calibration. Always use it instead of the device's clock.
#pragma once

#include "engine/core/Singleton.h"

#include <cstdint>
#include <string>

namespace framework {

class TimeController final : public engine::Singleton<TimeController, engine::InClient> {
public:
    static constexpr int64_t DaySeconds = 86400;

    int64_t GetMillisecondsGameTime() const;
    int64_t GetGameTime() const { return GetMillisecondsGameTime() / 1000; }
    // Seconds of a clock shifted so that its midnight is the start of the game's day. Compare it only with other logic
    // times.
    int64_t GetLogicGameTime() const { return GetGameTime() - int64_t{passDayTiming_} * 3600; }

    // Sets the clock to the server's time and raises "CalibrateTime". The clock may jump forwards or backwards.
    void CalibrateTime(int64_t gameTimeMs);
    // Sets the server's time, the hour at which the game's day begins, and the game's zone in hours from UTC.
    void RefreshGameTime(int64_t timestampMilliseconds, int32_t passDayTiming, int32_t zone);
    void Reset() { ConnectedServer = false; }

    int32_t PassDayTiming() const { return passDayTiming_; }
    int32_t FixedClockTiming() const { return 18; }
    int32_t Zone() const { return zone_; }
    const std::string& DisplayZone() const { return displayZone_; } // "+8", for display after "UTC"

    int64_t LatestZeroRefreshTime = 0; // as the server sends it
    bool ConnectedServer = false;      // the server has sent its time, so clock events are raised
    bool CalibratedTime = false;

private:
    int32_t passDayTiming_ = 4;
    int32_t zone_ = 0;
    std::string displayZone_;
    int64_t millisecondsAheadOfServer_ = 0;
};

} // namespace framework
