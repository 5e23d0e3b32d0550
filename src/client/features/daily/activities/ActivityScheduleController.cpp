/*
 * Holds the scheduled activities that the server announces and keeps their modules, timer and
 * views in step. A login first builds the activities, then fills their modules with the player's
 * progress, looked up by activity id. Pushes add, rebuild or end activities; DispatchActivity
 * builds one, stores it in the model and hands it to the handlers that other controllers
 * registered. One timer waits for the nearest begin or end. Changes are passed on through
 * AnnounceActivityUpdate or LocalActivityController, and the day change syncs quests and refreshes
 * the modules.
 */
#include "client/features/daily/activities/ActivityScheduleController.h"

#include "base/Logger.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "client/features/daily/activities/ActivityScheduleModel.h"
#include "client/features/daily/activities/challenge/ChallengeQuests.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "network/NetManager.h"
#include "network/PushMessageHandlers.h"
#include "platform/loop/Loop.h"
#include "protocol/Push.h"

#include <algorithm>

namespace client {

MODEL(ActivityScheduleModel)
CONTROLLER(ActivityScheduleController)

NAMED_STEP_WITH(ActivityScheduleController, InitByGlobalActivities, protocol::InitGameActivityDataS2C) {
    // Has to run before InitByActivityData, which fills only modules that already exist and skips
    // the records of others.
    ActivityScheduleController::Instance().InitByGlobalActivities(data.GlobalActivityData);
}
NAMED_STEP_WITH(ActivityScheduleController, InitByActivityData, protocol::InitGameActivityDataS2C) {
    ActivityScheduleController::Instance().InitByActivityData(data);
}
NAMED_STEP_WITH(ActivityScheduleController, RefreshByQuestActivityData, protocol::RefreshGameDataS2C) {
    if (data.QuestActivity) ActivityScheduleController::Instance().RefreshByQuestActivityData(*data.QuestActivity);
}
NAMED_STEP_WITH(ActivityScheduleController, PassDayRefreshActivityModule, protocol::RefreshGameDataS2C) {
    ActivityScheduleController::Instance().PassDayRefreshActivityModule();
}
// The quests whose rewards came by mail count for the tracks.
NAMED_STEP(ActivityScheduleController, BeginDay) {
    ActivityScheduleController::Instance().RequestInitActivityData();
}
PUSH_STEP(ActivityScheduleController, OnReceiveNewGlobalActivity, NewGlobalActivity)
PUSH_STEP(ActivityScheduleController, OnReceiveAllGlobalActivity, AllGlobalActivity)
PUSH_STEP(ActivityScheduleController, OnReceiveModifyGlobalActivity, ModifyGlobalActivity)
PUSH_STEP(ActivityScheduleController, OnReceiveGlobalActivityOver, GlobalActivityOver)

namespace {

constexpr std::string_view ScheduleTag = "活动计划表";

// Keeps the server's times where the calendar and differences of times can't overflow.
int64_t ClampActivityTime(int64_t timestamp) {
    constexpr int64_t StartOfYear9000 = 221'845'392'000;
    return std::clamp(timestamp, ScheduleActivityData::Closed, StartOfYear9000);
}

void RefreshActivityViews() {
    SendViewCmd(UICMD::RefreshActivity);
}

void AnnounceActivityUpdate() {
    RefreshActivityViews();
    EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
}

void ResetChallengePoints(const config::ActivityScheduleDefine& schedule) {
    // ActivityModules and ActivityID are parallel lists: if Challenge stands at index 1, its id is
    // the one at index 1. A negative index means that the activity has no challenge.
    const int32_t index = schedule.ActivityModules.IndexOf(config::ActivityModule::Challenge);
    if (index >= 0) ChallengeQuests::ResetPoints(schedule.ActivityID.Get(index));
}

} // namespace

// OnModuleInitialize calls OnModuleUninitialize before it fetches the registered model, and that
// clears model_, so there has to be one from the start.
ActivityScheduleController::ActivityScheduleController() : model_(Make<ActivityScheduleModel>()) {}
ActivityScheduleController::~ActivityScheduleController() = default;

void ActivityScheduleController::OnModuleInitialize() {
    // Ends the earlier round first. Its handlers have to go, because emplace would keep them in
    // place of the ones registered next.
    OnModuleUninitialize();
    model_ = GetModel<ActivityScheduleModel>();
    // Gives the other controllers their turn to register handlers. This has to come before the
    // first activity, since DispatchActivity calls only the handlers present at that moment.
    RunSteps({"ThemeActivityController.RegisterActivityHandle",
              "FodderCollectionActivityController.RegisterActivityHandle",
              "BeatActivityController.RegisterActivityHandle", "CatchMonsterActivityController.RegisterActivityHandle",
              "FestivalShopController.RegisterActivityHandle", "GashaponController.RegisterActivityHandle",
              "PackageShopController.RegisterActivityHandle", "BattlePassController.RegisterActivityHandle",
              "PiggyBankController.RegisterActivityHandle", "ElementRegionController.RegisterActivityHandle"});
}

void ActivityScheduleController::OnModuleUninitialize() {
    session_.End();
    nextChange_.Cancel();
    composeHandlers_.clear();
    focusHandlers_.clear();
    model_->AllScheduleActivityData.Clear(); // ends the timers of their components
}

void ActivityScheduleController::RegisterComposeModuleScheduleActivityController(config::ActivityUIType type,
                                                                                 ComposeHandler handler) {
    // One handler for each UI type: emplace keeps the first, and a later one for the same type is
    // dropped silently.
    composeHandlers_.emplace(type, std::move(handler));
}

void ActivityScheduleController::RegisterFocusModuleScheduleActivityController(config::ActivityModule type,
                                                                               FocusHandler handler) {
    focusHandlers_.emplace(type, std::move(handler));
}

// --- from the server

void ActivityScheduleController::InitByGlobalActivities(const std::vector<protocol::ActivityGlobalData>& activities) {
    GAME_LOG_T(ScheduleTag, "登录初始化活动");
    for (const protocol::ActivityGlobalData& record : activities) DispatchActivity(record, false);
}

// An activity without a row is dropped; the lookup logs it.
void ActivityScheduleController::DispatchActivity(const protocol::ActivityGlobalData& record, bool isNew) {
    const auto define = battle::ConfigData().GetActivityScheduleByID(record.Id);
    if (!define) return;
    const auto activity = Make<ScheduleActivityData>(*define, ClampActivityTime(record.BeginTimestamp),
                                                     ClampActivityTime(record.EndTimestamp));
    // Stored before the handlers run, so that they can look the activity up by id. An activity
    // with the same id is replaced, together with its modules and the progress they held.
    model_->AllScheduleActivityData[record.Id] = activity;

    // The compose handler gets the whole activity, by UI type; a focus handler gets one module, by
    // module type. Each call has a fence of its own, so that a failing feature doesn't keep the
    // activity from the others.
    if (const auto compose = composeHandlers_.find(define->UIType); compose != composeHandlers_.end())
        Loop::Fence("OnAddScheduleActivity", [&] { compose->second(*activity); });
    for (const Ref<ActivityModuleBase>& module : activity->GetModules())
        if (const auto focus = focusHandlers_.find(module->ModuleType); focus != focusHandlers_.end())
            Loop::Fence("OnAddScheduleModule", [&] { focus->second(*activity, *module); });
    // The calendar begins on the day on which the player first sees the activity.
    UnlockManager::Instance().IsUnlocked(define->ActivityShowCondition, define->ActivityShowConditionOperation,
                                         {Format("ActivityScheduleController.SyncQuests{0}", record.Id),
                                          Bind<&ActivityScheduleController::SyncQuests>(this)},
                                         false);
    WaitForNextChange();
    if (isNew) ResetChallengePoints(*define);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::ActivityModelOpen);
    AnnounceActivityUpdate();
}

