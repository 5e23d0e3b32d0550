// Privileges of subscription cards and weekends: more energy, faster idle production, no adverts.
#pragma once

#include "config/enums/Privilege.h"
#include "sandbox/Account.h"

namespace sandbox {

// The sum of a privilege over all active sources; 0 if the player doesn't have it.
float PrivilegeOf(Account& account, config::Privilege privilege);
// Returns `num`, increased by the fraction that the privilege gives.
int32_t Raised(Account& account, int32_t num, config::Privilege privilege);

} // namespace sandbox
