// How all windows show a quest: the order of their lists, the state of the reward, and the progress.
#pragma once

#include "client/Names.h"
#include "config/enums/QuestState.h"

namespace platform::ui {
class ProgressBar;
}

namespace client {

class QuestData;

namespace QuestDisplay {

// The pages of the controllers for a quest's reward.
enum RewardPage { InProgress, Claimable, Claimed };
RewardPage PageOf(config::QuestState state);

// To sort by: quests that can be claimed come first, the claimed ones last.
int32_t OrderOf(config::QuestState state);

// The number that completes the quest, at least 1.
int32_t TargetOf(const QuestData& quest);
// Towards the target. A complete quest has reached it.
int32_t ProgressOf(const QuestData& quest);
void ShowProgress(ui::ProgressBar& bar, const QuestData& quest);

} // namespace QuestDisplay
} // namespace client
