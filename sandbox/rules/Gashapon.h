#pragma once

#include "sandbox/Account.h"

namespace sandbox {

// Draws, luck points and history, as sent to the client at login.
GashaponData GashaponOf(Account& account);
base::OrderedMap<int32_t, int32_t> GashaponDrawsToday(Account& account);

} // namespace sandbox
