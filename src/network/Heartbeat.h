// Sends the player's heartbeats. The reply calibrates the client's clock and acknowledges the counted heartbeats.
//
//   void PlayerController::OnKeepHeartbeat() { heartbeat_.Send(); }
//
// It lasts as long as the login, across sessions. Code with its own clock should listen to EventDef::CalibrateTime.
#pragma once

#include "base/OwnerScope.h"

#include <cstdint>

namespace network {

class Heartbeat {
public:
    void Send();

private:
    int32_t count_ = 0; // sent, and not counted by the server yet
    int32_t tag_ = 0;   // the server's tag of its last acknowledgement
    base::OwnerScope scope_;
};

} // namespace network
