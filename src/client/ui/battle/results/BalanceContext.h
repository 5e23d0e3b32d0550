// The outcome of a run, as the windows of the settlement show it.
#pragma once

#include "client/presentation/GameShowsUtils.h"
#include "config/enums/PlayMode.h"

#include <cstdint>
#include <optional>

namespace client {

struct BalanceContext {
    int32_t Floor = 0; // the index of the last floor passed
    int32_t LevelId = 0;
    bool IsPassed = false;
    config::PlayMode PlayMode{};
    int32_t AllFloorNum = 0;
    std::optional<BeatModeBalance> BeatBalance = {}; // only after a run of the beat mode
};

} // namespace client
