// Shows the player what the network does: a mask while a request waits, a panel while the line is being picked up
// again, and a question when that doesn't succeed. Heartbeats are the player's.
#pragma once

#include "client/Names.h"
#include "network/NetManager.h"

namespace client {

class NetworkNotices final : public network::INetworkListener {
public:
    // From now on, until the network stops.
    static void Watch();

private:
    NetworkNotices() = default;

    void OnConnectionFailed() override;
    void OnConnectionStop() override;
    void OnKeepHeartbeat() override;
    void OnPaused(Action retryCall) override;
    void OnWaiting(const std::string& key) override;
    void OnWaitingDone(const std::string& key) override;

    void OnConnecting();
    void OnConnected();

    std::vector<Subscription> listening_;
    int32_t tryCount_ = 0; // since the line was lost
    bool wasConnected_ = false;
};

} // namespace client
