// Fills the client with what the server knows of the player, right after the login: every part is asked for at once,
// and when the last one is there, all are handed to their features (InitDataReceivers.cpp).
//
//   const Code code = co_await InitDataProtoManager::Instance().Request(Bind<&LoginStage::ShowProgress>(this));
//   const auto data = InitDataProtoManager::Instance().Data<protocol::InitGameInventoryDataS2C>();
//
// What came is kept until the client begins anew.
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
    bool IsStrong = true; // the game can't do without it
    // Hands on what came; called also when nothing did.
    void (*HandleData)(const protocol::AnyMessage& data) = nullptr;
    protocol::AnyMessage MsgData = {};
};

// All of them, in the order in which they are handed on.
std::vector<InitDataProto> AllInitDataProtos();

class InitDataProtoManager final : public engine::Singleton<InitDataProtoManager, engine::InClient> {
public:
    // How many have come, of how many.
    using UpdateCall = Delegate<void(int32_t, int32_t)>;

    // Success; or why the server keeps refusing a part without which there is no game. A session that ends meanwhile
    // leaves it unanswered: whoever ended it decides what comes next.
    Task<protocol::Code> Request(UpdateCall onUpdate);

    // None before the login, and for a part that didn't come.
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
