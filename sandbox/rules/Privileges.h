// What cards and weekends add: more energy, faster naps, no adverts.
#pragma once

#include "config/enums/Privilege.h"
#include "sandbox/Account.h"

namespace sandbox {

// The sum of all that the player has now; 0 when he hasn't got it.
float PrivilegeOf(Account& account, config::Privilege privilege);
// As much, and the share that the privilege adds.
int32_t Raised(Account& account, int32_t num, config::Privilege privilege);

} // namespace sandbox
