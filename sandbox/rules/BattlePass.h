#pragma once

#include "sandbox/Account.h"

namespace sandbox {

BattlePassActivityData PassOf(Account& account);
// Every daily errand is one point.
void AddPassExp(Account& account, int32_t exp);
// The commodity says which grade was bought.
void ActivatePass(Account& account, int32_t commodity);

} // namespace sandbox
