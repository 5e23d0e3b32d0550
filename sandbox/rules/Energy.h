#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// What came back with time is there.
EnergyRefreshInfo EnergyOf(Account& account);
AdvancedEnergyRefreshInfo AdvancedEnergyOf(Account& account);

} // namespace sandbox
