// Requests that needn't go out at once: a feature arms one, and it is sent at the next occasion of its kind, such as
// the hall being entered.
//
//   NetworkRequestDelegator::Instance().Register(MessageID::SetClientData, this);
//   NetworkRequestDelegator::Instance().Activate(MessageID::SetClientData, this, Value(newest));
//
// Owners say which occasions are theirs, and unregister by ending. What is armed can outlive the program.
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

// How an owner wants his request to be sent.
struct NetworkRequestDelegate {
    bool NeedArchive = false; // what is armed is kept with the player's archive
    bool NeedMask = false;
    bool UnActivateWhenCompleted = false; // sent once, not at every occasion
    std::function<void(const network::Message& reply)> Callback;
    // Merges a new value into what is armed.
    std::function<void(protocol::AnyMessage& param, const Value& value)> UpdateParam;
    // Brings it up to date just before it is sent.
    std::function<void(protocol::AnyMessage& param)> GetParam;
};

class INetworkRequestDelegate : public Object {
public:
    // None: at every occasion.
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

    // Once the owners are registered.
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
