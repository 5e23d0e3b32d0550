#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// The player as a run needs him: his fighting hero with all that he wears.
RGPlayer FightPlayer(Account& account);

} // namespace sandbox
