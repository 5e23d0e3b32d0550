/*
 * Keeps the sign-in activities by id, opens their windows and picks those that pop up by
 * themselves. Data arrives through UpdateActivity, and GetPlayable filters and orders it for the
 * popup series. Each popup stamps its time in PopupTimeDic, which is archived for the player and
 * checked again by GetPlayable.
 */
#include "client/features/activities/sign/LocalActivityController_Sign.h"

#include "base/Text.h"
#include "client/archive/DailyMark.h"
#include "client/features/activities/views/ActivityMain.h"
#include "client/features/newfeatures/NewFeatureUnlockController.h"
#include "config/enums/ActivityType.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

MODEL(LocalActivityModel_Sign)
CONTROLLER(LocalActivityController_Sign)
LOCAL_ACTIVITY_CONTROLLER(SignActivity, LocalActivityController_Sign)

void ActivityData_Sign::OnClickEntry() {
    ActivityMain::Show(*this);
}

void ActivityData_Sign::ShowPopup(Action onClose) {
    // The stamp comes first, so an opened window counts for today however it is left. A click on
    // the entry goes through OnClickEntry and leaves the stamp alone.
    LocalActivityController_Sign::Instance().UpdatePopupTime(ActivityID);
    ActivityMain::Show(*this, std::move(onClose));
}

void LocalActivityModel_Sign::Reset() {
    SignDic.Clear();
    PopupTimeDic.Clear();
}

void LocalActivityModel_Sign::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(PopupTimeDic, "PopupTimeDic", "SignActivityModel", ArchiveType::Player);
}

Ref<Activity> LocalActivityController_Sign::GetActivityByActivityID(int32_t activityID) const {
    const Ref<ActivityData_Sign>* found = model_->SignDic.Find(activityID);
    return found ? Ref<Activity>(*found) : nullptr;
}

void LocalActivityController_Sign::UpdateActivity(const config::ActivityCollectionDefine& define,
                                                  const protocol::ActivityData& data) {
    // Replaces the object of a known id, so a Ref from before the update no longer shows the
    // current data.
    model_->SignDic[define.ActivityID] = Make<ActivityData_Sign>(define, data);
}

std::vector<int32_t> LocalActivityController_Sign::GetSyncActivityQuestID() const {
    std::vector<int32_t> ids;
    // Activities that are not opening add no quests, so the list may be empty.
    for (const auto& [id, activity] : model_->SignDic)
        if (activity->IsOpening()) std::ranges::copy(activity->Sign.QuestIDs(), std::back_inserter(ids));
    return ids;
}

void LocalActivityController_Sign::UpdatePopupTime(int32_t activityID) {
    model_->PopupTimeDic[activityID] = LogicDay::Now();
    // Saved at once under the group and key that ArchiveFields reads. Change them in both places
    // together.
    Archive::SaveObject(model_->PopupTimeDic, "SignActivityModel", "PopupTimeDic", ArchiveType::Player);
}

// Not before the activity's unlock show, which opens the window itself.
std::vector<int32_t> LocalActivityController_Sign::GetPlayable() const {
    // The raw pointers stay valid because SignDic holds the activities and is not changed in this
    // method.
    std::vector<const ActivityData_Sign*> playable;
    for (const auto& [id, activity] : model_->SignDic)
        if (activity->IsShow() && activity->HasReward() && IsDueToday(model_->PopupTimeDic, id) &&
            !NewFeatureUnlockController::Instance().IsShow(Format("SignActivity_{0}", activity->ID)))
            playable.push_back(activity);
    // Sorts by falling priority. The sort is stable, so activities of equal priority keep the
    // map's order and the series does not change between calls.
    std::ranges::stable_sort(playable, std::greater(), [](const auto* activity) { return activity->Define.Priority; });
    std::vector<int32_t> ids;
    for (const auto* activity : playable) ids.push_back(activity->ActivityID);
    return ids;
}

void LocalActivityController_Sign::ShowPopup(int32_t id, ShowEnd end) {
    // Expects an id that is still in SignDic, and passes end on as the window's close action.
    GetActivityByActivityID(id)->ShowPopup([end] { end(); });
}

} // namespace client
