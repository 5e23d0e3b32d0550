#include "client/session/NetworkRequestDelegator.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/session/SessionEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"
#include "network/NetManager.h"

#include <algorithm>

namespace client {

using protocol::MessageID;

namespace {

constexpr std::string_view DelegatorTag = "NetworkRequestDelegator:";
constexpr std::string_view TableName = "PlayerData";
constexpr std::string_view Label = "DelegateItems";

} // namespace

void NetworkRequestDelegator::OnInitialize() {
    scope_.Add(
        EventDispatcher::Listen(EventDef::RequestDelegateTriggerPoint, [this](TriggerPoint point) { Trigger(point); }));
    scope_.Add(TimeEventController::Every(60, [this] { Trigger(TriggerPoint::EveryMinute); }));
}

void NetworkRequestDelegator::Register(MessageID id, INetworkRequestDelegate* owner) {
    std::vector<Place>& places = items_[id];
    if (std::ranges::find(places, owner, [](const Place& one) { return one.owner.Get(); }) == places.end())
        places.push_back({owner, {}, false});
    else
        GAME_LOG_T(DelegatorTag, "请勿重复注册，ID为:{0}", id);
}

void NetworkRequestDelegator::Activate(MessageID id, INetworkRequestDelegate* owner, const Value* value) {
    if (std::vector<Place>* places = items_.Find(id)) {
        for (Place& place : *places) {
            if (place.owner.Get() != owner) continue;
            place.isActive = true;
            if (!value) return;
            const NetworkRequestDelegate& wishes = owner->GetRequestDelegate();
            if (!place.param)
                place.param = owner->ParseParam({*value});
            else if (wishes.UpdateParam)
                wishes.UpdateParam(place.param, *value);
            if (wishes.NeedArchive) SaveArchive();
            return;
        }
    }
    GAME_LOG_T(DelegatorTag, "未注册{0}此MessageID的委托！！！", id);
}

// Uses indexes, because callbacks may register other owners.
void NetworkRequestDelegator::Trigger(TriggerPoint point) {
    std::vector<MessageID> ids;
    for (const auto& [id, places] : items_) ids.push_back(id);
    for (const MessageID id : ids) {
        for (size_t i = 0; i < items_[id].size(); i++) {
            Place& place = items_[id][i];
            const auto wanted = place.owner ? static_cast<int32_t>(place.owner->TriggerPoint()) : 0;
            if (place.owner && (wanted == 0 || (wanted & static_cast<int32_t>(point)) != 0)) Execute(id, place);
        }
    }
}

void NetworkRequestDelegator::Execute(MessageID id, Place& place) {
    if (!place.isActive) return;
    const Ref<INetworkRequestDelegate> owner(place.owner.Get());
    const NetworkRequestDelegate& wishes = owner->GetRequestDelegate();
    protocol::AnyMessage param = place.param;
    if (wishes.UnActivateWhenCompleted) {
        place.param = {};
        place.isActive = false;
    }
    if (wishes.GetParam) wishes.GetParam(param);
    if (wishes.NeedArchive) SaveArchive();
    network::NetManager::Call(id, param, wishes.Callback, {.useMask = wishes.NeedMask});
}

void NetworkRequestDelegator::SaveArchive() const {
    std::vector<DelegateItemArchive> archive;
    for (const auto& [id, places] : items_) {
        const bool isKept = std::ranges::any_of(places, [](const Place& place) {
            return place.param && place.owner && place.owner->GetRequestDelegate().NeedArchive;
        });
        if (!isKept) continue;
        DelegateItemArchive& item = archive.emplace_back();
        item.MsgID = static_cast<int32_t>(id);
        for (const Place& place : places) {
            std::optional<std::string>& text = item.ParamList.emplace_back();
            if (place.param) text = ToJson(*place.param.Type(), place.param.Data());
            item.ActivateStatusList.push_back(place.isActive);
        }
    }
    Archive::SaveObject(archive, TableName, Label, ArchiveType::Player);
}

void NetworkRequestDelegator::LoadArchive() {
    std::vector<DelegateItemArchive> archive;
    Archive::LoadObject(archive, TableName, Label, ArchiveType::Player);
    for (const DelegateItemArchive& item : archive) {
        std::vector<Place>* places = items_.Find(MessageID{item.MsgID});
        if (!places) {
            GAME_LOG_T(DelegatorTag, "未注册MessageID是: {0}的委托！！！", item.MsgID);
            continue;
        }
        const size_t count = std::min({places->size(), item.ParamList.size(), item.ActivateStatusList.size()});
        for (size_t i = 0; i < count; i++) {
            Place& place = (*places)[i];
            if (!item.ParamList[i] || !item.ActivateStatusList[i] || !place.owner) continue;
            try {
                const protocol::AnyMessage param(place.owner->GetParamParser());
                FromJson(*param.Type(), param.Data(), *item.ParamList[i]);
                place.param = param;
                place.isActive = true;
            } catch (const FormatException& error) { // saved by another version; the feature will arm it again
                EngineLog::Warning("A deferred request can't be read: " + std::string(error.what()));
            }
        }
    }
}

} // namespace client
