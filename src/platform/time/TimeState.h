// The application's clocks, advanced by the frame loop.
#pragma once

#include "platform/time/Clock.h"

#include <memory>
#include <optional>
#include <set>
#include <string>

namespace platform {

struct TimeState {
    std::shared_ptr<Clock> clock;
    double clockStart = 0;
    int64_t frameCount = 0;
    float delta = 0;
    float unscaledDelta = 0;
    double now = 0;
    double unscaledNow = 0;
    double fixedRest = 0; // scaled time not yet consumed by fixed steps

    std::set<std::string, std::less<>> pauses;
    std::optional<float> effect;
    float speed = 1;
};

} // namespace platform
