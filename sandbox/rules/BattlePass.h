#pragma once

#include "sandbox/Account.h"

namespace config {
enum class Privilege : int32_t;
}

namespace sandbox {

BattlePassActivityData PassOf(Account& account);
// Each daily quest gives one point.
void AddPassExp(Account& account, int32_t exp);
// The commodity determines which grade was bought.
void ActivatePass(Account& account, int32_t commodity);
// The sum of this privilege over the grades that the player bought.
float PassPrivilege(Account& account, config::Privilege privilege);

} // namespace sandbox
