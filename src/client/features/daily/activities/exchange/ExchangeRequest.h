#pragma once

#include "base/Delegate.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

namespace client {

// Asks the server for an exchange, pays for it, and grants and shows the rewards. `onExchanged` runs only on success,
// before the rewards are shown.
void RequestExchange(int32_t activityID, int32_t exchangeID, int32_t count, const StuffData::Stuffs& costOfOne,
                     Action onExchanged = {});

} // namespace client
