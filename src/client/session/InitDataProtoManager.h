// Fetches the player's data after the login. All parts are requested at once; when the last has arrived, they are
// handed to their features (InitDataReceivers.cpp).
//
//   const Code code = co_await InitDataProtoManager::Instance().Request(onProgress);
//   const auto data = InitDataProtoManager::Instance().Data<protocol::InitGameInventoryDataS2C>();
//
// The replies are kept until the client restarts.
#pragma once

#include "base/Delegate.h"
#include "base/Task.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "protocol/AnyMessage.h"
#include "protocol/Code.h"
#include "protocol/MessageID.h"

#include <cstdint>
#include <vector>

namespace client {

// One part of the player's data.
struct InitDataProto {
    protocol::MessageID MsgID{};
    protocol::AnyMessage ReqParam;
    bool IsStrong = true; // the login fails without it
    // Hands the data to the features. Also called when none arrived.
    void (*HandleData)(const protocol::AnyMessage& data) = nullptr;
    protocol::AnyMessage MsgData = {};
    bool IsOutdated = false;
};

// All parts, in the order in which they are handed on.
std::vector<InitDataProto> AllInitDataProtos();

class InitDataProtoManager final : public engine::Singleton<InitDataProtoManager, engine::InClient> {
public:
    // Gets the number of parts received and their total.
    using UpdateCall = Delegate<void(int32_t, int32_t)>;

    // Gives Success, or the code with which the server keeps refusing a required part. If the session ends meanwhile,
    // the task never completes.
    Task<protocol::Code> Request(UpdateCall onUpdate);

    // Call when a push has changed data of a part. If the part has arrived, but others haven't, it is requested again,
    // because its older data would undo the push.
    void Outdate(protocol::MessageID id);

    // Null before the login, and for a part that didn't arrive.
    template <class M>
    std::shared_ptr<const M> Data() const {
        for (const InitDataProto& proto : initDataProtos_)
            if (auto data = proto.MsgData.As<M>()) return data;
        return nullptr;
    }

private:
    Task<> Ask(size_t index, TaskSource<protocol::Code> done);
    void HandleAll();

    std::vector<InitDataProto> initDataProtos_;
    UpdateCall updateCall_;
    int32_t currentCount_ = 0;
};

} // namespace client
