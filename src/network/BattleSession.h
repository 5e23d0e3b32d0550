// The direct session with the battle server during a multi-player run. It keeps reconnecting while it exists. Requests
// aren't numbered and have no time-out, and one reply completes all requests that wait for its id.
#pragma once

#include "network/BattleConnManager.h"
#include "network/MsgRecord.h"

#include <memory>
#include <vector>

namespace network {

class BattleSession {
public:
    BattleSession(ServerAddress server, int64_t playerId, uint64_t roomId);

    void Start();
    // Completes all pending requests with Fail, in the next frame.
    void Stop();
    void Update();

    // A request that needs no reply completes as soon as it is sent or sending fails.
    void AddRecord(MsgRecord record, bool needsReply);

    const int64_t PlayerID;
    const uint64_t RoomID;
    bool IsActive() const { return isActive_; }

private:
    using Record = std::shared_ptr<MsgRecord>;

    void OnConnectionDone();
    void Pause();
    void Dispatch(const Message& message);
    void OnConnectReply(protocol::Code code);
    bool TrySend(const MsgRecord& record);

    BattleConnManager connMgr_;
    std::vector<Record> msgRecords_;
    bool isActive_ = false; // the server has accepted the present connection
    bool isStopped_ = true;
};

} // namespace network
