// Concerts: scheduled activities of one region a day, with daily quests, quests for playing, quests for playing well,
// and exchanges. What the player has seen of one is kept on the device.
#pragma once

#include "base/OrderedMap.h"
#include "base/SetDescription.h"
#include "base/TypeInfo.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/concert/ActivityModuleBeat.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "framework/mvc/BaseController.h"

#include <map>
#include <set>

namespace client {

class BeatActivityData final : public ScheduleActivityBase {
public:
    enum class BeatActivityHomePageQuestType { RewardQuestA, RewardQuestS, DailyQuest };
    struct HomepageQuest {
        BeatActivityHomePageQuestType Type;
        Ref<QuestData> Quest;
        const ActivityModuleQuest* Module;
    };

    explicit BeatActivityData(Ref<ScheduleActivityData> data);

    // Null if the schedule lacks the module.
    const Maybe<ActivityModuleBeat> BeatModule;
    const Maybe<ActivityModuleQuest> DailyQuestModule;
    const Maybe<ActivityModuleQuest> QuestModule;  // for playing
    const Maybe<ActivityModuleQuest> QuestModule1; // for playing well
    const Maybe<ActivityModuleExchange> ExchangeModule;

    // One of the regions that the days have opened can be entered.
    bool IsEntryUnlock() const;
    bool IsLocked() const override { return !IsEntryUnlock(); }
    bool RedPointState() const override;
    bool GetExchangeModuleRedPointState() const { return HasRedDot(ExchangeModule); }
    static bool HasRedDot(const ActivityModuleBase* module) { return module && module->GetRedDotState(); }

    // What the first exchange gives, and what they all cost.
    StuffData::Stuffs GetTopBarStuffList() const;
    // At most one quest for playing well, and then one that is complete.
    std::vector<HomepageQuest> HomepageQuestDataList() const;

    void OnClickEntry() override;
};

// Valid for one run of the activity.
struct BeatActivitySaveData {
    int32_t ScheduleID = 0;
    int64_t BeginTimeStamp = 0;
    int64_t EndTimeStamp = 0;
    int32_t LastTimePlayedLevelIndex = 0;                            // from 0
    std::set<int32_t> LevelIndexSet;                                 // the regions that the player has looked at
    OrderedMap<int32_t, int64_t> PlayedCompleteTransitionQuestIdSet; // until when (game time); -1: for good
    OrderedMap<int32_t, int32_t> LastTimeViewedQuestProgress;        // by quest id
    BASE_RECORD(BeatActivitySaveData, ScheduleID, BeginTimeStamp, EndTimeStamp, LastTimePlayedLevelIndex, LevelIndexSet,
                PlayedCompleteTransitionQuestIdSet, LastTimeViewedQuestProgress)
};

class BeatActivityModel final : public BaseModel, public IExposable {
public:
    std::map<int32_t, Ref<BeatActivityData>> Data;                     // by schedule id
    OrderedMap<int32_t, BeatActivitySaveData> BeatActivitySaveDataDic; // by schedule id; archived

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class BeatActivityController final : public BaseController<BeatActivityController> {
public:
    void OnAddScheduleActivity(ScheduleActivityData& data);

    Maybe<BeatActivityData> GetBeatActivityByScheduleID(int32_t scheduleID) const;
    // Active or not.
    const std::map<int32_t, Ref<BeatActivityData>>& GetAllBeatActivityDatas() const { return model_->Data; }

    // Logs and returns null if there is no such activity.
    BeatActivitySaveData* GetOrAddSaveData(int32_t scheduleID);
    void SaveBeatActivityLastTimePlayedRegion(int32_t scheduleID, int32_t index);
    void SaveBeatActivityWatchedRegionIndex(int32_t scheduleID, int32_t index);
    void SaveBeatActivityViewedProgressQuestID(int32_t scheduleID, int32_t questID, int32_t questProgress);
    // The completion of a quest is shown once, and again after the module's next refresh.
    void SaveBeatActivityPlayedCompleteTransitionQuestID(int32_t scheduleID, const ActivityModuleQuest& questModule,
                                                         int32_t questID);
    bool IsQuestPlayedTransition(int32_t scheduleID, int32_t questID);

private:
    void OnModuleInitialize() override { model_ = GetModel<BeatActivityModel>(); }
    void Save() const;

    Ref<BeatActivityModel> model_ = Make<BeatActivityModel>();
};

} // namespace client
