// Deferred requests: a feature arms one, and it is sent at the next matching occasion, such as entering the hall.
//
//   NetworkRequestDelegator::Instance().Register(MessageID::SetClientData, this);
//   NetworkRequestDelegator::Instance().Activate(MessageID::SetClientData, this, Value(newest));
//
// Owners name their occasions and are unregistered when destroyed. Armed requests can be saved across restarts.
#pragma once

#include "base/OrderedMap.h"
#include "base/OwnerScope.h"
#include "base/TypeInfo.h"
#include "base/Value.h"
#include "client/Names.h"
#include "client/services/TriggerPoint.h"
#include "engine/core/Singleton.h"
#include "network/Message.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace client {

// How an owner's request is sent.
struct NetworkRequestDelegate {
    bool NeedArchive = false; // saved in the player's archive while armed
    bool NeedMask = false;
    bool UnActivateWhenCompleted = false; // sent once, not at every occasion
    std::function<void(const network::Message& reply)> Callback;
    // Merges a new value into the armed request.
    std::function<void(protocol::AnyMessage& param, const Value& value)> UpdateParam;
    // Updates the request just before it is sent.
    std::function<void(protocol::AnyMessage& param)> GetParam;
};

class INetworkRequestDelegate : public Object {
public:
    // None means every occasion.
    virtual client::TriggerPoint TriggerPoint() const = 0;
    virtual protocol::AnyMessage ParseParam(const std::vector<Value>& values) const = 0;
    virtual const NetworkRequestDelegate& GetRequestDelegate() const = 0;
    virtual const protocol::MessageType& GetParamParser() const = 0;
};

class NetworkRequestDelegator final : public engine::Singleton<NetworkRequestDelegator, engine::InClient> {
public:
    void Register(protocol::MessageID id, INetworkRequestDelegate* owner);
    void Activate(protocol::MessageID id, INetworkRequestDelegate* owner) { Activate(id, owner, nullptr); }
    void Activate(protocol::MessageID id, INetworkRequestDelegate* owner, const Value& value) {
        Activate(id, owner, &value);
    }
    void Trigger(TriggerPoint point);

    // Call after the owners are registered.
    void LoadArchive();
    void SaveArchive() const;

private:
    struct Place {
        WeakRef<INetworkRequestDelegate> owner;
        protocol::AnyMessage param;
        bool isActive = false;
    };
    struct DelegateItemArchive {
        int32_t MsgID = 0;
        std::vector<std::optional<std::string>> ParamList;
        std::vector<uint8_t> ActivateStatusList;
        BASE_RECORD(DelegateItemArchive, MsgID, ParamList, ActivateStatusList)
    };

    void OnInitialize() override;
    void Activate(protocol::MessageID id, INetworkRequestDelegate* owner, const Value* value);
    void Execute(protocol::MessageID id, Place& place);

    OrderedMap<protocol::MessageID, std::vector<Place>> items_;
    OwnerScope scope_;
};

} // namespace client
