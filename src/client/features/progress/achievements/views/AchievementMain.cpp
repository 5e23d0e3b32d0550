/*
 * Fills the achievement window from AchievementController: a scrolling track with a bar and a
 * reward for each row of the cumulative table, and a virtual list with the current quest of each
 * shown column. Refresh redraws both parts, and showing, resuming and the RefreshAchievementView
 * command lead to it. Clicks go back to the controller as claims, whose success sends that
 * command, so the views keep no achievement state of their own beyond the created reward items.
 */
#include "client/features/progress/achievements/views/AchievementMain.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/achievements/AchievementController.h"
#include "client/features/progress/achievements/AchievementEvents.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/quests/QuestDisplay.h"
#include "client/services/AudioManager.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/DataTableManager.h"
#include "config/Tables.h"
#include "config/records/CumulativeAchievementPointsDefine.h"
#include "config/records/QuestDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

VIEW(AchievementMain, UICMD::RefreshAchievementView)

namespace {

using config::QuestState;

void FillButton(ui::Achievement::UI_GetButton& button, const Ref<QuestData>& quest) {
    const bool isComplete = quest->State() == QuestState::Complete;
    button.m_CtrlRewardState->SetSelectedIndex(isComplete);
    // The virtual list reuses row objects, so the handler of the quest shown before must go. A
    // quest that is neither complete nor able to jump ends up with none.
    button.OnClick().Clear();
    if (isComplete)
        button.OnClick().Set([id = quest->ID] { AchievementController::Instance().RequestRewardQuest(id); });
    else if (quest->CanJump())
        button.OnClick().Set([quest] {
            // Counted before the jump, as hiding this window calls LeaveUI and ends the counting.
            AchievementController::Instance().AddQuestJumpTimes();
            UiJumper::Jump(*quest->FirstUIJumpWnd());
        });
}

void FillRow(ui::Achievement::UI_ComAchievementQuest& row, const Ref<QuestData>& quest) {
    const QuestState state = quest->State();
    const bool isComplete = state == QuestState::Complete;
    const int32_t target = quest->QuestCfg() ? quest->QuestCfg()->CompleteQuestCondition : 1;
    row.m_CtrlRewardState->SetSelectedIndex(state == QuestState::Rewarded);
    row.m_CtrlBtnState->SetSelectedIndex(isComplete || quest->CanJump());
    row.m_LoaderQuestIcon->SetUrl(quest->QuestIcon());
    row.m_TxtDesc->SetText(quest->Desc());
    // A complete quest shows a full count even if Process differs: with a target of 10 and a
    // Process of 12 it reads 10 of 10.
    UiToolkitExtension::RefreshValues(row.m_TxtProgress,
                                      {{"cur", isComplete ? target : quest->Process}, {"max", target}});
    QuestDisplay::ShowProgress(*row.m_ComProgressBar, *quest);
    if (!quest->GetRewards().empty()) {
        const Ref<StuffData> reward = quest->GetRewards().front();
        row.m_LoaderRewardIcon->SetUrl(reward->Icon(IconType::MediumIcon));
        row.m_LoaderRewardIcon->OnClick().Set([reward] {
            GeneralStuffShow::GeneralClickCallBack(reward);
            AudioManager::Instance().PlaySound("SFX_UI_button_enter");
        });
        row.m_TxtRewardNum->SetText(reward->DisplayNum());
    }
    row.m_TxtAchievementNum->SetText(
        std::to_string(AchievementController::Instance().GetAchievementPointByQuestID(quest->ID)));
    FillButton(*row.m_BtnReward, quest);
}

} // namespace

void AchievementMain::Show() {
    UIManager::Instance().Show<AchievementMain>();
}

void AchievementMain::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Achievement::UI_AchievementMain>();
}

void AchievementMain::OnShow() {
    Refresh();
    AchievementController::Instance().EnterUI();
}

void AchievementMain::OnHide() {
    AchievementController::Instance().LeaveUI();
}

// Quests may have moved on while another window covered this one. EnterUI isn't called here, so
// the count of jumps goes on from before.
void AchievementMain::Resume() {
    FGUIBase::Resume();
    Refresh();
}

void AchievementMain::OnCmd(const ViewCmd&) {
    Refresh();
}

void AchievementMain::Refresh() {
    main_->m_ComAchievement->Refresh();
    FillVirtualList<ui::Achievement::UI_ComAchievementQuest>(
        main_->m_ListAchievementQuest, AchievementController::Instance().GetCurrentAllAchievementQuest(), &FillRow);
}

} // namespace client

