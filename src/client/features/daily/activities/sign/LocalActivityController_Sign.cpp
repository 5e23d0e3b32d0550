/*
 * Registers the local sign-ins and carries out what the player or the hall does with them: opening
 * the window and claiming.
 */
#include "client/features/daily/activities/sign/LocalActivityController_Sign.h"

#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/daily/activities/views/ActivityRefreshHelper.h"
#include "config/enums/ActivityType.h"

namespace client {

MODEL(LocalActivityModel_Sign)
CONTROLLER(LocalActivityController_Sign)
LOCAL_ACTIVITY_CONTROLLER(SignActivity, LocalActivityController_Sign)

void ActivityData_Sign::OnClickEntry() {
    ActivityMain::Show(*this);
}

bool ActivityData_Sign::TryClaim() {
    // False means that nothing was claimed.
    if (!IsActive() || !HasReward()) return false;
    ActivityRefreshHelper::ClaimQuests(Sign.Days());
    return true;
}

void ActivityData_Sign::ShowPopup(Action onClose) {
    // The time is noted before the window opens, so the day's popup is used up however the window
    // closes.
    LocalActivityController_Sign::Instance().UpdatePopupTime(ActivityID);
    ActivityMain::Show(*this, std::move(onClose));
}

} // namespace client
