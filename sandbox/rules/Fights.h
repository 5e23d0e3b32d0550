#pragma once

#include "sandbox/Account.h"

namespace sandbox {

constexpr int32_t MostScore = 1'000'000; // maximum for one run

// The player's data for a run: the current hero with all equipment.
RGPlayer FightPlayer(Account& account);

} // namespace sandbox
