/*
 * Keeps the challenge activities by id, opens their windows and decides which of them pop up by
 * themselves. UpdateActivity fills the model from protocol data, and the quest getters and
 * GetPlayable read it. A popup runs from ShowPopup of the controller to ShowPopup of the activity,
 * which stamps the time through UpdatePopupTime. That stamp is archived for the player and keeps
 * the window from opening by itself again on the same day.
 */
#include "client/features/activities/challenge/LocalActivityController_Challenge.h"

#include "base/Text.h"
#include "client/archive/DailyMark.h"
#include "client/features/activities/local/LocalActivityController.h"
#include "client/features/activities/views/ActivityMain.h"
#include "client/features/newfeatures/NewFeatureUnlockController.h"
#include "config/enums/ActivityType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "config/records/ChallengeActivityDefine.h"
#include "framework/event/EventDef.h"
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
    : Activity(define, data), Challenge(define.ActivityID, data.BeginTimestamp) {
    // The listener captures this, so its subscription is kept in a member of the same object.
    questsCompleted_ = EventDispatcher::Listen(EventDef::QuestComplete, [this](const std::vector<int32_t>& completed) {
        // Completed quests matter only while the activity is active and one of them is among its
        // open ones. Other completions cause no update.
        if (IsActive() && Challenge.HasAnyOpen(completed)) LocalActivityController::Instance().OnUpdatedActivity();
    });
}

void ActivityData_Challenge::OnClickEntry() {
    ChallengeActivityMain::Show(*this);
}

std::string ActivityData_Challenge::GetActivityWndUrl() const {
    // Without a define there is no window to name, so the url is empty.
    return Challenge.Define() ? ui::Package::ItemUrl("ActivityView", Challenge.Define()->WndUI) : std::string();
}

void ActivityData_Challenge::ShowPopup(Action onClose) {
    // Stamped before the window opens, so the day counts as used even if the window is never
    // closed in the normal way.
    LocalActivityController_Challenge::Instance().UpdatePopupTime(ActivityID);
    ChallengeActivityMain::Show(*this, std::move(onClose));
}

// --- the model

void LocalActivityModel_Challenge::Reset() {
    ChallengeDic.Clear();
    PopupTimeDic.Clear();
}

void LocalActivityModel_Challenge::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(PopupTimeDic, "PopupTimeDic", "ChallengeActivity", ArchiveType::Player);
}

// --- the controller

Ref<Activity> LocalActivityController_Challenge::GetActivityByActivityID(int32_t activityID) const {
    const Ref<ActivityData_Challenge>* found = model_->ChallengeDic.Find(activityID);
    // An unknown id gives null.
    return found ? Ref<Activity>(*found) : nullptr;
}

void LocalActivityController_Challenge::UpdateActivity(const config::ActivityCollectionDefine& define,
                                                       const protocol::ActivityData& data) {
    // New data for a known id replaces the whole object. A Ref taken earlier still points to the
    // old one, so look the activity up again by its id.
    model_->ChallengeDic[define.ActivityID] = Make<ActivityData_Challenge>(define, data);
}

std::vector<int32_t> LocalActivityController_Challenge::GetSyncActivityQuestID() const {
    std::vector<int32_t> ids;
    for (const auto& [id, activity] : model_->ChallengeDic)
        if (activity->IsOpening()) std::ranges::copy(activity->Challenge.QuestIDs(), std::back_inserter(ids));
    return ids;
}

ChallengeQuests::Quests LocalActivityController_Challenge::GetActiveQuestDatas() const {
    ChallengeQuests::Quests quests;
    // On Day() 3 this asks for QuestsOf(4), so progress made today can already count for
    // tomorrow's quests.
    for (const auto& [id, activity] : model_->ChallengeDic)
        if (activity->IsOpening())
            std::ranges::copy(activity->Challenge.QuestsOf(activity->Challenge.Day() + 1), std::back_inserter(quests));
    return quests;
}

void LocalActivityController_Challenge::UpdatePopupTime(int32_t activityID) {
    model_->PopupTimeDic[activityID] = LogicDay::Now();
    // The group and key must match those in ArchiveFields, or the saved times are not found on
    // loading. The two calls take them in opposite order: the group comes first here, the key
    // comes first there.
    Archive::SaveObject(model_->PopupTimeDic, "ChallengeActivity", "PopupTimeDic", ArchiveType::Player);
}

// Not before the activity's unlock show, which opens the window itself.
std::vector<int32_t> LocalActivityController_Challenge::GetPlayable() const {
    std::vector<const ActivityData_Challenge*> playable;
    for (const auto& [id, activity] : model_->ChallengeDic) {
        // A reward to claim or a quest in progress is enough. With neither, the window would open
        // with nothing to do.
        const bool hasAnything = activity->HasReward() || activity->Challenge.HasProcessQuest();
        if (activity->IsShow() && hasAnything && IsDueToday(model_->PopupTimeDic, id) &&
            !NewFeatureUnlockController::Instance().IsShow(Format("ChallengeActivity_{0}", activity->ID)))
            playable.push_back(activity);
    }
    // Highest priority first, and equal priorities keep the map's order. Ids 10, 11 and 12 with
    // priorities 1, 5 and 5 come out as 11, 12, 10.
    std::ranges::stable_sort(playable, std::greater(), [](const auto* activity) { return activity->Define.Priority; });
    std::vector<int32_t> ids;
    for (const auto* activity : playable) ids.push_back(activity->ActivityID);
    return ids;
}

void LocalActivityController_Challenge::ShowPopup(int32_t id, ShowEnd end) {
    // The id must still be in ChallengeDic, as is the case for ids from GetPlayable.
    GetActivityByActivityID(id)->ShowPopup([end] { end(); });
}

} // namespace client
