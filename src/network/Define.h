// Time-outs and sizes shared by the client and its servers.
#pragma once

#include "platform/time/Time.h"

#include <cstddef>
#include <cstdint>

namespace network {

struct Define {
    static constexpr int32_t ReceiveBufferSize = 1048576;
    static constexpr int32_t SendBufferSize = 1048576;
    static constexpr size_t QueueLength = 10; // frames that wait to be sent, and received messages for the main thread

    static constexpr int32_t HeartbeatIntervalSeconds = 3;
    static constexpr int32_t MaxHeartbeatLostCount = 3;
    static constexpr int32_t DefaultResponseTimeoutSeconds = 3;
    static constexpr int32_t MaxResponseTimeoutSeconds = 15;
    static constexpr int32_t ConnectIntervalSeconds = 3;
};

// Time-outs are measured in whole seconds of the platform's monotonic clock.
inline int64_t Seconds() {
    return static_cast<int64_t>(platform::Time::RealSinceStart());
}

} // namespace network
