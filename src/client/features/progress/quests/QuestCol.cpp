/*
 * Turns a configured column into its quests and picks the one to show.
 */
#include "client/features/progress/quests/QuestCol.h"

#include "battle/config/ConfigData.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/records/QuestColDefine.h"

namespace client {

QuestCol::QuestCol(int32_t questColID) : QuestColID(questColID) {
    // An unknown column leaves the list empty.
    if (const auto column = battle::ConfigData().GetQuestColByID(questColID))
        QuestDataList = QuestController::Instance().GetQuests(column->QuestID);
}

Maybe<QuestData> QuestCol::GetFirstQuest() const {
    // The column's order decides: of Rewarded, Complete, Process the second is returned, and if
    // all are Rewarded, the last.
    for (const Ref<QuestData>& quest : QuestDataList)
        if (quest->State() == config::QuestState::Process || quest->State() == config::QuestState::Complete)
            return quest;
    return QuestDataList.empty() ? nullptr : QuestDataList.back().Get();
}

} // namespace client
