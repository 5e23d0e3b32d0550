// The client begins anew, from its launch stage, without the program ending.
#pragma once

namespace client {

void Restart();
// Also deletes what players left on this device.
void ClearPlayerData();

} // namespace client
