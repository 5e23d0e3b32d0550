// The developer display of the room tracker's timers, switched on by ARPGDebugConfig::DebugStopWatch.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "platform/scene/Behaviour.h"

namespace client {

class StopWatchOverlay final : public Behaviour {
public:
    // Drawn until the subscription ends.
    [[nodiscard]] static Subscription Show();

private:
    void OnGui() override;
};

} // namespace client
