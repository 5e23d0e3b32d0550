/*
 * Lists the selected hero's stories, lets the player claim the quest reward that goes with one,
 * and opens a story's text. The popup picks the config rows of the hero and gives each to a
 * UI_StoryItem, which looks up the quest and shows its state. A tap reads that state anew and
 * leads to the story, to the reward request or to a preview of the rewards. After a claim the item
 * plays its animation, then shows the rewards, and the story follows from there.
 */
#include "client/features/heroes/roster/views/HeroStoryViews.h"

#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/popups/ItemListPopups.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/ui/common/FillList.h"
#include "config/DataTableManager.h"
#include "config/records/GeneralRewardWndDefine.h"
#include "config/records/HeroStoryDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

namespace client {

VIEW(HeroStoryPopupView)
VIEW(HeroStoryView)

void HeroStoryPopupView::Show() {
    UIManager::Instance().Show<HeroStoryPopupView>();
}

void HeroStoryPopupView::OnShow() {
    using Row = ui::Hero::UI_StoryItem;
    const Maybe<HeroData> hero = HeroController::Instance().CurSelectedHeroData();
    std::vector<const config::HeroStoryDefine*> stories;
    // Without a selected hero no row matches, and the list is filled with nothing.
    for (const config::HeroStoryDefine& story : config::DataTableManager::Instance().ConfigData()->HeroStory)
        if (hero && story.HeroID == hero->ID) stories.push_back(&story);
    FillList<Row>(ContentPanel()->As<ui::Hero::UI_HeroStoryPopup>()->m_listStories, stories,
                  [](Row& row, const config::HeroStoryDefine* story) { row.Init(*story); }, {.url = Row::URL});
}

void HeroStoryView::Show(const config::HeroStoryDefine& story) {
    UIManager::Instance().Show<HeroStoryView>(story);
}

void HeroStoryView::OnShow() {
    const auto story = Param<config::HeroStoryDefine>(0);
    ui::Hero::UI_HeroSotryMain& main = *ContentPanel()->As<ui::Hero::UI_HeroSotryMain>();
    main.m_textContent->m_textContent->SetText(LocalizedStr(story.Text));
    main.m_textTitle->SetText(LocalizedStr(story.Title));
    main.m_textNo->SetText(std::to_string(story.StoryID));
}

} // namespace client

namespace platform::ui::Hero {

using namespace client;
using config::QuestState;

COMPONENT(UI_StoryItem)

void UI_StoryItem::Init(const config::HeroStoryDefine& story) {
    // Keeps a pointer to the config row, not a copy, so the row must outlive this item. The popup
    // passes rows of the loaded tables.
    heroStoryDef_ = &story;
    questData_ = story.QuestID != 0 ? QuestController::Instance().GetQuestData(story.QuestID).Get() : nullptr;
    RefreshView();
    OnClick().Set(Bind<&UI_StoryItem::OnClicked>(this));
}

void UI_StoryItem::RefreshView() {
    m_textNo->SetText(std::to_string(heroStoryDef_->StoryID));
    m_textDescribe->SetText(LocalizedStr(heroStoryDef_->Title));
    m_textQuest->SetText(questData_ ? questData_->Desc() : "");
    // A story without quest data counts as already rewarded, so it shows the "Received" page and
    // can be read at once. States other than Rewarded and Complete end up as "Locked".
    const QuestState state = questData_ ? questData_->State() : QuestState::Rewarded;
    m_ctrlRewardState->SetSelectedPage(state == QuestState::Rewarded   ? "Received"
                                       : state == QuestState::Complete ? "Unreceived"
                                                                       : "Locked");
}

void UI_StoryItem::OnClicked() {
    // The same rule as in RefreshView: no quest or a rewarded one opens the text. The test for
    // null has to come first, since the lines below use questData_ unchecked.
    if (!questData_ || questData_->State() == QuestState::Rewarded) return HeroStoryView::Show(*heroStoryDef_);
    if (questData_->State() == QuestState::Complete) return CollectReward();
    const auto window = config::DataTableManager::Instance().ConfigData()->GetGeneralRewardWndByType(
        config::GeneralRewardWnd::HeroStoryPreview);
    GeneralPreviewRewardWnd::Show(questData_->GetRewards(), window ? LocalizedStr(window->Title) : "");
}

void UI_StoryItem::CollectReward() {
    const Delegate<void(const StuffData::Stuffs&)> show = Bind(this, [this](const StuffData::Stuffs& items) {
        m_receiveReward->Play(Bind(this, [this, items] {
            // Refreshed only when the animation is over, so the item keeps its old page while it
            // plays.
            RefreshView();
            // The lambda captures the story pointer instead of the item, so opening the text does
            // not depend on the item still being there when the reward display calls back.
            RewardFlow::Show(items, [story = heroStoryDef_] { HeroStoryView::Show(*story); });
        }));
    });
    QuestController::Instance().RequestRewardQuest(questData_->ID,
                                                   [show](int32_t, const StuffData::Stuffs& items) { show(items); });
}

} // namespace platform::ui::Hero
