#include "client/ui/common/ConnectTipsView.h"

#include "base/Context.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Time.h"
#include "platform/time/Waits.h"
#include "ui/General.h"

#include <optional>

namespace client {

VIEW(ConnectTipsView)

namespace {

constexpr double SecondsToWait = 10; // until the player may leave, so that no hasty tap does it

struct WayOut {
    Action leave;
    std::string note;
    double offeredAt = 0;
};

std::optional<WayOut>& OpenWayOut() {
    return Context::Client().Get<std::optional<WayOut>>();
}

} // namespace

void ConnectTipsView::Show(int32_t tryCount) {
    UIManager::Instance().Show<ConnectTipsView>(tryCount);
}

void ConnectTipsView::Close() {
    if (!OpenWayOut()) UIManager::Instance().Close<ConnectTipsView>();
}

Subscription ConnectTipsView::ShowWhile(Action leave, std::string noteOnLeaving) {
    OpenWayOut() = {std::move(leave), std::move(noteOnLeaving), Time::UnscaledNow() + SecondsToWait};
    Show(1);
    return Subscription([] {
        OpenWayOut().reset();
        if (UIManager::HasInstance()) Close();
    });
}

void ConnectTipsView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_ConnectTips>();
}

void ConnectTipsView::OnShow() {
    if (int32_t tryCount; TryGetParam(0, tryCount)) UiToolkitExtension::Refresh(main_->m_txtTips, tryCount);
    for (const char* name : {"btnLeave", "txtLeave"}) main_->GetChild(name)->SetVisible(false);
    if (OpenWayOut()) Shown().Run(OfferToLeave());
}

Task<> ConnectTipsView::OfferToLeave() {
    co_await Until([] { return !OpenWayOut() || Time::UnscaledNow() >= OpenWayOut()->offeredAt; });
    if (!OpenWayOut()) co_return;
    main_->GetChild("btnLeave")->OnClick().Set(OpenWayOut()->leave);
    main_->GetChild("txtLeave")->SetText(OpenWayOut()->note);
    for (const char* name : {"btnLeave", "txtLeave"}) main_->GetChild(name)->SetVisible(true);
}

} // namespace client
