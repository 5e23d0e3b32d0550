// Fires when the next point of a self-recovering token is due. Each refresh reply sets it again, so a server whose time
// stamp stays in the past would cause one request per round trip: overdue times fire at growing intervals instead.
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"

#include <cstdint>

namespace client {

class RecoveryTimer {
public:
    // `dueTime` is in seconds of game time. Replaces the previous time.
    void Set(int64_t dueTime, base::Action action);
    void Stop();

private:
    static constexpr int64_t FirstPause = 5; // seconds
    static constexpr int64_t LongestPause = 300;

    base::Subscription timer_;
    int64_t lastFired_ = 0;
    int64_t pause_ = 0; // the least time from one firing to an overdue one
};

} // namespace client
