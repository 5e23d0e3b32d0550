#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// The errand that idle heroes are on; a new one each week.
AutoCombatEvent IdleEventOf(Account& account);
void SettleIdleEvent(Account& account, int32_t level, bool isPassed);

} // namespace sandbox
