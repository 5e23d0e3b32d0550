// Keeps a session connected to its server: connects on a background thread, reconnects when the connection drops, and
// reports repeated failures. Connecting never blocks the main thread, and the socket of an abandoned attempt is closed
// silently.
#pragma once

#include "base/Delegate.h"
#include "network/Connection.h"
#include "platform/system/Device.h"

#include <memory>
#include <optional>
#include <string>

namespace network {

class ConnManager {
public:
    ConnManager(ServerAddress server, base::Action onConnected, base::Action onConnectFailed);
    virtual ~ConnManager();
    ConnManager(const ConnManager&) = delete;
    ConnManager& operator=(const ConnManager&) = delete;

    void Start();
    void Stop();
    void Update();

    void ResetRetryCount() { connectRetryCount_ = 0; }
    bool IsStopped() const { return !conn_; }
    bool IsConnecting() const { return startTime_.has_value(); }
    bool IsOk() const { return conn_ && !conn_->IsClosed(); }

    // Queues a frame for the server; returns false if it can't be queued now. The body is an encoded message.
    virtual bool TrySend(uint32_t seqNo, protocol::MessageID id, std::string_view body);
    virtual bool TryReceive(Message& message);

private:
    struct Attempt;

    void TryConnect();
    bool CanTry() const;
    void OnConnectCompleted(Socket socket);
    void OnConnClosed();
    void GiveUpAttempt();

    const ServerAddress server_;
    const base::Action cbDone_;
    const base::Action tcpConnectFail_;
    std::unique_ptr<Connection> conn_;
    std::shared_ptr<Attempt> attempt_;
    platform::Reachability reachability_{};

    // Seconds of the platform's clock.
    std::optional<int64_t> startTime_;    // when connecting was last requested; nullopt while it isn't wanted
    std::optional<int64_t> completeTime_; // when the last attempt ended
    int connectRetryCount_ = 0;           // failed attempts in a row
};

} // namespace network
