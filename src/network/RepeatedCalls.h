// Repeats background requests that failed: those that fetch data or let the server settle something, and without which
// the client's data would be wrong until the next login. A failure is repeated with the next heartbeats, up to five
// times, before the callback gets it. The list of messages is in the .cpp; each must be safe to carry out twice.
// NetManager::Call does this by itself. Requests that are awaited are never repeated.
#pragma once

#include "base/Subscription.h"
#include "engine/core/Singleton.h"
#include "network/NetManager.h"

#include <functional>
#include <vector>

namespace network {

class RepeatedCalls final : public engine::Singleton<RepeatedCalls, engine::InClient> {
public:
    using Callback = std::function<void(const Message& reply)>;
    using Send = std::function<void(Callback onReply)>;

    static bool Covers(protocol::MessageID id);
    static void Call(protocol::MessageID id, Send send, Callback callback);
    // The session ended: the callbacks get the failures in the next frame.
    void GiveUp();

private:
    friend class engine::Singleton<RepeatedCalls, engine::InClient>;

    struct Failed {
        protocol::MessageID id;
        Send send;
        Callback callback;
        int repetitionsLeft;
    };

    static void Try(Failed call);
    void Plan(Failed call);
    void RepeatAll();

    std::vector<Failed> failed_; // until the next heartbeat's reply
    base::Subscription heartbeats_;
};

} // namespace network
