/*
 * Turns a quest's state and count into the reward page, sort key and progress bar values that
 * windows show, using the state and the row alone.
 */
#include "client/features/progress/quests/QuestDisplay.h"

#include "client/features/progress/quests/QuestData.h"
#include "config/records/QuestDefine.h"
#include "platform/ui/Button.h"

#include <algorithm>

namespace client {

using config::QuestState;

QuestDisplay::RewardPage QuestDisplay::PageOf(QuestState state) {
    return state == QuestState::Complete ? Claimable : state == QuestState::Rewarded ? Claimed : InProgress;
}

int32_t QuestDisplay::OrderOf(QuestState state) {
    return state == QuestState::Complete ? 0 : state == QuestState::Rewarded ? 2 : 1;
}

int32_t QuestDisplay::TargetOf(const QuestData& quest) {
    return std::max(1, quest.QuestCfg() ? quest.QuestCfg()->CompleteQuestCondition : 1);
}

// From Complete on the recorded count is ignored. Before that, Process is passed on uncapped, so 7
// with a target of 5 gives 7.
int32_t QuestDisplay::ProgressOf(const QuestData& quest) {
    return quest.State() >= QuestState::Complete ? TargetOf(quest) : quest.Process;
}

void QuestDisplay::ShowProgress(ui::ProgressBar& bar, const QuestData& quest) {
    bar.SetMax(TargetOf(quest));
    bar.SetValue(ProgressOf(quest));
}

} // namespace client
