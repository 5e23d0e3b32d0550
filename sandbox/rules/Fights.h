#pragma once

#include "sandbox/Account.h"

namespace sandbox {

constexpr int32_t MostScore = 1'000'000; // nobody gets more in one run

// The player as a run needs him: his fighting hero with all that he wears.
RGPlayer FightPlayer(Account& account);

} // namespace sandbox
