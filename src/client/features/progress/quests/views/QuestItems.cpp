#include "client/features/progress/quests/views/QuestItems.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/quests/QuestGuideController.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/QuestDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <cmath>

namespace client {

using Claimed = QuestGuideController::ClaimedQuest;
using config::QuestState;

template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::InitQuestItem(QuestData& quest, QuestItemEvents events) {
    claim_.End();
    rewards_.clear();
    quest_ = &quest;
    events_ = std::move(events);
    StuffData::Stuffs items = quest.GetRewards();
    std::erase_if(items, [](const auto& item) { return Claimed::IsCharacterExp(*item); });
    if (quest.State() != QuestState::Rewarded) std::ranges::transform(items, items.begin(), &ItemUtility::AsGranted);
    GeneralStuffShow::FillRewards(this->m_ListReward, items, {.isReceived = quest.State() == QuestState::Rewarded});
    this->m_ListReward->ResizeToFit(4);
    RefreshDesc();
    RefreshBonus();
    RefreshBtn();
}

template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::RefreshDesc() {
    const bool isComplete = quest_->State() == QuestState::Complete;
    UiToolkitExtension::Set(this->m_desc, quest_->GetDesc(true));
    this->m_ctrlComplete->SetSelectedIndex(isComplete);
    this->OnClick().Clear();
    if (isComplete)
        this->OnClick().Set(Bind(this, [this](ui::EventContext& tap) {
            if (!GeneralStuffShow::HasShownReward(tap)) RequestRewardQuest();
        }));
}

// What the player's privileges add to the experience of a daily quest.
template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::RefreshBonus() {
    if constexpr (Kind == QuestType::Daily) {
        const float rate =
            PrivilegeManager::Instance().GetPrivilegeValue(config::Privilege::DailyQuestAddCharacterExpRate);
        const auto bonus =
            static_cast<int32_t>(std::floor(rate * static_cast<float>(Claimed::GetExpNum(quest_->GetRewards()))));
        this->m_CtrlShowAdd->SetSelectedIndex(bonus > 0);
        if (bonus > 0) UiToolkitExtension::RefreshValue(this->m_TxtAddValue, "exp", bonus);
    }
}

template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::RefreshBtn() {
    ui::QuestGuideView::UI_BtnReview& button = *this->m_BtnReward;
    button.m_CtrlComplete->SetSelectedIndex(quest_->State() == QuestState::Complete);
    button.m_CtrlJumpable->SetSelectedIndex(quest_->CanJump());
    button.SetGreyed(quest_->State() == QuestState::Process && !quest_->CanJump()); // it only says "Ongoing"
    const int32_t exp = Claimed::GetExpNum(quest_->GetRewards());
    button.m_CtrlHasExp->SetSelectedIndex(exp > 0);
    if (exp > 0) UiToolkitExtension::RefreshValue(button.m_TxtExpNum, "exp", exp);
    button.OnClick().Set(Bind(this, [this] { OnBtnClick(); }));
}

// A tap on the button of a complete quest goes on to the row, which claims the reward.
template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::OnBtnClick() {
    this->m_Click->Play();
    if (quest_->State() != QuestState::Process || !quest_->CanJump()) return;
    QuestGuideController::Instance().AddQuestJumpTimes();
    UiJumper::Jump(*quest_->FirstUIJumpWnd());
}

template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::RequestRewardQuest() {
    if (quest_->State() != QuestState::Complete) return;
    claim_.End();
    claim_.Run(Claim());
}

template <class Base, QuestType Kind>
Task<> QuestItem<Base, Kind>::Claim() {
    QuestGuideController& controller = QuestGuideController::Instance();
    events_.onStart();
    const std::optional<Claimed> claimed = co_await controller.ClaimQuest(Kind, quest_);
    if (!claimed) {
        events_.onFailed();
        co_return;
    }
    const bool isOnlyExp = claimed->Rewards.size() == 1 && claimed->HasExp();
    if (Kind == QuestType::Guide && !isOnlyExp) rewards_ = claimed->Rewards;
    controller.SendCmd(UICMD::PlayQuestGuideViewAnimReward, Ref<Object>(this), claimed->HasExp());
    if (claimed->HasExp()) controller.SendCmd(UICMD::StartPlayQuestGuideViewFlyCharacterExpShow, claimed->OldLevel);
}

template <class Base, QuestType Kind>
void QuestItem<Base, Kind>::PlayAnimGetReward() {
    this->m_Click->Stop(true, false); // or the row's next quest would keep the scale of a half-played tap
    this->m_Anim_GetReward->Play(Bind(this, [this] {
        GeneralRewardView::Show(GeneralRewardView::Type::Default, std::exchange(rewards_, {}));
        events_.onRewarded();
    }));
}

template class QuestItem<ui::QuestGuideView::UI_DailyQuestItemBase, QuestType::Daily>;
template class QuestItem<ui::QuestGuideView::UI_GuideQuestItemBase, QuestType::Guide>;

} // namespace client

namespace platform::ui::QuestGuideView {

COMPONENT(UI_DailyQuestItem)
COMPONENT(UI_GuideQuestItem)
COMPONENT(UI_ComNextLevelReward)
COMPONENT(UI_ComUnlockItem)

void UI_ComNextLevelReward::Refresh(const client::QuestData& quest) {
    client::GeneralStuffShow::FillRewards(m_ListReward, quest.GetRewards());
    m_ListReward->ResizeToFit();
}

void UI_ComUnlockItem::Refresh(std::string_view title, std::string_view icon) {
    m_Loader->SetUrl(icon);
    m_TxtTitle->SetText(title);
}

} // namespace platform::ui::QuestGuideView
