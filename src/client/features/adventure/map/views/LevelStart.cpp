#include "client/features/adventure/map/views/LevelStart.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/views/PopupDispatcher.h"
#include "client/features/adventure/map/views/StartFightBtnDecorator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/ui/common/kit/ComRepeatEnterTips.h"
#include "config/enums/Token.h"

#include <algorithm>

namespace client {

void LevelStart::AddRewards(std::vector<Reward>& rewards, config::List<int32_t> questIDs) {
    for (const int32_t id : questIDs)
        if (QuestData* quest = QuestController::Instance().GetQuestData(id))
            for (const auto& stuff : quest->GetRewards())
                rewards.push_back({stuff, quest, quest->State() == config::QuestState::Rewarded});
}

void LevelStart::SortRewards(std::vector<Reward>& rewards) {
    std::ranges::stable_sort(rewards, {}, &Reward::IsRewarded);
}

void LevelStart::RefreshCost(const LevelData& level, std::initializer_list<ui::Button*> fightButtons,
                             ui::Controller* isRepeatEnter, std::initializer_list<ui::Element*> repeatTips) {
    isRepeatEnter->SetSelectedIndex(level.IsRepeatEnter && level.EnergyCostRepeat() < level.EnergyCost());
    for (ui::Button* button : fightButtons) {
        const auto cost = ComponentDecorator::Create<StartFightBtnDecorator>(button);
        cost->Rfs(config::GoodsType::Token, static_cast<int32_t>(level.EnergyCostType()), level.ActualEnergyCost());
        cost->m_CtrlCost->SetSelectedIndex(1);
    }
    for (ui::Element* element : repeatTips)
        if (const auto tips = element->As<ui::General::UI_ComRepeatEnterTips>()) tips->Rfs(level.ID());
}

void LevelStart::Fight(LevelData* level, OwnerScope& window, Action fight) {
    const int32_t id = level->ID();
    if (!fight) fight = [id] { AdventureController::Instance().RequestStartFight(id); };
    const Action saveAndFight = window.Guard(
        [id, start = window.Guard(fight)] { AdventureController::Instance().SaveChallengeData(id, start); });
    if (!level->IsPassed && AdventureController::IsLevelDangerous(id) &&
        !AdventureController::Instance().IsIngoreLevelDangerous(id))
        return PopupDispatcher::ShowLevelWarningPopupView(id, saveAndFight);
    saveAndFight();
}

} // namespace client
