/*
 * Stores the activities that can pop up and chooses which of them are due today. Updates put an
 * activity into the model under its ActivityID, GetPlayable filters and orders those ids, and
 * ShowPopup opens one by the same id. The day of the last pop-up is kept per activity in a saved
 * map, which UpdatePopupTime writes.
 */
#include "client/features/daily/activities/local/LocalPopups.h"

#include "base/Text.h"
#include "client/archive/DailyMark.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "config/enums/ActivityType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

namespace {

constexpr std::string_view PopupTimeLabel = "PopupTimeDic";

} // namespace

void LocalPopupModel::Reset() {
    Activities.Clear();
    PopupTimeDic.Clear();
}

void LocalPopupModel::ArchiveFields(ArchiveWalk& walk) {
    // Table, label and archive type must match those in SavePopupTimes, or the saved days won't be
    // found again.
    walk.Object(PopupTimeDic, PopupTimeLabel, archiveTable_, ArchiveType::Player);
}

void LocalPopupModel::SavePopupTimes() const {
    Archive::SaveObject(PopupTimeDic, archiveTable_, PopupTimeLabel, ArchiveType::Player);
}

Ref<Activity> LocalPopupController::GetActivityByActivityID(int32_t activityID) const {
    const Ref<LocalPopup>* found = Model().Activities.Find(activityID);
    return found ? Ref<Activity>(*found) : nullptr;
}

void LocalPopupController::UpdateActivity(const config::ActivityCollectionDefine& define,
                                          const protocol::ActivityData& data) {
    // Keyed by the id within the type, as are the pop-up days, and not by the id of the collection
    // row.
    Model().Activities[define.ActivityID] = MakeActivity(define, data);
}

std::vector<int32_t> LocalPopupController::GetSyncActivityQuestID() const {
    std::vector<int32_t> ids;
    for (const auto& [id, activity] : Model().Activities) // what was left in one that has ended came by mail
        std::ranges::copy(activity->QuestIDs(), std::back_inserter(ids));
    return ids;
}

void LocalPopupController::UpdatePopupTime(int32_t activityID) {
    Model().PopupTimeDic[activityID] = LogicDay::Now();
    Model().SavePopupTimes();
}

// Not before the activity's unlock show, which opens the window itself.
std::vector<int32_t> LocalPopupController::GetPlayable() const {
    std::vector<const LocalPopup*> playable;
    // An activity must pass all the conditions: shown, with something to offer today, and not yet
    // marked for today.
    for (const auto& [id, activity] : Model().Activities)
        if (activity->IsShow() && activity->HasAnythingToday() && IsDueToday(Model().PopupTimeDic, id) &&
            !NewFeatureUnlockController::Instance().IsShow(Format("{0}_{1}", activity->Type(), activity->ID)))
            playable.push_back(activity);
    // Highest priority first; equal ones keep the order of the map.
    std::ranges::stable_sort(playable, std::greater(), [](const auto* activity) { return activity->Define.Priority; });
    std::vector<int32_t> ids;
    for (const auto* activity : playable) ids.push_back(activity->ActivityID);
    return ids;
}

void LocalPopupController::ShowPopup(int32_t id, ShowEnd end) {
    // The id must belong to a stored activity, as those from GetPlayable do, because the result is
    // used without a null check.
    GetActivityByActivityID(id)->ShowPopup([end] { end(); });
}

} // namespace client
