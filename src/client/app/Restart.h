// Ends or restarts the client.
#pragma once

#include "base/Task.h"

namespace client {

// Ends the program after the current frame.
void QuitGame();
// Starts again from the launch stage without ending the process.
void Restart();
// Wraps a sequence that the player waits for. If it fails, the player is told and offered a restart.
base::Task<> OrRestart(base::Task<> sequence);
// Also deletes all player data on this device.
void ClearPlayerData();

} // namespace client
