/*
 * Keeps track of which local activities exist, by type, while the activity objects themselves live
 * in the controllers of their types. The server's full list or a single pushed record passes
 * through AddActivity to the type's controller, and only the id is noted here. Questions go the
 * other way: from the id through the table row to the controller, then through the filter for
 * shown ones and the sort by priority. After each change from the server a timer is set for the
 * nearest end, so that the views refresh when an activity runs out.
 */
#include "client/features/daily/activities/local/LocalActivityController.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/challenge/ChallengeQuests.h"
#include "client/features/hall/home/HallEntryEvents.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/services/NamedSteps.h"
#include "config/enums/ActivityType.h"
#include "config/records/ActivityCollectionDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "network/PushMessageHandlers.h"
#include "platform/loop/Loop.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

CONTROLLER(LocalActivityController)

NAMED_STEP_WITH(LocalActivityController, InitByActivities, protocol::InitGameActivityDataS2C) {
    LocalActivityController::Instance().InitByActivities(data.Activitys);
}
NAMED_STEP_WITH(LocalActivityController, SyncAllActivity, protocol::RefreshGameDataS2C) {
    LocalActivityController::Instance().SyncAllActivity();
}
PUSH_STEP(LocalActivityController, OnUpdateActivityData, UpdateActivityData)

ACTIVITY_ENTRIES(LocalActivities, 6) {
    const LocalActivityController::Activities shown = LocalActivityController::Instance().GetAllActivity();
    return {shown.begin(), shown.end()};
}

namespace {

// Filled during static initialisation; never freed.
std::map<config::ActivityType, FindActivityController>& TypeControllers() {
    // Created on first use, so registrations work in whatever order the static initialisers of the
    // source files run.
    static auto* const controllers = new std::map<config::ActivityType, FindActivityController>();
    return *controllers;
}

Maybe<IActivityController> ControllerOf(config::ActivityType type) {
    const auto found = TypeControllers().find(type);
    // The controller's instance is asked for only here; registering stores just the function that
    // finds it.
    if (found != TypeControllers().end()) return &found->second();
    EngineLog::Error(Format("未处理类型: {0}", type));
    return nullptr;
}

} // namespace

bool RegisterLocalActivityController(config::ActivityType type, FindActivityController find) {
    // The first registration of a type stays; a second one changes nothing and returns false.
    return TypeControllers().emplace(type, find).second;
}

void LocalActivityController::OnModuleUninitialize() {
    activities_.clear();
    nextEnd_.Cancel();
}

// --- from the server

void LocalActivityController::InitByActivities(const OrderedMap<int32_t, protocol::ActivityData>& activities) {
    // Only the ids are forgotten here, not the objects in the type controllers. An activity
    // missing from the new list is therefore no longer listed, though GetActivity may still find
    // it.
    activities_.clear();
    for (const auto& [id, data] : activities)
        if (const auto define = battle::ConfigData().GetActivityCollectionByID(id))
            Loop::Fence("AddActivity", [&] { AddActivity(*define, data); });
    SendCmd(UICMD::RefreshHallViewEntryList);
    EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
    WaitForNextEnd();
}

void LocalActivityController::AddActivity(const config::ActivityCollectionDefine& define,
                                          const protocol::ActivityData& data) {
    if (const auto controller = ControllerOf(define.ActivityType)) {
        // The id is noted after the controller has taken the record, so a listed id has been
        // through UpdateActivity. A type without a controller is logged and not listed.
        controller->UpdateActivity(define, data);
        activities_[define.ActivityType].insert(define.ID);
    }
}

