// What unlock conditions ask about activities.
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/records/UnlockCondition.h"
#include "framework/time/TimeUtility.h"

namespace client {

// The result is compared with TrueORNo, so a row can also ask for an activity that isn't active:
// with TrueORNo false, it holds while CheckActivityIsActive returns false.
UNLOCK_CONDITION(ActivityModelOpen) {
    return ActivityScheduleController::Instance().CheckActivityIsActive(c.ActivityModeType, c.ActivityModeID) ==
           c.TrueORNo;
}
// Fails while GetActivity finds no activity. The bound is inclusive: with ActivityCollectionDays
// at 3, a count of 3 passes.
UNLOCK_CONDITION(ReachActivityDays) {
    const Ref<Activity> activity = LocalActivityController::Instance().GetActivity(c.ActivityCollectionID);
    return activity && TimeUtility::GetPassDayFromLogicTimestamp(TimeUtility::ToLogicTime(activity->BeginTimestamp)) >=
                           c.ActivityCollectionDays;
}

} // namespace client
