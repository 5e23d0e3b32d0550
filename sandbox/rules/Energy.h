#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// The energy restored over time is included.
EnergyRefreshInfo EnergyOf(Account& account);
AdvancedEnergyRefreshInfo AdvancedEnergyOf(Account& account);
// Takes energy that the player no longer has off what will be restored. Other tokens aren't restored, and not owed.
void Owe(Account& account, int32_t token, int32_t num);

} // namespace sandbox
