#include "client/features/adventure/challenge/views/BranchChallengeLevelView.h"

#include "client/features/adventure/challenge/views/BranchRegionItems.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BranchChallengeLevelView, UICMD::ChallengeChange)

void BranchChallengeLevelView::Show(int32_t levelID) {
    UIManager::Instance().Show<BranchChallengeLevelView>(levelID);
}

void BranchChallengeLevelView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZoneBranchLevel::UI_BranchChallengeLevelWnd>();
    main_->m_BtnFight->OnClick().Set(Bind(this, [this] {
        if (editor_.TryPass()) LevelStart::Fight(level_, Shown());
    }));
}

void BranchChallengeLevelView::OnShow() {
    level_ = AdventureController::Instance().GetLevelData(Param<int32_t>(0));
    editor_.Open(level_);
    TopBar()->InitAsToken({level_->EnergyCostType()});
    TopBar()->RefreshView();
    main_->m_TxtLevelName->SetText(level_->Name());
    editor_.Fill<ui::ZoneBranchLevel::UI_CustomLevelItem>(main_->m_ListCustomChallenge, main_->m_ChallengeInfo.Get());
    RefreshPressureProgress();
    RefreshRewardList();
    main_->m_ListLootReward->m_ListLootReward->ScrollToView(0);
    RefreshFightBtn();
}

void BranchChallengeLevelView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::ChallengeChange) return;
    RefreshRewardList();
    RefreshPressureProgress();
    RefreshFightBtn();
}

void BranchChallengeLevelView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID == ModelEvent::OnTokenChanged) RefreshFightBtn();
}

void BranchChallengeLevelView::RefreshRewardList() {
    std::vector<LevelStart::Reward> rewards;
    LevelStart::AddRewards(rewards, level_->ProgressQuestID());
    LevelStart::SortRewards(rewards);
    LevelStart::FillRewards<ui::ZoneBranchLevel::UI_RewardCom>(main_->m_ListLootReward->m_ListLootReward, rewards);
}

void BranchChallengeLevelView::RefreshPressureProgress() {
    const int32_t value = level_->GetSumChallengeValue();
    const int32_t max = level_->LevelDefine().PPmax;
    UiToolkitExtension::RefreshValues(main_->m_TxtChallengeGrade, {{"cur", value}, {"ppmax", max}});
    main_->m_CtrlIsPPMax->SetSelectedIndex(value == max);
}

// Below the highest points the button says only that, not that the player can't pay.
void BranchChallengeLevelView::RefreshFightBtn() {
    LevelStart::RefreshCost(*level_, {main_->m_BtnFight}, main_->m_CtrlIsRepeatEnter, {main_->m_ComRepeatEnterTips});
    const bool canPay = TokenController::Instance().IsTokenEnough(level_->EnergyCostType(), level_->ActualEnergyCost());
    main_->m_BtnFight->m_CtrlCostEnough->SetSelectedIndex(editor_.HasMaxPoints() && !canPay);
    main_->m_BtnFight->SetGreyed(!editor_.HasMaxPoints());
}

void BranchChallengeLevelView::CloseSelf() {
    editor_.Leave(Shown(), Bind(this, [this] { FGUIBase::CloseSelf(); }));
}

} // namespace client
