// Privileges of subscription cards and weekends: more energy, faster idle production, no adverts.
#pragma once

#include "config/GoodsList.h"
#include "config/enums/PlayMode.h"
#include "config/enums/Privilege.h"
#include "sandbox/Account.h"

namespace sandbox {

// The sum of a privilege over all active sources; 0 if the player doesn't have it.
float PrivilegeOf(Account& account, config::Privilege privilege);
// Returns `num`, increased by the fraction that the privilege gives.
int32_t Raised(Account& account, int32_t num, config::Privilege privilege);
// The same for earned goods. A part of a piece counts towards the next time, so that small numbers are raised as well.
config::Goods Raised(Account& account, config::Goods earned, config::Privilege privilege);
// What a run of this mode brings, with the privileges for races and boss rushes.
config::Goods RaisedOutput(Account& account, config::PlayMode mode, config::Goods earned);

} // namespace sandbox
