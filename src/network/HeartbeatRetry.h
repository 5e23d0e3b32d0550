// Repeats a background request that failed. A heartbeat's reply shows that the server answers again, so the request is
// repeated then, up to five times in a row.
//
//   HeartbeatRetry retry_{[this] { Fetch(); }};       a member of the owner
//
//   reply ? retry_.Stop() : retry_.Plan();
#pragma once

#include "base/Delegate.h"
#include "base/Subscription.h"

namespace network {

class HeartbeatRetry {
public:
    explicit HeartbeatRetry(base::Action request) : request_(std::move(request)) {}

    // Call it after a failure.
    void Plan();
    // Call it after a success, or when the data is no longer needed.
    void Stop();

private:
    void OnHeartbeat();

    const base::Action request_;
    int failures_ = 0;
    base::Subscription nextHeartbeat_;
};

} // namespace network
