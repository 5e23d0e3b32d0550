// The client begins anew, from its launch stage, without the program ending.
#pragma once

#include "base/Task.h"

namespace client {

void Restart();
// For sequences that the player waits for: when one fails, he is told, and may begin anew.
base::Task<> OrRestart(base::Task<> sequence);
// Also deletes what players left on this device.
void ClearPlayerData();

} // namespace client
