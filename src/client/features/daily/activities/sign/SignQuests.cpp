/*
 * Looks up a sign-in's days as quests and answers from their states whether something can be
 * claimed or all is done. The constructor takes the records from the quest controller and then
 * asks for a sync, which ends in an update of the activities.
 */
#include "client/features/daily/activities/sign/SignQuests.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/progress/quests/QuestController.h"
#include "config/records/SignActivityDefine.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

using config::QuestState;

SignQuests::SignQuests(int32_t signActivityID) : define_(battle::ConfigData().GetSignActivityByID(signActivityID)) {
    // Without a table row there are no days and nothing is requested.
    if (!define_) return;
    days_ = QuestController::Instance().GetQuests(define_->SignQuestID);
    // days_ must be set before this, since QuestIDs() reads it.
    QuestController::Instance().RequestSyncQuest(QuestIDs(),
                                                 [] { LocalActivityController::Instance().OnUpdatedActivity(); });
}

std::vector<int32_t> SignQuests::QuestIDs() const {
    std::vector<int32_t> ids;
    for (const auto& day : days_) ids.push_back(day->ID);
    return ids;
}

std::string SignQuests::WndUrl() const {
    return define_ ? ui::Package::ItemUrl("ActivityView", define_->WndUI) : std::string();
}

bool SignQuests::HasReward() const {
    return std::ranges::any_of(days_, [](const auto& day) { return day->State() == QuestState::Complete; });
}

// Also true without any days, so a local sign-in unknown to the tables counts as over and is not
// active.
bool SignQuests::IsDone() const {
    return std::ranges::all_of(days_, [](const auto& day) { return day->State() == QuestState::Rewarded; });
}

} // namespace client
