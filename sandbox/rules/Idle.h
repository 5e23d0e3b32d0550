#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Updates production to the current time, and puts the current hero in the first slot of the team.
void SettleIdle(Account& account);

// The weekly event of idle heroes.
AutoCombatEvent IdleEventOf(Account& account);
void SettleIdleEvent(Account& account, int32_t level, bool isPassed);

} // namespace sandbox
