// Shows the network's state: a mask while a request waits, a panel while reconnecting, and a question when reconnecting
// fails.
#pragma once

#include "client/Names.h"
#include "network/NetManager.h"

namespace client {

class NetworkNotices final : public network::INetworkListener {
public:
    // Starts watching, until the network stops.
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
    int32_t tryCount_ = 0; // attempts since the connection was lost
    bool wasConnected_ = false;
};

} // namespace client
