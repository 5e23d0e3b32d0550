// The client's session with the gateway. It lasts as long as the login, across reconnections. Requests are numbered,
// resent while unanswered, and always completed; pushes are delivered in sequence. If a mandatory request waits too
// long or the gateway is unreachable, the session pauses until Resume is called.
#pragma once

#include "network/ConnManager.h"
#include "network/MsgRecord.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace network {

class GameSession {
public:
    struct Events {
        base::Action GatewayConnected; // once, when the server first accepts the session
        base::Action ConnectionFailed; // the server rejected the session
        base::Action Paused;           // call Resume to continue
        base::Action KeepHeartbeat;    // a heartbeat is due
        base::Delegate<void(const std::string& key)> Waiting;
        base::Delegate<void(const std::string& key)> WaitingDone;
    };

    GameSession(ServerAddress gateway, std::string id, Events events);

    void Start();
    // Completes all pending requests with Fail, in the next frame.
    void Stop();
    void Update();
    void Resume();

    void AddRecord(MsgRecord record);

    const std::string ID;
    bool IsActive() const { return isActive_; }
    // Connecting, or a request is unanswered. False while paused.
    bool IsBusy() const { return !isStopped_ && !isPaused_ && (!isActive_ || !msgRecords_.empty()); }

private:
    using Record = std::shared_ptr<MsgRecord>;

    void OnConnectionDone();
    void OnConnectSuccess(protocol::Code code);
    void UpdateHeartbeat();
    void Receive();
    void Dispatch(const Message& message);
    void DispatchPush(const Message& message);
    void AskForLostPushes();
    void SendSyncPush();
    void DispatchReply(const Message& message);
    void Send();
    bool TrySend(MsgRecord& record);
    void CheckRequestTimeout();
    void Pause();

    Events events_;
    ConnManager connMgr_;
    std::vector<Record> msgRecords_; // in request order
    uint32_t seqNo_ = 0;             // of the latest request
    uint32_t pushSeqNo_ = 0;         // of the last handled push; 0: none yet
    bool isActive_ = false;
    bool isPaused_ = false;
    bool isStopped_ = true;
    std::optional<int64_t> lastHeartbeat_;
    std::optional<uint32_t> droppedPush_; // the last push that arrived out of order, until it is handled
    std::optional<int64_t> lastAskForPushes_;
};

} // namespace network
