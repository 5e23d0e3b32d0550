/*
 * Shows the account's level track as a list of nodes. GetLevelNodes decides how far the track
 * reaches; OnShow hands the nodes to the list, scrolls to the account's level and records the
 * first level-up as seen. The close button also sends two UI commands.
 */
#include "client/features/social/character/views/AdventureLvNewView.h"

#include "client/features/hall/home/HallFlowEvents.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/social/character/views/LevelNodeItem.h"
#include "client/ui/common/FillList.h"
#include "config/DataTableManager.h"
#include "config/records/CharacterGrowDefine.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(AdventureLvNewView)

namespace {

// Every level that may be shown, and the one after them as a closed node.
std::vector<LevelNode> GetLevelNodes() {
    // The loop ends after the first level whose condition fails or whose row is missing. With 10
    // rows and the first 4 unlocked it returns 5 nodes, the last with Show false; with all 10
    // unlocked there is no closed node.
    std::vector<LevelNode> nodes;
    const int32_t count = config::DataTableManager::Instance().ConfigData()->CharacterGrow.Count();
    for (int32_t level = 1; level <= count && (nodes.empty() || nodes.back().Show); level++) {
        LevelNode node(level);
        const auto row = node.CharacterGrowDefine();
        node.Show = row && UnlockManager::IsUnlocked(row->ShowUnlockCondition, row->UnlockConditionOperation);
        nodes.push_back(node);
    }
    return nodes;
}

} // namespace

void AdventureLvNewView::Show() {
    UIManager::Instance().Show<AdventureLvNewView>();
}

void AdventureLvNewView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::AdventureLv::UI_AdventureLvMainNew>();
    main_->m_BtnClose->OnClick().Set(Bind<&AdventureLvNewView::Close>(this));
}

void AdventureLvNewView::OnShow() {
    using Row = ui::AdventureLv::UI_LevelNode;
    const int32_t accountLevel = CharacterController::Instance().CharacterLv();
    std::vector<LevelNode> nodes = GetLevelNodes();
    // Taken before the nodes are moved away, after which the vector's size can't be relied on.
    const auto count = static_cast<int32_t>(nodes.size());
    FillVirtualList<Row>(main_->m_NodeList, std::move(nodes),
                         [](Row& row, const LevelNode& node) { row.Refresh(node); });
    // A level beyond the listed nodes scrolls to the last one: level 7 with 5 nodes gives index 4.
    // An empty track is skipped, as std::clamp needs a lower bound that doesn't exceed the upper
    // one.
    if (count > 0) main_->m_NodeList->ScrollToMiddleView(std::clamp(accountLevel, 1, count) - 1);

    // Looking at the track counts as having seen the first level-up.
    NewFeatureUnlockController& shows = NewFeatureUnlockController::Instance();
    const int32_t levelUp = NewFeatureUnlockController::GetFirstTimeCharacterLevelUpIndex();
    if (accountLevel >= 2 && !shows.UnlockState().contains(levelUp)) shows.SetFirstUnlockShowState(levelUp);
}

void AdventureLvNewView::Close() {
    CloseSelf();
    SendViewCmd(UICMD::CheckHallViewAddFlow);
    SendViewCmd(UICMD::OnQuestGuideUpdated);
}

} // namespace client
