#include "client/features/adventure/challenge/views/BranchLevelView.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/LevelStart.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "config/List.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/ZoneBranchLevel.h"

namespace client {

VIEW(BranchLevelView)

void BranchLevelView::Show(int32_t levelID) {
    UIManager::Instance().Show<BranchLevelView>(levelID);
}

void BranchLevelView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::ZoneBranchLevel::UI_BranchLevelWnd>();
    main_->m_BtnFight->OnClick().Set(Bind(this, [this] { LevelStart::Fight(level_, Shown()); }));
}

void BranchLevelView::OnShow() {
    using namespace ui::ZoneBranchLevel;
    level_ = AdventureController::Instance().GetLevelData(Param<int32_t>(0));
    TopBar()->InitAsToken({level_->EnergyCostType()});
    TopBar()->RefreshView();
    main_->m_TxtLevelName->SetText(level_->Name());
    LevelStart::FillDescs<UI_LevelDescItem>(main_->m_ListLevelDesc, *level_);
    std::vector<LevelStart::Reward> rewards;
    LevelStart::AddRewards(rewards, level_->ProgressQuestID());
    LevelStart::SortRewards(rewards);
    LevelStart::FillRewards<UI_RewardCom>(main_->m_ListLootReward->m_ListLootReward, rewards);
    main_->m_ListLootReward->m_ListLootReward->ScrollToView(0);
    LevelStart::RefreshCost(*level_, {main_->m_BtnFight}, main_->m_CtrlIsRepeatEnter, {main_->m_ComRepeatEnterTips});
}

} // namespace client
