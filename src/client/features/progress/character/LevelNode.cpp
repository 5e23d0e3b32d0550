/*
 * Derives a level's world from the config tables and answers quest and unlock questions about that
 * stop. The world is looked up once, at construction, while config rows and quest states are
 * fetched at each call.
 */
#include "client/features/progress/character/LevelNode.h"

#include "client/features/progress/quests/QuestController.h"
#include "config/DataTableManager.h"
#include "config/records/CharacterGrowDefine.h"
#include "config/records/WorldGrowDefine.h"

namespace client {

int32_t LevelNode::GetWorldIDByLevel(int32_t level) {
    const auto worlds = config::DataTableManager::Instance().ConfigData()->WorldGrow;
    // A range includes its own threshold but not the next one. With thresholds 1, 20 and 40, level
    // 20 falls in the second world, and level 45 passes the loop and gets the last. This needs
    // rows in ascending order.
    for (size_t i = 0; i + 1 < worlds.size(); i++)
        if (worlds[i].UnlockNeedCharacterLv <= level && level < worlds[i + 1].UnlockNeedCharacterLv)
            return worlds[i].ID;
    return worlds.empty() ? 0 : worlds[worlds.size() - 1].ID;
}

Maybe<const config::WorldGrowDefine> LevelNode::WorldGrowDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetWorldGrowByID(WorldID);
}

Maybe<const config::CharacterGrowDefine> LevelNode::CharacterGrowDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetCharacterGrowByID(Level);
}

int32_t LevelNode::QuestID() const {
    return IsBreakNode ? WorldGrowDefine()->QuestID : CharacterGrowDefine()->QuestID;
}

bool LevelNode::CanReward() const {
    // Quest 0 stands for no quest, so such a node is neither claimable nor rewarded.
    return QuestID() != 0 && QuestController::Instance().GetQuestState(QuestID()) == config::QuestState::Complete;
}

bool LevelNode::Rewarded() const {
    return QuestID() != 0 && QuestController::Instance().GetQuestState(QuestID()) == config::QuestState::Rewarded;
}

UnlockConditions LevelNode::UnlockCondition() const {
    return CharacterGrowDefine()->ShowUnlockCondition;
}

config::ConditionRelation LevelNode::UnlockConditionRelation() const {
    return CharacterGrowDefine()->UnlockConditionOperation;
}

} // namespace client
