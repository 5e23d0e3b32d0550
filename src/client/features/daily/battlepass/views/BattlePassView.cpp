/*
 * Opens the battle pass window and keeps its page in step with the active pass. Show refuses
 * without a pass, and Refresh, run on each showing, either hosts the page that the pass names or
 * closes everything with a tip.
 */
#include "client/features/daily/battlepass/views/BattlePassView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattlePass.h"

namespace client {

class HeroTrialLevelMain;

VIEW(BattlePassView, UICMD::RefreshActivity)

void BattlePassView::Show() {
    if (!BattlePassController::Instance().ActiveBattlePassData())
        return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    UIManager::Instance().Show<BattlePassView>();
}

void BattlePassView::ShowFromEntry() {
    Show();
    BattlePassController& passes = BattlePassController::Instance();
    // Looked up separately, because Show doesn't report whether it opened the window. Without a
    // pass nothing is requested.
    const Ref<BattlePassData> pass = passes.ActiveBattlePassData();
    if (pass && pass->BattlePassModule->HasUnReceivedReward()) passes.RequestRewardAll();
}

void BattlePassView::OnBind(ui::Component& pane) {
    ActivityHostView::OnBind(pane);
    pane.As<ui::BattlePass::UI_BattlePassView>()->m_BtnClose->OnClick().Set(Bind<&BattlePassView::CloseSelf>(this));
}

void BattlePassView::OnShow() {
    ActivityHostView::OnShow();
    Refresh();
}

void BattlePassView::Refresh() {
    if (const Ref<BattlePassData> pass = BattlePassController::Instance().ActiveBattlePassData()) {
        const Ref<ActivityModuleBattlePass> module = pass->BattlePassModule;
        host_.Show(*ContentPanel()->As<ui::BattlePass::UI_BattlePassView>()->m_LoaderWnd, module->GetActivityWndUrl(),
                   *module, &ActivityWndHelperBase::CreateHelpersByModule);
        return;
    }
    CloseSelf();
    // The trial window is opened from the pass page and doesn't watch for the end of the pass
    // itself, so it is closed here.
    UIManager::Instance().Close<HeroTrialLevelMain>();
    MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
}

} // namespace client
