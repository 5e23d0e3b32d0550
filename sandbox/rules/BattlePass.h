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
// Each season has passes of its own, so those that the player hasn't bought in this one are available.
void RestockPass(Account& account);
// The sum of this privilege over the grades that the player bought.
float PassPrivilege(Account& account, config::Privilege privilege);

} // namespace sandbox
