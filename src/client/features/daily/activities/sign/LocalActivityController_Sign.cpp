#include "client/features/daily/activities/sign/LocalActivityController_Sign.h"

#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "config/enums/ActivityType.h"
#include "config/enums/QuestState.h"

#include <algorithm>

namespace client {

MODEL(LocalActivityModel_Sign)
CONTROLLER(LocalActivityController_Sign)
LOCAL_ACTIVITY_CONTROLLER(SignActivity, LocalActivityController_Sign)

void ActivityData_Sign::OnClickEntry() {
    ActivityMain::Show(*this);
}

bool ActivityData_Sign::TryClaim() {
    const auto waiting = std::ranges::find(Sign.Days(), config::QuestState::Complete, &QuestData::State);
    if (!IsActive() || waiting == Sign.Days().end()) return false;
    ActivityRefreshHelper::ClaimQuest(**waiting);
    return true;
}

void ActivityData_Sign::ShowPopup(Action onClose) {
    LocalActivityController_Sign::Instance().UpdatePopupTime(ActivityID);
    ActivityMain::Show(*this, std::move(onClose));
}

} // namespace client
