// What the windows before a run share: the level's goals, its rewards, the cost on the fight button, and the way into
// the run.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/ui/common/FillList.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Loader.h"
#include "platform/ui/TextField.h"

#include <initializer_list>

namespace platform::ui {
class Button;
}

namespace client::LevelStart {

struct Reward {
    Ref<StuffData> Stuff;
    Ref<QuestData> Quest;
    bool IsRewarded = false;
};

// One entry for each item that the quests give.
void AddRewards(std::vector<Reward>& rewards, config::List<int32_t> questIDs);
// What is still to be had comes first.
void SortRewards(std::vector<Reward>& rewards);

// `Row` is the UI_RewardCom of the window's package.
template <class Row>
void FillRewards(ui::List* list, const std::vector<Reward>& rewards) {
    FillList<Row>(list, rewards, [](Row& row, const Reward& reward) {
        GeneralStuffShow::RefreshAsReward(row.m_BtnRewardInfo, reward.Stuff, {.isReceived = reward.IsRewarded});
        row.m_CtrlRewardType->SetSelectedIndex(1);
        row.m_TxtTitle->SetText(reward.Quest->Desc());
    });
}

// `Row` is an item with a text and an icon that may be missing.
template <class Row>
void FillDescs(ui::List* list, const LevelData& level) {
    FillList<Row>(list, level.Descs(), [icons = level.DescIcons()](Row& row, const std::string& text, int index) {
        const std::string icon = index < std::ssize(icons) ? icons[index] : std::string();
        row.m_Txt->SetText(text);
        row.m_CtrlState->SetSelectedIndex(!icon.empty());
        row.m_LoaderIcon->SetUrl(icon);
    });
}

// The buttons keep following the player's energy. `repeatTips` are shown if a repeated entry is cheaper.
void RefreshCost(const LevelData& level, std::initializer_list<ui::Button*> fightButtons, ui::Controller* isRepeatEnter,
                 std::initializer_list<ui::Element*> repeatTips);

// Warns the player of a level that is too hard, and saves its challenges. Then calls `fight` or, if it is unset, starts
// the run. Nothing happens once `window` has ended.
void Fight(LevelData* level, OwnerScope& window, Action fight = {});

} // namespace client::LevelStart
