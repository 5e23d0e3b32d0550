#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Brings production up to now; afterwards the hero who fights leads the team.
void SettleIdle(Account& account);

// The errand that idle heroes are on; a new one each week.
AutoCombatEvent IdleEventOf(Account& account);
void SettleIdleEvent(Account& account, int32_t level, bool isPassed);

} // namespace sandbox
