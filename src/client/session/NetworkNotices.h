// Shows the network's state: a mask while a request waits, a panel while reconnecting, and a question when reconnecting
// fails. A fight goes on without the server, so there a tip is enough as long as no request waits.
#pragma once

#include "client/Names.h"
#include "network/NetManager.h"

#include <set>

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

    bool IsFightGoingOn() const;
    void OnConnecting();
    void OnConnected();

    std::vector<Subscription> listening_;
    int32_t tryCount_ = 0;          // attempts since the connection was lost
    std::set<std::string> waiting_; // the keys of requests that block the player
    bool wasConnected_ = false;
    bool isToldInFight_ = false; // of this outage
};

} // namespace client
