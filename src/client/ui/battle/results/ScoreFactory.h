// What a competitive mode adds to the score of its last run.
#pragma once

#include "config/enums/PlayMode.h"

#include <cstdint>
#include <optional>

namespace client {

struct SettlementScore {
    int32_t SettlementPerceptionValue = 0;
    float SettlementPerceptionExtraRate = 0; // 0: the run has no perception bonus
    int32_t TopState = 0;                    // 1: a new best of the day; 2: also of all time
    int32_t DailyTopScore = 0;
};

struct ScoreFactory {
    // Takes the values from the mode's controller and clears them there, so that no later settlement shows them again.
    // Returns nullopt for a mode without a score.
    static std::optional<SettlementScore> Get(config::PlayMode playMode);
};

} // namespace client
