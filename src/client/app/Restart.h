// Restarts the client from its launch stage without ending the process.
#pragma once

#include "base/Task.h"

namespace client {

void Restart();
// Wraps a sequence that the player waits for. If it fails, the player is told and offered a restart.
base::Task<> OrRestart(base::Task<> sequence);
// Also deletes all player data on this device.
void ClearPlayerData();

} // namespace client