// Whatever shows activities follows their begins and ends, also without a word from the server.
void ActivityScheduleController::WaitForNextChange() {
    int64_t next = INT64_MAX;
    const auto consider = [&](int64_t time) {
        // Only times strictly ahead count. At 100, with begins at 50 and 200 and an end at 300,
        // the next is 200; when the timer fires at 200, that moment no longer qualifies and the
        // wait moves on to 300.
        if (time > TimeUtility::GetGameTime()) next = std::min(next, time);
    };
    for (const auto& [id, activity] : model_->AllScheduleActivityData) {
        consider(activity->BeginTimestamp);
        consider(activity->EndTimestamp);
        for (const Ref<ActivityModuleBase>& module : activity->GetModules()) {
            consider(module->BeginTimestamp);
            consider(module->EndTimestamp());
        }
    }
    nextChange_.Cancel();
    if (next == INT64_MAX) return;
    nextChange_ = TimeEventController::At(next, Bind(this, [this] {
                                              // Sets the next wait first, so that the chain goes
                                              // on whatever OnUpdatedActivity does.
                                              WaitForNextChange();
                                              LocalActivityController::Instance().OnUpdatedActivity();
                                          }));
}

template <class Module>
Maybe<Module> ActivityScheduleController::FindModule(int32_t scheduleID) const {
    // Null if the activity isn't held or has no such module; InitByActivityData then skips the
    // record.
    const Maybe<ScheduleActivityData> activity = GetScheduleActivityDataByScheduleID(scheduleID);
    return activity ? activity->GetActivityModule<Module>() : nullptr;
}

