/*
 * Lists the trial levels with their rewards and state, and starts a fight in one of them. Show
 * hands the level IDs to the window, OnShow makes a row of each, and FillLevel gathers its data
 * from the level, its quests and its lock.
 */
#include "client/features/daily/battlepass/views/HeroTrialLevelMain.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattlePass.h"

#include <algorithm>

namespace client {

VIEW(HeroTrialLevelMain)

void HeroTrialLevelMain::Show(config::List<int32_t> levelIDs) {
    // Copied into the very type that OnShow asks for with Param.
    UIManager::Instance().Show<HeroTrialLevelMain>(std::vector<int32_t>(levelIDs.begin(), levelIDs.end()));
}

void HeroTrialLevelMain::OnShow() {
    FillList<ui::BattlePass::UI_ComTrialLevel>(ContentPanel()->As<ui::BattlePass::UI_HeroTrialLevelView>()->m_ListLevel,
                                               Param<std::vector<int32_t>>(0), &HeroTrialLevelMain::FillLevel);
}

void HeroTrialLevelMain::FillLevel(ui::BattlePass::UI_ComTrialLevel& row, int32_t levelID, int32_t index) {
    enum StatePage { Open, Locked, Passed };
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    StuffData::Stuffs rewards;
    // Rewards are strung together without combining, so an item given by two quests is listed
    // twice.
    for (const auto& quest : QuestController::Instance().GetQuests(level->ProgressQuestID()))
        std::ranges::copy(quest->GetRewards(), std::back_inserter(rewards));

    const LockGate gate = LockGate::Of(level->LevelDefine());
    const bool isOpen = gate.IsOpen();
    UiToolkitExtension::Set(row.m_TxtLevelIndex, index + 1);
    UiToolkitExtension::Set(row.m_TxtLevelTitle, level->Name());
    UiToolkitExtension::Set(row.m_TxtLockedDes, gate.LockedText());
    GeneralStuffShow::FillRewards(row.m_ListReward, rewards);
    // The lock goes first: a level that is passed but locked shows as Locked.
    row.m_CtrlState->SetSelectedIndex(!isOpen ? Locked : level->IsPassed ? Passed : Open);
    // Holds its own copies of the ID and the gate, and asks the gate again at the click.
    row.m_BtnEnterTrialFight->OnClick().Set([levelID, gate] {
        if (gate.TryPass()) AdventureController::Instance().RequestStartFight(levelID);
    });
}

} // namespace client
