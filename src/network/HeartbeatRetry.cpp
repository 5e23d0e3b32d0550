/*
 * Holds at most one planned repeat, and only Stop resets the failure count, so the sixth failure
 * in a row plans nothing.
 */
#include "network/HeartbeatRetry.h"

#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEvents.h"

namespace network {

void HeartbeatRetry::Plan() {
    constexpr int MostTries = 5;
    if (nextHeartbeat_ || ++failures_ > MostTries) return;
    nextHeartbeat_ = framework::EventDispatcher::Listen(framework::EventDef::CalibrateTime,
                                                        base::Bind<&HeartbeatRetry::OnHeartbeat>(this));
}

void HeartbeatRetry::Stop() {
    failures_ = 0;
    nextHeartbeat_.Cancel();
}

void HeartbeatRetry::OnHeartbeat() {
    // Cancelled first, so that request_ can lead to a new Plan if it fails at once.
    nextHeartbeat_.Cancel();
    request_();
}

} // namespace network