void ActivityScheduleController::InitByActivityData(const protocol::InitGameActivityDataS2C& data) {
    for (const protocol::DrawData& record : data.ActivityDraw.OrEmpty().Data)
        if (const auto draw = FindModule<ActivityModuleDraw>(record.ActivityId)) draw->RefreshDrawData(record);
    for (const protocol::ExchangeData& record : data.ActivityExchange.OrEmpty().Data)
        if (const auto exchange = FindModule<ActivityModuleExchange>(record.ActivityId))
            exchange->RefreshExchangeCount(record);
    for (const protocol::ActivityQuestData& record : data.Quest.OrEmpty().Data)
        if (const auto quests = FindModule<ActivityModuleQuest>(record.ActivityId)) quests->RefreshQuestData(record);
    if (data.BattlePassData) RunSteps({"BattlePassController.RefreshByBattlePassActivityData"}, *data.BattlePassData);
}

void ActivityScheduleController::RequestInitActivityData() {
    const auto onReply = [this](const auto& reply) {
        if (!reply) return GAME_ERROR("请求同步服务器活动数据失败");
        InitByActivityData(*reply);
        // The other controllers take their share of the same reply before the announcement, so
        // that listeners to OnActivityUpdate find it in place.
        RunSteps({"PackageShopController.InitByPurchaseData", "WeekendSignController.InitByWeekendSignData"}, *reply);
        AnnounceActivityUpdate();
    };
    network::NetManager::Call<protocol::MessageID::InitGameActivityData>({}, session_.Guard(onReply));
}

void ActivityScheduleController::OnReceiveNewGlobalActivity(const protocol::NewGlobalActivityS2C& push) {
    GAME_LOG_T(ScheduleTag, "收到服务器NewGlobalActivity推送消息");
    if (!push.Data) return GAME_WARNING("====活动计划管理：分发活动====活动信息为空！");
    DispatchActivity(*push.Data, true);
}

// Rebuilt modules have lost the player's progress. An activity whose times are unchanged therefore keeps its modules,
// and the progress of the others is fetched again.
void ActivityScheduleController::OnReceiveAllGlobalActivity(const protocol::AllGlobalActivityS2C& push) {
    GAME_LOG_T(ScheduleTag, "收到服务器AllGlobalActivity推送消息");
    bool hasReplaced = false;
    for (const protocol::ActivityGlobalData& record : push.Data) {
        const Maybe<ScheduleActivityData> held = GetScheduleActivityDataByScheduleID(record.Id);
        if (held && held->BeginTimestamp == record.BeginTimestamp && held->EndTimestamp == record.EndTimestamp)
            continue;
        // Has to be noted before DispatchActivity puts a new object in the place of the held one.
        // An activity that wasn't held before doesn't cause a fetch.
        hasReplaced |= held != nullptr;
        DispatchActivity(record, false);
    }
    if (hasReplaced) RequestInitActivityData();
}

void ActivityScheduleController::OnReceiveModifyGlobalActivity(const protocol::ModifyGlobalActivityS2C& push) {
    SetEnd(push.ScheduleId, ClampActivityTime(push.EndTime));
}

void ActivityScheduleController::OnReceiveGlobalActivityOver(const protocol::GlobalActivityOverS2C& push) {
    GAME_LOG("收到关闭活动的消息");
    SetEnd(push.Id, ScheduleActivityData::Closed);
}

// Changes the end in place, so the modules and their progress stay. Modules that end with the
// activity read the new end from it. The timer is set again because the nearest change may have
// moved. An unknown id is ignored.
void ActivityScheduleController::SetEnd(int32_t scheduleID, int64_t endTimestamp) {
    const Maybe<ScheduleActivityData> activity = GetScheduleActivityDataByScheduleID(scheduleID);
    if (!activity) return;
    activity->EndTimestamp = endTimestamp;
    WaitForNextChange();
    LocalActivityController::Instance().OnUpdatedActivity();
}

