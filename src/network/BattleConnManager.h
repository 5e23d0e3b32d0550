// The connection to the battle server. It also measures how long the server takes to answer a heartbeat.
#pragma once

#include "network/ConnManager.h"

#include <array>
#include <cstdint>
#include <limits>

namespace network {

struct PingInfo { // milliseconds
    int32_t AveragePing = 0;
    int32_t MinPing = std::numeric_limits<int32_t>::max();
    int32_t MaxPing = std::numeric_limits<int32_t>::min();
};

class BattleConnManager final : public ConnManager {
public:
    using ConnManager::ConnManager;

    bool TrySend(uint32_t seqNo, protocol::MessageID id, std::string_view body) override;
    bool TryReceive(Message& message) override;

    const PingInfo& Ping() const { return ping_; }

private:
    static constexpr int PingSampleCount = 10;

    void TakePing(int32_t milliseconds);

    std::array<int32_t, PingSampleCount> samples_{}; // the most recent ones
    int pingCount_ = 0;
    double beginTime_ = 0; // when the last heartbeat was sent
    PingInfo ping_;
};

} // namespace network
