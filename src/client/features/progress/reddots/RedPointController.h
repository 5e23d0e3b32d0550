// Reads and switches red dots by path (framework/reddot/RPath.h). RedPointHandler.h tells how a feature keeps its dots
// up to date.
//
//   Shown().Add(RedPointController::Instance().SubscribeAndCheck(RPath::Mail, [this](IRedPoint* dot) {
//       main_->m_RedDot->SetVisible(dot->Active());
//   }));
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/features/progress/reddots/RedPointHandlerManager.h"
#include "framework/mvc/BaseController.h"
#include "framework/reddot/RedPointManager.h"

#include <vector>

namespace config {
enum class GoodsType : int32_t;
}
namespace protocol {
struct GetPointNewS2C;
}

namespace client {

class RedPointController final : public BaseController<RedPointController> {
public:
    // Starts the handlers, once the data that they read has arrived.
    void Init() { handlerManager_.Initialize(); }

    // Calls back whenever the dot appears or goes, until the subscription is dropped or the client restarts.
    [[nodiscard]] Subscription Subscribe(std::string_view path, RedPoint::ChangeAction action);
    // Also calls back at once.
    [[nodiscard]] Subscription SubscribeAndCheck(std::string_view path, RedPoint::ChangeAction action);

    // Reading creates no node.
    Maybe<IRedPoint> Search(std::string_view path) const { return tree_.Search(path); }
    bool IsActive(std::string_view path) const { return tree_.IsActive(path); }
    bool IsLeftActive(std::string_view path) const { return tree_.IsLeftActive(path); }
    bool IsRightActive(std::string_view path) const { return tree_.IsRightActive(path); }

    void Active(std::string_view path, bool isOn = true) { tree_.GetOrAdd(path)->SetActive(isOn); }
    void InActive(std::string_view path) { Active(path, false); }
    void Lock(std::string_view path) { tree_.Lock(path); }
    void Unlock(std::string_view path) { tree_.Unlock(path); }

    // The server's "new" marks of weapons and skill stones. `handler` doesn't run on failure.
    void RequestGetPointNew(config::GoodsType type, Delegate<void(const protocol::GetPointNewS2C&)> handler);
    static void RequestUnsetPointNew(config::GoodsType type, const std::vector<int32_t>& ids);

private:
    void OnModuleUninitialize() override;

    RedPointManager tree_;
    RedPointHandlerManager handlerManager_;
    OwnerScope session_;
};

} // namespace client
