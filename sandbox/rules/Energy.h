#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// The energy restored over time is included.
EnergyRefreshInfo EnergyOf(Account& account);
AdvancedEnergyRefreshInfo AdvancedEnergyOf(Account& account);

} // namespace sandbox
