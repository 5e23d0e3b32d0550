#pragma once

#include "sandbox/Account.h"

namespace config {
enum class Privilege : int32_t;
}

namespace sandbox {

BattlePassActivityData PassOf(Account& account);
// Every daily errand is one point.
void AddPassExp(Account& account, int32_t exp);
// The commodity says which grade was bought.
void ActivatePass(Account& account, int32_t commodity);
// What the bought grades add.
float PassPrivilege(Account& account, config::Privilege privilege);

} // namespace sandbox
