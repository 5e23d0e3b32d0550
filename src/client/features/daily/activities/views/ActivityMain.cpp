#include "client/features/daily/activities/views/ActivityMain.h"

#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/ui/common/ChildRules.h"
#include "config/enums/ActivityType.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(ActivityMain, UICMD::RefreshActivity)
VIEW(ChallengeActivityMain, UICMD::RefreshActivity, UICMD::CloseChallengeActivityView)

void LocalActivityView::OnShow() {
    ActivityHostView::OnShow();
    data_ = Param<Ref<Activity>>(0);
    TryGetParam(1, onClose_);
    Refresh();
}

void LocalActivityView::OnHide() {
    host_.Close();
    if (const Action onClose = std::exchange(onClose_, {})) onClose();
}

// The server may have sent the activity again.
void LocalActivityView::Refresh() {
    if (const Ref<Activity> current = LocalActivityController::Instance().GetActivity(data_->ID)) data_ = current;
    host_.Show(WndLoader(), data_->GetActivityWndUrl(), *data_, &ActivityWndHelperBase::CreateHelpersByActivity);
}

void ActivityMain::Show(Activity& data, Action onClose) {
    UIManager::Instance().Show<ActivityMain>(Ref<Activity>(&data), std::move(onClose));
}

void ChallengeActivityMain::Show(Activity& data, Action onClose) {
    UIManager::Instance().Show<ChallengeActivityMain>(Ref<Activity>(&data), std::move(onClose));
}

void ChallengeActivityMain::OnBind(ui::Component& pane) {
    LocalActivityView::OnBind(pane);
    pane.GetChild("BtnClose")->OnClick().Set(Bind<&ChallengeActivityMain::CloseSelf>(this));
}

void ChallengeActivityMain::OnCmd(const ViewCmd& cmd) {
    LocalActivityView::OnCmd(cmd);
    if (cmd.Cmd == UICMD::CloseChallengeActivityView) CloseSelf();
}

// The turntable has a close button of its own.
void ChallengeActivityMain::Refresh() {
    LocalActivityView::Refresh();
    const bool isTurntable = Param<Ref<Activity>>(0)->Type() == config::ActivityType::TurntableLottery;
    TrySelectPage(*ContentPanel(), "CtrlShowClose", isTurntable);
}

} // namespace client
