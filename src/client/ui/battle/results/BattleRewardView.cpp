#include "client/ui/battle/results/BattleRewardView.h"

#include "base/Logger.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/services/ARPGBasicConfig.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

VIEW(BattleRewardView)

void BattleRewardView::Show(StuffData::Stuffs rewards, bool isLastFloor, Action closeCall) {
    UIManager::Instance().Show<BattleRewardView>(std::move(rewards), isLastFloor, std::move(closeCall));
}

void BattleRewardView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_RewardWnd>();
}

void BattleRewardView::OnShow() {
    closeCall_ = Param<Action>(2);
    onShowDone_ = false;
    main_->m_show->Play(Shown().Guard([this] { onShowDone_ = true; }));

    GeneralStuffShow::FillRewards(main_->m_rewardList, Param<StuffData::Stuffs>(0));
    main_->m_ctrlISlastFloor->SetSelectedIndex(Param<bool>(1) ? 1 : 0);
    const HostedModelOptions placement{.scale = ARPGBasicConfig::Instance().BattleInsideBoxScale, .yaw = -180};
    if (!box_.Show(main_->m_model, "UI_Box_Slugbox_00", placement))
        GAME_LOG_T("BattleRewardView", "加载宝箱模型失败, state: {0}", "Error");
}

void BattleRewardView::OnHide() {
    box_.Clear();
}

void BattleRewardView::CloseSelf() {
    if (!onShowDone_) return;
    const Action closeCall = std::exchange(closeCall_, {});
    FGUIBase::CloseSelf();
    if (closeCall) closeCall();
}

} // namespace client
