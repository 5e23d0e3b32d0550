/*
 * Fills one row of the level track from a LevelNode. The account's level picks the row's state,
 * the node's world supplies the unlock entries and its quest the rewards. Entries come from pools,
 * so old ones are returned before new ones are added.
 */
#include "client/features/social/character/views/LevelNodeItem.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/records/WorldGrowDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Completion.h"

namespace platform::ui::AdventureLv {

using namespace client;

COMPONENT(UI_ComUnlockItem)
COMPONENT(UI_LevelNode)

void UI_ComUnlockItem::Refresh(std::string_view icon, const config::I18n& title) {
    m_Loader->SetUrl(icon);
    m_TxtTitle->SetText(LocalizedStr(title));
}

void UI_LevelNode::Refresh(const LevelNode& node) {
    constexpr int hiddenPage = 2;
    const bool isReached = CharacterController::Instance().CharacterLv() >= node.Level;
    m_TxtLevel->SetText(std::to_string(node.Level));
    // Page 0 is a level not yet reached, page 1 a reached one, page 2 a closed one.
    m_CtrlState->SetSelectedIndex(node.Show ? isReached : hiddenPage);
    if (!node.Show) return;

    m_list->RemoveChildrenToPool();
    // A world is listed at the level that opens it: one that needs level 20 appears in row 20, not
    // in 21.
    if (const auto world = node.WorldGrowDefine(); world && world->UnlockNeedCharacterLv == node.Level)
        AddWorldUnlocks(*world);

    const Maybe<QuestData> quest = QuestController::Instance().GetQuestData(node.QuestID());
    const bool hasRewards = quest && !quest->GetRewards().empty();
    m_CtrlHasReward->SetSelectedIndex(!hasRewards); // page 0 shows them
    // The received mark follows the account's level alone; the quest's own state isn't asked.
    if (hasRewards)
        GeneralStuffShow::FillRewards(m_RewardCom->m_RewardList->m_RewardList, quest->GetRewards(),
                                      {.isReceived = isReached});
}

void UI_LevelNode::AddWorldUnlocks(const config::WorldGrowDefine& world) {
    List& entries = *m_list->AddItemFromPool(UI_WorldUnlockCom::URL)->As<UI_WorldUnlockCom>()->m_unlockList;
    const auto add = [&](std::string_view icon, const config::I18n& title) {
        // Title ID 0 marks an unused entry, so a world may add none, one or two.
        if (title.ID == 0) return;
        entries.AddItemFromPool()->As<UI_ComUnlockItem>()->Refresh(ItemUtility::GetWorldGrowUnlockIcon(icon), title);
    };
    entries.RemoveChildrenToPool();
    add(world.UnlockIcon1, world.UnlockTitle1);
    add(world.UnlockIcon2, world.UnlockTitle2);
    // Comes last, since the fitting size depends on the entries added.
    entries.ResizeToFit();
}

} // namespace platform::ui::AdventureLv
