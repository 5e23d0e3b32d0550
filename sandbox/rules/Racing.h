#pragma once

#include "sandbox/Account.h"

namespace config {
enum class PlayMode : int32_t;
}

namespace sandbox {

// The player's progress in races or in the boss rush.
const GetRacingInfoS2C& RacingOf(Account& account, config::PlayMode mode);
void ReportScore(Account& account, config::PlayMode mode, int32_t score);

} // namespace sandbox