void ActivityScheduleController::RefreshByQuestActivityData(const protocol::QuestActivityRefreshInfo& info) {
    std::vector<int32_t> questIDs;
    // One request covers the quests of all listed activities. Its callback only refreshes views,
    // whereas SyncQuests also triggers OnActivityUpdate.
    for (const auto& activity : info.Activities) std::ranges::copy(activity.QuestIds, std::back_inserter(questIDs));
    QuestController::Instance().RequestSyncQuest(questIDs, &RefreshActivityViews);
}

void ActivityScheduleController::SyncQuests() {
    // Runs at the day change and as the callback that DispatchActivity hands to UnlockManager. It
    // covers the quests of all held activities, not just of the one that unlocked.
    std::vector<int32_t> questIDs;
    for (const Ref<ScheduleActivityData>& activity : GetAllScheduleActivityData())
        for (const Ref<ActivityModuleBase>& module : activity->GetModules())
            std::ranges::copy(module->GetSyncActivityQuestID(), std::back_inserter(questIDs));
    QuestController::Instance().RequestSyncQuest(questIDs, &AnnounceActivityUpdate);
}

void ActivityScheduleController::PassDayRefreshActivityModule() {
    SyncQuests();
    // The list is a copy of references, so it stays valid if a module's refresh changes the model.
    // The fence lets the other modules refresh when one fails.
    for (const Ref<ScheduleActivityData>& activity : GetAllScheduleActivityData())
        for (const Ref<ActivityModuleBase>& module : activity->GetModules())
            Loop::Fence("OnPassDayRefresh", [&] { module->OnPassDayRefresh(); });
}

// --- questions

Maybe<ScheduleActivityData> ActivityScheduleController::GetScheduleActivityDataByScheduleID(int32_t scheduleID) const {
    const Ref<ScheduleActivityData>* activity = model_->AllScheduleActivityData.Find(scheduleID);
    return activity ? activity->Get() : nullptr;
}

std::vector<Ref<ScheduleActivityData>> ActivityScheduleController::GetAllScheduleActivityData() const {
    std::vector<Ref<ScheduleActivityData>> activities;
    for (const auto& [id, activity] : model_->AllScheduleActivityData) activities.push_back(activity);
    return activities;
}

// For callers that kept a module while its activity was rebuilt: finds the module of the same type
// and id under the same schedule, or gives back the one passed in if there is none.
Ref<ActivityModuleBase> ActivityScheduleController::GetCurrent(ActivityModuleBase& module) const {
    if (const Maybe<ScheduleActivityData> activity = GetScheduleActivityDataByScheduleID(module.ScheduleID()))
        for (const Ref<ActivityModuleBase>& known : activity->GetModules())
            if (known->ModuleType == module.ModuleType && known->ModuleID == module.ModuleID) return known;
    return &module;
}

bool ActivityScheduleController::CheckActivityIsActive(config::ActivityModule moduleType,
                                                       int32_t activityModeID) const {
    // The first module with this type and id decides, by its own IsActive, which may ask for more
    // than the time window.
    for (const auto& [id, activity] : model_->AllScheduleActivityData)
        for (const Ref<ActivityModuleBase>& module : activity->GetModules())
            if (module->ModuleType == moduleType && module->ModuleID == activityModeID) return module->IsActive();
    return false;
}

void ActivityScheduleController::SetSkipAnim(int32_t scheduleID, bool skipAnim) {
    const Maybe<ScheduleActivityData> activity = GetScheduleActivityDataByScheduleID(scheduleID);
    // The activity's end is stored as the expiry, so that the choice lapses with it. An activity
    // that isn't held has no end to store, so its entry is removed instead.
    if (skipAnim && activity)
        model_->IsSkipAnim[scheduleID] = activity->EndTimestamp;
    else
        model_->IsSkipAnim.Remove(scheduleID);
    Archive::Save(*model_);
}

bool ActivityScheduleController::IsSkipAnim(int32_t scheduleID) {
    const int64_t* until = model_->IsSkipAnim.Find(scheduleID);
    // Holds up to and including the stored time: with 500, a call at 500 gives true, and one at
    // 501 removes the entry and gives false. That removal isn't saved here; the next SetSkipAnim
    // saves the model.
    if (until && *until >= TimeUtility::GetGameTime()) return true;
    model_->IsSkipAnim.Remove(scheduleID);
    return false;
}

} // namespace client
