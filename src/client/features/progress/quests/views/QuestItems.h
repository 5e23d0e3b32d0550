// The rows and cells of the quest window. A quest's row carries out its claim: it asks the controller, and then has the
// window play the reward show.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/quests/QuestGuideData.h"
#include "ui/QuestGuideView.h"

#include <optional>

namespace client {

// The callbacks of a claim.
struct QuestItemEvents {
    Action onStart;
    Action onFailed;
    Action onRewarded; // the row's show is over
};

class IQuestItem {
public:
    virtual ~IQuestItem() = default;
    virtual void PlayAnimGetReward() = 0;
};

// The logic that daily quests and guide quests share.
template <class Base, QuestType Kind>
class QuestItem : public Base, public IQuestItem {
public:
    void InitQuestItem(QuestData& quest, QuestItemEvents events);
    void PlayAnimGetReward() override;

private:
    void RefreshDesc();
    void RefreshBtn();
    void RefreshBonus();
    void OnBtnClick();
    void RequestRewardQuest();
    Task<> Claim();

    Ref<QuestData> quest_;
    QuestItemEvents events_;
    StuffData::Stuffs rewards_; // still to be shown
    OwnerScope claim_;
};

} // namespace client

namespace platform::ui::QuestGuideView {

class UI_DailyQuestItem : public client::QuestItem<UI_DailyQuestItemBase, client::QuestType::Daily> {};
class UI_GuideQuestItem : public client::QuestItem<UI_GuideQuestItemBase, client::QuestType::Guide> {};

// The rewards of the next account level.
class UI_ComNextLevelReward : public UI_ComNextLevelRewardBase {
public:
    void Refresh(const client::QuestData& quest);
};

// What the next account level unlocks.
class UI_ComUnlockItem : public UI_ComUnlockItemBase {
public:
    void Refresh(std::string_view title, std::string_view icon);
};

} // namespace platform::ui::QuestGuideView
