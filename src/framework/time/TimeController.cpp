#include "framework/time/TimeController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Time.h"

namespace framework {

namespace {

// Limits for values from the server. The calendar rules use them every second and would throw outside DateTime's range.
constexpr int64_t LastSoundMilliseconds = 250'000'000'000'000; // in the year 9892
constexpr int32_t MostSoundHours = 24 * 365;
constexpr int64_t SmallestJump = 3'600'000; // milliseconds; less is drift, after which a new day mustn't begin twice

bool IsSound(int32_t hours) {
    return -MostSoundHours <= hours && hours <= MostSoundHours;
}

} // namespace

int64_t TimeController::GetMillisecondsGameTime() const {
    return platform::Time::WallMilliseconds() - millisecondsAheadOfServer_;
}

void TimeController::CalibrateTime(int64_t gameTimeMs) {
    if (gameTimeMs < 0 || gameTimeMs > LastSoundMilliseconds) {
        base::EngineLog::Error(
            base::Format("The server's time can't be right: {0} ms. The clock goes on as it was.", gameTimeMs));
    } else {
        // The device's clock was moved ahead, and with it the boundaries of the hour, the day and so on.
        if (GetMillisecondsGameTime() - gameTimeMs > SmallestJump) TimeUtility::Reset();
        CalibratedTime = true;
        millisecondsAheadOfServer_ = platform::Time::WallMilliseconds() - gameTimeMs;
    }
    EventDispatcher::TriggerEvent(EventDef::CalibrateTime);
}

void TimeController::RefreshGameTime(int64_t timestampMilliseconds, int32_t passDayTiming, int32_t zone) {
    CalibrateTime(timestampMilliseconds);
    if (IsSound(passDayTiming) && IsSound(zone)) {
        passDayTiming_ = passDayTiming;
        zone_ = zone;
    } else {
        base::EngineLog::Error(
            base::Format("The server's day can't begin at {0} o'clock in the zone {1}. They stay {2} and {3}.",
                         passDayTiming, zone, passDayTiming_, zone_));
    }
    displayZone_ = (zone_ >= 1 ? "+" : "") + std::to_string(zone_);
    ConnectedServer = true;
}

} // namespace framework
