// The direct session with the battle server during a run of several players. It connects again for as long as it
// exists; requests aren't numbered, wait without limit, and one reply answers all that wait for its id.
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
    // Answers whatever is pending with Fail, in the next frame.
    void Stop();
    void Update();

    // Without a reply to come, the request is answered as soon as it is sent, or can't be.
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
    bool isActive_ = false;
    bool isStopped_ = true;
};

} // namespace network
