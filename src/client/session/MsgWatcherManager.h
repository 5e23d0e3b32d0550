// Watches the replies to the client's requests. It notifies watchers of answered requests, tells the player of refused
// ones, and offers a restart when an error code suggests that the client's data is stale. It exists from the end of the
// login to the restart.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/session/RefusalTips.h"
#include "engine/core/Singleton.h"
#include "protocol/MessageID.h"

#include <set>
#include <span>
#include <vector>

namespace network {
class Message;
}

namespace client {

// A watcher that is destroyed removes itself.
class IMsgWatcher {
public:
    virtual ~IMsgWatcher();

    std::set<protocol::MessageID> RegisteredMsgIDs;

    // Fills RegisteredMsgIDs.
    virtual void InitMsgWatcher() = 0;
    virtual void OnReceivedMsg(protocol::MessageID msgID) = 0;
};

namespace MsgWatcherConst {
// The requests whose replies never change a quest.
std::span<const protocol::MessageID> WontSyncQuestIds();
} // namespace MsgWatcherConst

class MsgWatcherManager final : public engine::Singleton<MsgWatcherManager, engine::InClient> {
public:
    void AddWatcher(IMsgWatcher* watcher);
    void RemoveWatcher(IMsgWatcher* watcher);

private:
    void OnInitialize() override;
    void OnReceivedMsg(protocol::MessageID msgID);
    static void CheckMsgCode(const network::Message* reply);

    std::vector<IMsgWatcher*> msgWatchers_;
    RefusalTips refusals_;
    OwnerScope scope_;
};

} // namespace client
