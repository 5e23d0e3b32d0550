/*
 * Holds one data object for each scheduled concert that has regions, works out what to show of it,
 * and records what the player has seen. A schedule enters through OnAddScheduleActivity, and
 * screens then find it by its schedule id. What was seen is kept apart from that data, in a
 * dictionary in the model that is archived. It is read and written through GetOrAddSaveData, which
 * starts an empty record when the times of the run have changed. The Save methods for a region or
 * a quest write to the archive only when something is new.
 */
#include "client/features/daily/activities/concert/BeatActivityController.h"

#include "base/EngineLog.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/concert/BeatActivityMainView.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/NamedSteps.h"
#include "config/enums/ActivityUIType.h"
#include "config/enums/QuestState.h"
#include "config/records/LevelDefine.h"
#include "config/records/QuestActivityDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

MODEL(BeatActivityModel)
CONTROLLER(BeatActivityController)

NAMED_STEP(BeatActivityController, RegisterActivityHandle) {
    // From here on, a schedule of this UI type is handed to OnAddScheduleActivity, which is what
    // fills the model.
    ActivityScheduleController::Instance().RegisterComposeModuleScheduleActivityController(
        config::ActivityUIType::BeatActivity,
        Bind<&BeatActivityController::OnAddScheduleActivity>(&BeatActivityController::Instance()));
}

ACTIVITY_ENTRIES(Concerts, 4) {
    ActivityEntries::List entries;
    // The model also keeps concerts that are not active, so they are left out here. The entries
    // come in the order of their schedule ids.
    for (const auto& [id, concert] : BeatActivityController::Instance().GetAllBeatActivityDatas())
        if (concert->ScheduleData->IsActive()) entries.emplace_back(concert);
    return entries;
}

// --- an activity

BeatActivityData::BeatActivityData(Ref<ScheduleActivityData> data)
    : ScheduleActivityBase(std::move(data)),
      BeatModule(ScheduleData->GetActivityModule<ActivityModuleBeat>()),
      DailyQuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(0)),
      QuestModule(ScheduleData->GetActivityModule<ActivityModuleQuest>(1)),
      QuestModule1(ScheduleData->GetActivityModule<ActivityModuleQuest>(2)),
      ExchangeModule(ScheduleData->GetActivityModule<ActivityModuleExchange>()) {}

// One enterable region is enough, and those open from the first day count too.
bool BeatActivityData::IsEntryUnlock() const {
    const std::vector<BeatRegion>& regions = BeatModule->BeatRegions();
    return std::ranges::any_of(regions, &BeatRegion::Enterable);
}

bool BeatActivityData::RedPointState() const {
    return HasRedDot(DailyQuestModule) || HasRedDot(QuestModule) || HasRedDot(QuestModule1) ||
           GetExchangeModuleRedPointState();
}

// The order is tickets of the regions, then the first reward, then the costs of the exchanges.
// Nothing is merged: a ticket that two regions share is listed twice.
StuffData::Stuffs BeatActivityData::GetTopBarStuffList() const {
    StuffData::Stuffs stuffs;
    for (const BeatRegion& region : BeatModule->BeatRegions())
        if (const Ref<StuffData> ticket = region.EnterLevelCostStuff()) stuffs.push_back(ticket);
    if (!ExchangeModule) return stuffs;
    const StuffData::Stuffs rewards = ExchangeModule->FirstReward();
    stuffs.insert(stuffs.end(), rewards.begin(), rewards.end());
    for (const auto& exchange : ExchangeModule->ExchangeDatas())
        stuffs.insert(stuffs.end(), exchange.CostStuffs.begin(), exchange.CostStuffs.end());
    return stuffs;
}

// Gives at most two entries, and the quest for playing well comes first. The home page fills its
// two tips by position and picks a page by the count, so both the order and the limit matter.
std::vector<BeatActivityData::HomepageQuest> BeatActivityData::HomepageQuestDataList() const {
    using enum BeatActivityHomePageQuestType;
    std::vector<HomepageQuest> shown;
    if (QuestModule1) {
        const bool showsProgress = QuestModule && QuestModule->IsActive();
        const std::vector<ActivityQuestCol> columns = QuestModule1->GetQuestColList();
        // A complete quest qualifies at any time, but one in progress only while the module for
        // playing is active.
        const auto isShown = [&](const ActivityQuestCol& column) {
            const config::QuestState state = column.GetFirstQuest()->State();
            return state == config::QuestState::Complete || (showsProgress && state == config::QuestState::Process);
        };
        if (const auto found = std::ranges::find_if(columns, isShown); found != columns.end()) {
            // The last column is marked S and the others A. With three columns, index 2 gives 2 +
            // 1 == 3 and so S, while index 1 gives A.
            const bool isLast = QuestModule1->Define.QuestColID.IndexOf(found->QuestColID) + 1 == std::ssize(columns);
            shown.push_back(
                {isLast ? RewardQuestS : RewardQuestA, Ref<QuestData>(found->GetFirstQuest()), QuestModule1});
        }
    }
    // Daily quests go before quests for playing, and the first complete one ends the search.
    for (const Maybe<ActivityModuleQuest>& module : {DailyQuestModule, QuestModule}) {
        if (!module) continue;
        for (const ActivityQuestCol& column : module->GetQuestColList()) {
            const Maybe<QuestData> quest = column.GetFirstQuest();
            if (quest->State() != config::QuestState::Complete) continue;
            shown.push_back({DailyQuest, Ref<QuestData>(quest), module});
            return shown;
        }
    }
    return shown;
}

