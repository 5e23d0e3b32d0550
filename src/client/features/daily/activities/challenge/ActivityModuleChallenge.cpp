/*
 * Ties a challenge to a scheduled activity. The constructor builds the quests, asks the server to
 * sync them and listens for completed ones; the overrides answer the activity system's questions
 * from Challenge. If the tables don't know the challenge, its name and URL are empty.
 */
#include "client/features/daily/activities/challenge/ActivityModuleChallenge.h"

#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "config/records/ChallengeActivityDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

ACTIVITY_MODULE(Challenge, ActivityModuleChallenge)

ActivityModuleChallenge::ActivityModuleChallenge(int32_t moduleID, ScheduleActivityData& schedule,
                                                 const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::Challenge, moduleID, schedule, dateInfo),
      Challenge(moduleID, BeginTimestamp) {
    // Challenge has to be built by now, since it supplies the IDs. They include the days that are
    // still locked.
    QuestController::Instance().RequestSyncQuest(Challenge.QuestIDs());
    questsCompleted_ = EventDispatcher::Listen(EventDef::QuestComplete, [this](const std::vector<int32_t>& completed) {
        // Completing a quest of a locked day updates nothing: HasAnyOpen looks at the open days
        // alone.
        if (IsActive() && Challenge.HasAnyOpen(completed)) LocalActivityController::Instance().OnUpdatedActivity();
    });
}

std::string ActivityModuleChallenge::ModuleName() const {
    return Challenge.Define() ? LocalizedStr(Challenge.Define()->Name) : std::string();
}

// After its end the quests of the days can still be claimed, but no longer the bonus quests.
bool ActivityModuleChallenge::GetRedDotState() const {
    return IsOpened() && (IsActive() ? Challenge.HasReward() : Challenge.HasOpenQuest(config::QuestState::Complete));
}

std::string ActivityModuleChallenge::GetActivityWndUrl() const {
    return Challenge.Define() ? ui::Package::ItemUrl("ActivityView", Challenge.Define()->WndUI) : std::string();
}

std::vector<Ref<QuestData>> ActivityModuleChallenge::GetQuestDataList() const {
    // MaxDay takes in the locked days too. QuestsOf returns a new list, so the erasing below
    // leaves the challenge's own columns whole.
    ChallengeQuests::Quests quests = Challenge.QuestsOf(Challenge.MaxDay());
    std::erase_if(quests, [](const auto& quest) { return quest->State() != config::QuestState::Process; });
    return quests;
}

} // namespace client
