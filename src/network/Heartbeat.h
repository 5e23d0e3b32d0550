// The player's heartbeats. The server's answer sets the client's clock, and says which of them it has counted.
//
//   void PlayerController::OnKeepHeartbeat() { heartbeat_.Send(); }
//
// It lasts as long as the player is logged in, over any number of sessions. Whoever keeps a clock of his own follows
// EventDef::CalibrateTime.
#pragma once

#include "base/OwnerScope.h"

#include <cstdint>

namespace network {

class Heartbeat {
public:
    void Send();

private:
    int32_t count_ = 0; // sent, and not counted by the server yet
    int32_t tag_ = 0;   // the server's name for its last counting
    base::OwnerScope scope_;
};

} // namespace network