void BeatActivityData::OnClickEntry() {
    if (IsEntryUnlock()) return BeatActivityMainView::Show(ScheduleData->ScheduleID);
    // With nothing to enter, the lock of the first region is explained. front() needs at least one
    // region, which OnAddScheduleActivity ensures.
    LockGate::Of(BeatModule->BeatRegions().front().LevelDefine()).ShowLockedText();
}

// --- all of them

void BeatActivityModel::Reset() {
    Data.clear();
    BeatActivitySaveDataDic.Clear();
}

void BeatActivityModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(BeatActivitySaveDataDic, "BeatActivitySaveDataDic", "FestivalActivity", ArchiveType::Player);
}

void BeatActivityController::Save() const {
    // The two names must stay the same pair that ArchiveFields passes, there in the opposite
    // order.
    Archive::SaveObject(model_->BeatActivitySaveDataDic, "FestivalActivity", "BeatActivitySaveDataDic",
                        ArchiveType::Player);
}

void BeatActivityController::OnAddScheduleActivity(ScheduleActivityData& data) {
    const auto module = data.GetActivityModule<ActivityModuleBeat>();
    // Later code takes the first region and dereferences BeatModule without a check, so a concert
    // without either is logged and never stored.
    if (!module || module->BeatRegions().empty())
        return EngineLog::Error(Format("The concert {0} has no regions.", data.ScheduleID));
    model_->Data[data.ScheduleID] = Make<BeatActivityData>(&data);
}

Maybe<BeatActivityData> BeatActivityController::GetBeatActivityByScheduleID(int32_t scheduleID) const {
    const auto found = model_->Data.find(scheduleID);
    return found == model_->Data.end() ? nullptr : found->second.Get();
}

// --- what the player has seen

BeatActivitySaveData* BeatActivityController::GetOrAddSaveData(int32_t scheduleID) {
    const Maybe<BeatActivityData> concert = GetBeatActivityByScheduleID(scheduleID);
    if (!concert) {
        EngineLog::Error("明明没有活动却想要保存活动数据");
        return nullptr;
    }
    const ScheduleActivityData& schedule = *concert->ScheduleData;
    BeatActivitySaveData& saved = model_->BeatActivitySaveDataDic[scheduleID];
    // A new record has zero times and so differs as well. Replacing the whole record also empties
    // what it had seen: if the saved run began at 100 and the schedule now begins at 300, the last
    // region goes back to 0 and the sets are empty. Nothing is archived until a caller saves.
    if (saved.BeginTimeStamp != schedule.BeginTimestamp || saved.EndTimeStamp != schedule.EndTimestamp)
        saved = {
            .ScheduleID = scheduleID, .BeginTimeStamp = schedule.BeginTimestamp, .EndTimeStamp = schedule.EndTimestamp};
    return &saved;
}

void BeatActivityController::SaveBeatActivityLastTimePlayedRegion(int32_t scheduleID, int32_t index) {
    BeatActivitySaveData* saved = GetOrAddSaveData(scheduleID);
    // The exchange stores the new index and returns the old one. Going from 2 to 3 saves; playing
    // 3 again does not.
    if (saved && std::exchange(saved->LastTimePlayedLevelIndex, index) != index) Save();
}

void BeatActivityController::SaveBeatActivityWatchedRegionIndex(int32_t scheduleID, int32_t index) {
    BeatActivitySaveData* saved = GetOrAddSaveData(scheduleID);
    if (saved && saved->LevelIndexSet.insert(index).second) Save();
}

void BeatActivityController::SaveBeatActivityViewedProgressQuestID(int32_t scheduleID, int32_t questID,
                                                                   int32_t questProgress) {
    BeatActivitySaveData* saved = GetOrAddSaveData(scheduleID);
    if (!saved) return;
    // A missing entry is not the same as a progress of 0, so the first look at an unstarted quest
    // is saved too.
    const int32_t* seen = saved->LastTimeViewedQuestProgress.Find(questID);
    if (seen && *seen == questProgress) return;
    saved->LastTimeViewedQuestProgress[questID] = questProgress;
    Save();
}

namespace {

constexpr int64_t ForGood = -1;

} // namespace

void BeatActivityController::SaveBeatActivityPlayedCompleteTransitionQuestID(int32_t scheduleID,
                                                                             const ActivityModuleQuest& questModule,
                                                                             int32_t questID) {
    BeatActivitySaveData* saved = GetOrAddSaveData(scheduleID);
    // While an earlier showing still counts, its end time is left alone. Once that has passed, a
    // new one is written.
    if (!saved || IsQuestPlayedTransition(scheduleID, questID)) return;
    const config::RefreshType next = questModule.NextClosestRefreshType();
    // A module that never refreshes marks the quest for good. Otherwise, at game time 1000 with
    // 500 left to the refresh, the mark holds until 1500, and at 1500 the completion may be shown
    // again.
    saved->PlayedCompleteTransitionQuestIdSet[questID] =
        next == config::RefreshType::None
            ? ForGood
            : TimeUtility::GetGameTime() + TimeUtility::GetNextRefreshTimeDiffByRefreshType(next);
    Save();
}

bool BeatActivityController::IsQuestPlayedTransition(int32_t scheduleID, int32_t questID) {
    const BeatActivitySaveData* saved = GetOrAddSaveData(scheduleID);
    const int64_t* until = saved ? saved->PlayedCompleteTransitionQuestIdSet.Find(questID) : nullptr;
    // The mark for good has to be tested first, since -1 as a time would count as long past.
    return until && (*until == ForGood || TimeUtility::GetGameTime() < *until);
}

} // namespace client