namespace platform::ui::Achievement {

COMPONENT(UI_ComCumulativeReward)
COMPONENT(UI_ComAchievement)

using client::AchievementController;
using client::AchievementRewardState;

void UI_ComCumulativeReward::Refresh(const config::CumulativeAchievementPointsDefine& row) {
    const auto item = client::StuffFactory::Generate(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum);
    m_ComRewardPreview->m_CtrlLv->SetSelectedIndex(0);
    m_ComRewardPreview->m_CtrlShowLv->SetSelectedIndex(0);
    m_ComRewardPreview->m_CtrlQuality->SetSelectedIndex(item->RarityColor());
    m_ComRewardPreview->m_CtrlIsChoiceGiftPack->SetSelectedIndex(client::StuffDataUtility::IsChoiceGiftPack(item));
    m_ComRewardPreview->m_LoaderIcon->SetUrl(item->Icon(client::IconType::MediumIcon));
    m_ComRewardPreview->m_TxtNum->SetText(item->DisplayNum());
    m_TxtCumulativeDay->SetText(std::to_string(row.NeedAchievementPoints));

    const AchievementRewardState state = AchievementController::Instance().GetRewardStateByID(row.ID);
    // The pages follow the order of the enum: 0 NotReached, 1 Claimable, 2 Claimed.
    // UI_ComAchievement reads the page back to choose where to scroll, so both must stay in step.
    m_CtrlState->SetSelectedIndex(static_cast<int>(state));
    if (state == AchievementRewardState::Claimable) {
        m_Ani_CanReward->PlayLoop();
        // One click claims each waiting reward, not just this one.
        OnClick().Set([] { AchievementController::Instance().ClaimPointRewards(); });
    } else {
        m_Ani_CanReward->Stop();
        OnClick().Set([item] { client::GeneralStuffShow::GeneralClickCallBack(item); });
    }
}

void UI_ComAchievement::Refresh() {
    const auto& rows = config::DataTableManager::Instance().ConfigData()->CumulativeAchievementPoints;
    const int32_t points = AchievementController::Instance().AchievementPoint();
    m_TxtCumulativeDay->SetText(std::to_string(points));
    // Reward items are created once and kept for later refreshes, so only missing ones are added.
    while (rewards_.size() < rows.size()) {
        rewards_.push_back(Package::Create<UI_ComCumulativeReward>());
        m_ComScrollBar->AddChild(rewards_.back());
    }

    List& bars = *m_ComScrollBar->m_ListBar;
    int32_t before = 0;
    client::FillList<ProgressBar>(&bars, rows,
                                  [&](ProgressBar& bar, const config::CumulativeAchievementPointsDefine& row) {
                                      // Each bar covers the span from the previous threshold to
                                      // its own. With thresholds 100 and 300 and 150 points, the
                                      // first bar reads 100 of 100 and the second 50 of 200. The
                                      // rows must come in ascending order, since clamp needs its
                                      // lower bound not to exceed the upper.
                                      bar.SetMax(row.NeedAchievementPoints - before);
                                      bar.SetValue(std::clamp(points, before, row.NeedAchievementPoints) - before);
                                      before = row.NeedAchievementPoints;
                                  },
                                  {.resize = true});

    int claimable = -1;
    int lastClaimed = -1;
    for (int i = 0; i < static_cast<int>(rows.size()); i++) {
        UI_ComCumulativeReward& reward = *rewards_[static_cast<size_t>(i)];
        const Element& bar = *bars.GetChildAt(i);
        reward.Refresh(rows[static_cast<size_t>(i)]);
        // Centres the reward on the right end of its bar, so the bars must be filled and sized
        // first. With the list at 0, a bar at 200 that is 200 wide and a reward 100 wide, x is
        // 350.
        reward.SetXY(bars.X() + bar.X() + bar.Width() - reward.Width() / 2, bars.Y() + bar.Height() / 2 - 64);
        const int state = reward.m_CtrlState->SelectedIndex();
        if (state == static_cast<int>(AchievementRewardState::Claimable) && claimable < 0) claimable = i;
        if (state == static_cast<int>(AchievementRewardState::Claimed)) lastClaimed = i;
    }
    // The first claimable reward wins; otherwise the last claimed one, and with neither the target
    // stays -1.
    const int target = claimable >= 0 ? claimable : lastClaimed;
    // Index 0 and -1 both scroll to the start. For target 3, bars 200 wide and rewards 100 wide
    // the position is 650, which takes the first bar's width for all.
    if (const auto scroll = m_ComScrollBar->ScrollPane(); scroll && !rewards_.empty())
        scroll->SetPosX(
            target <= 0 ? 0 : static_cast<float>(target) * bars.GetChildAt(0)->Width() + rewards_.front()->Width() / 2);
}

} // namespace platform::ui::Achievement
