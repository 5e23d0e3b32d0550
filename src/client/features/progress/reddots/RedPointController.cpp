#include "client/features/progress/reddots/RedPointController.h"

#include "base/Logger.h"
#include "client/services/NamedSteps.h"
#include "config/enums/GoodsType.h"
#include "network/NetManager.h"

namespace client {

CONTROLLER(RedPointController)

NAMED_STEP(RedPointController, Init) {
    RedPointController::Instance().Init();
}

void RedPointController::OnModuleUninitialize() {
    session_.End();
    handlerManager_.Uninitialize();
    tree_.Uninitialize();
}

Subscription RedPointController::Subscribe(std::string_view path, RedPoint::ChangeAction action) {
    RedPoint* node = tree_.GetOrAdd(path);
    node->Subscribe(action);
    return Subscription([node = WeakRef<RedPoint>(node), action] {
        if (node) node->UnSubscribe(action);
    });
}

Subscription RedPointController::SubscribeAndCheck(std::string_view path, RedPoint::ChangeAction action) {
    Subscription subscription = Subscribe(path, action);
    action(tree_.Search(path));
    return subscription;
}

void RedPointController::RequestGetPointNew(config::GoodsType type,
                                            Delegate<void(const protocol::GetPointNewS2C&)> handler) {
    const auto onReply = [type, handler](const auto& reply) {
        if (!reply) return GAME_WARNING("获取{0}强红点相关逻辑消息错误code:{1}", type, reply.Code);
        if (handler) handler(*reply);
    };
    network::NetManager::Call<protocol::MessageID::GetPointNew>({.GoodsType = static_cast<int32_t>(type)},
                                                                session_.Guard(onReply));
}

void RedPointController::RequestUnsetPointNew(config::GoodsType type, const std::vector<int32_t>& ids) {
    network::NetManager::Send<protocol::MessageID::UnsetPointNew>(
        {.GoodsType = static_cast<int32_t>(type), .IdList = ids});
}

} // namespace client
