// The quest window: guide quests, daily quests, and the account level that their rewards raise. While a claim or a show
// runs, a mask blocks the input and changes of the lists wait.
#pragma once

#include "client/features/progress/quests/QuestGuideData.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

#include <array>
#include <set>
#include <vector>

namespace platform::ui {
class Controller;
class List;
} // namespace platform::ui
namespace platform::ui::QuestGuideView {
class UI_QuestGuideView;
}

namespace client {

class IQuestItem;

class QuestGuideView final : public FGUIBase {
public:
    static void Show(bool switchDaily = false);
    // Also claims what is complete on the first page, unless the tutorial explains it.
    static void ShowFromEntry();
    // Claims the rewards of the new account levels, and then leaves again unless the tutorial goes on here.
    static void ShowLevelRewards();

    bool OnEscapeButtonDown() override;

private:
    struct Page {
        Maybe<ui::List> list;
        Maybe<ui::Controller> emptyTips;
        std::vector<Ref<QuestData>> quests;
        std::set<int32_t> known; // quests that have been shown, and don't appear with an animation
    };

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;

    // --- the two pages
    Page& PageOf(QuestType type) { return pages_[static_cast<size_t>(type)]; }
    QuestType ShownType() const;
    QuestType FirstPage(bool switchDaily) const;
    void SwitchTo(QuestType type);
    void Refresh(QuestType type);
    void FillPage(QuestType type);
    void FillItem(QuestType type, ui::Element& row, QuestData& quest);
    void OnQuestsSynced();
    void RefreshTabDots();
    void PointAtQuest(int32_t questID, int32_t page);

    // --- the account level
    void RefreshHead();
    void RefreshUnlockList();
    void RefreshPreviewButton();
    void ShowNextLevelReward(bool isShown);

    // --- claims and shows
    // Blocks the input until the handle is dropped.
    [[nodiscard]] Subscription Busy();
    bool IsBusy() const { return busy_ > 0; }
    void PlayRewardShow(IQuestItem& item, bool fliesExp);
    void OnItemRewarded(QuestType type);
    Task<> ShowExperience(Subscription busy);
    Task<> FillExpBar(double value, float seconds);
    // Returns whether there were any.
    Task<bool> ClaimLevelRewards();
    Task<> ClaimOnShow();
    void ClaimQuests();
    bool IsGuided() const;

    Maybe<ui::QuestGuideView::UI_QuestGuideView> main_;
    std::array<Page, 2> pages_;
    int32_t oldLv_ = 0; // before the experience that is about to arrive
    int32_t busy_ = 0;
    FrameBatch synced_{Bind<&QuestGuideView::OnQuestsSynced>(this)};
    Subscription claim_;
    Subscription refreshTime_;
    HostedEffect rewardFx_;
};

} // namespace client
