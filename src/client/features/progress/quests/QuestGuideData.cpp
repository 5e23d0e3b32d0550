/*
 * Looks the guide row up afresh on each call, since the struct holds nothing but its id, and feeds
 * LockGate from two separate sets of conditions in it: one for showing the quest, one for
 * unlocking it.
 */
#include "client/features/progress/quests/QuestGuideData.h"

#include "battle/config/ConfigData.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "config/records/QuestGuideDefine.h"

namespace client {

Maybe<const config::QuestGuideDefine> QuestGuideData::QuestGuideCfg() const {
    return battle::ConfigData().GetQuestGuideByID(ID);
}

Maybe<QuestData> QuestGuideData::GetQuestData() const {
    const auto row = QuestGuideCfg();
    return row ? QuestController::Instance().GetQuestData(row->QuestID) : nullptr;
}

bool QuestGuideData::IsShow() const {
    const auto row = QuestGuideCfg();
    return row && LockGate{row->ShowCondition, row->ShowConditionOperation}.IsOpen();
}

bool QuestGuideData::CanUnlock() const {
    const auto row = QuestGuideCfg();
    // An unknown row can't be unlocked either.
    return row && LockGate::Of(*row).IsOpen();
}

} // namespace client
