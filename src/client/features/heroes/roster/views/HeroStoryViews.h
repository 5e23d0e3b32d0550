// The selected hero's background stories: the list, in which finished quests unlock stories, and the text of one.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "ui/Hero.h"

namespace config {
struct HeroStoryDefine;
}

namespace client {

class QuestData;

class HeroStoryPopupView final : public FGUIBase {
public:
    static void Show();

private:
    void OnShow() override;
};

class HeroStoryView final : public FGUIBase {
public:
    static void Show(const config::HeroStoryDefine& story);

private:
    void OnShow() override;
};

} // namespace client

namespace platform::ui::Hero {

class UI_StoryItem : public UI_StoryItemBase {
public:
    void Init(const config::HeroStoryDefine& story);
    void RefreshView();

private:
    void OnClicked();
    void CollectReward();

    Maybe<const config::HeroStoryDefine> heroStoryDef_;
    base::Ref<client::QuestData> questData_; // that unlocks it; null if it is free
};

} // namespace platform::ui::Hero