void LocalActivityController::OnUpdateActivityData(const protocol::UpdateActivityDataS2C& push) {
    if (push.Data)
        if (const auto define = battle::ConfigData().GetActivityCollectionByID(push.Data->Id)) {
            // Has to be read before AddActivity, which hands over the new round. With round 2
            // held, a push of round 3 resets the challenge points; another push of round 3 leaves
            // them alone.
            const Ref<Activity> held = GetActivity(define->ID);
            const bool isNew = !held || held->Round != push.Data->Round;
            if (isNew && define->ActivityType == config::ActivityType::ChallengeActivity)
                ChallengeQuests::ResetPoints(define->ActivityID);
            AddActivity(*define, *push.Data);
        }
    WaitForNextEnd();
    OnUpdatedActivity();
}

void LocalActivityController::SyncAllActivity() {
    std::vector<int32_t> questIDs;
    // Goes over the registered types, not the listed ids; each controller decides which quests it
    // names. The views are told in the callback of the quest request.
    for (const auto& [type, find] : TypeControllers())
        std::ranges::copy(find().GetSyncActivityQuestID(), std::back_inserter(questIDs));
    QuestController::Instance().RequestSyncQuest(questIDs, [] {
        SendViewCmd(UICMD::RefreshActivity);
        EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
    });
}

// --- questions

Ref<Activity> LocalActivityController::GetActivity(int32_t id) const {
    const auto define = battle::ConfigData().GetActivityCollectionByID(id);
    // The id of the collection row leads to a type and to the id within that type, which is what
    // the controller knows. A missing row or a type without a controller gives null.
    const Maybe<IActivityController> controller = define ? ControllerOf(define->ActivityType) : nullptr;
    return controller ? controller->GetActivityByActivityID(define->ActivityID) : nullptr;
}

LocalActivityController::Activities LocalActivityController::GetActivitiesByType(config::ActivityType type) const {
    Activities shown;
    const auto ids = activities_.find(type);
    if (ids == activities_.end()) return shown;
    for (const int32_t id : ids->second)
        if (const Ref<Activity> activity = GetActivity(id); activity && activity->IsShow()) shown.push_back(activity);
    // The ids come from a set in ascending order, and the stable sort keeps that order among equal
    // priorities.
    std::ranges::stable_sort(shown, {}, [](const Ref<Activity>& activity) { return activity->Define.Priority; });
    return shown;
}

LocalActivityController::Activities LocalActivityController::GetAllActivity() const {
    Activities shown;
    for (const auto& [type, ids] : activities_) std::ranges::copy(GetActivitiesByType(type), std::back_inserter(shown));
    // Sorts the joined lists again, the other way round. If one type has priorities 1 and 3 and a
    // later type has 3, the result is the first type's 3, the later type's 3, then 1.
    std::ranges::stable_sort(shown, std::greater(),
                             [](const Ref<Activity>& activity) { return activity->Define.Priority; });
    return shown;
}

bool LocalActivityController::RedPointState() const {
    return std::ranges::any_of(GetAllActivity(), [](const auto& activity) { return activity->RedPointState(); });
}

// --- changes

void LocalActivityController::OnUpdatedActivity() {
    SendCmd(UICMD::RefreshActivity);
    SendCmd(UICMD::RefreshHallViewEntryList);
    SendCmd(UICMD::RefreshActivityMainViewRedPointState);
    EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
}

void LocalActivityController::WaitForNextEnd() {
    int64_t next = INT64_MAX;
    for (const auto& [type, ids] : activities_)
        for (const int32_t id : ids)
            if (const Ref<Activity> activity = GetActivity(id);
                activity && activity->EndTimestamp > TimeUtility::GetGameTime())
                next = std::min(next, activity->EndTimestamp);
    // Cancelled before the early return, so no old timer survives when there is no end left to
    // wait for.
    nextEnd_.Cancel();
    if (next == INT64_MAX) return;
    // When it fires, the end just reached is no longer in the future, so the next call picks the
    // one after it, 200 in the example.
    nextEnd_ = TimeEventController::At(next, Bind(this, [this] {
                                           WaitForNextEnd();
                                           OnUpdatedActivity();
                                       }));
}

} // namespace client
