#include "client/features/daily/activities/challenge/LocalActivityController_Challenge.h"

#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "config/enums/ActivityType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ChallengeActivityDefine.h"
#include "framework/event/EventDispatcher.h"
#include "platform/ui/Package.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(LocalActivityModel_Challenge)
CONTROLLER(LocalActivityController_Challenge)
LOCAL_ACTIVITY_CONTROLLER(ChallengeActivity, LocalActivityController_Challenge)

// --- one challenge

ActivityData_Challenge::ActivityData_Challenge(const config::ActivityCollectionDefine& define,
                                               const protocol::ActivityData& data)
    : LocalPopup(define, data), Challenge(define.ActivityID, data.BeginTimestamp) {
    questsCompleted_ = EventDispatcher::Listen(EventDef::QuestComplete, [this](const std::vector<int32_t>& completed) {
        if (IsActive() && Challenge.HasAnyOpen(completed)) LocalActivityController::Instance().OnUpdatedActivity();
    });
}

void ActivityData_Challenge::OnClickEntry() {
    ChallengeActivityMain::Show(*this);
}

std::string ActivityData_Challenge::GetActivityWndUrl() const {
    return Challenge.Define() ? ui::Package::ItemUrl("ActivityView", Challenge.Define()->WndUI) : std::string();
}

void ActivityData_Challenge::ShowPopup(Action onClose) {
    LocalActivityController_Challenge::Instance().UpdatePopupTime(ActivityID);
    ChallengeActivityMain::Show(*this, std::move(onClose));
}

// --- the controller

ChallengeQuests::Quests LocalActivityController_Challenge::GetActiveQuestDatas() const {
    ChallengeQuests::Quests quests;
    for (const auto& [id, activity] : model_->Activities)
        if (activity->IsOpening()) {
            const auto& challenge = dynamic_cast<const ActivityData_Challenge&>(*activity).Challenge;
            std::ranges::copy(challenge.QuestsOf(challenge.Day() + 1), std::back_inserter(quests));
        }
    return quests;
}

} // namespace client
