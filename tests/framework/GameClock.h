// A client without a window whose clocks are advanced by the test. The game's zone is +8 and its day starts at 4:00.
#pragma once

#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/Application.h"
#include "platform/time/Clock.h"

#include <memory>

namespace framework {

struct GameClock {
    std::shared_ptr<platform::SteppedClock> clock = std::make_shared<platform::SteppedClock>();
    platform::Application application{{.clock = clock}};

    explicit GameClock(int32_t zone = 8, int32_t dayHour = 4) {
        TimeUtility::Reset();
        TimeController::Instance().RefreshGameTime(clock->WallMilliseconds(), dayHour, zone);
    }
    ~GameClock() {
        TimeEventController::Release();
        TimeController::Release();
    }

    // Sets the game's wall clock.
    void Set(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0, int32_t second = 0) {
        const DateTime wall(year, month, day, hour, minute, second);
        clock->SetWall(TimeUtility::ToTimestamp(wall) * 1000);
    }
    // Advances the game time and runs frames.
    void Pass(double seconds, double frame = 0.1) {
        for (double passed = 0; passed < seconds - frame / 2; passed += frame) application.Step(frame);
    }
};

inline int64_t At(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0, int32_t second = 0) {
    return TimeUtility::GetDateTime(year, month, day, hour, minute, second).Timestamp();
}

} // namespace framework
