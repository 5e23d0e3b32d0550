// Hunts: a scheduled activity in whose runs monsters are caught. The catch stays in a bag of its own, and the brochure
// tells which kinds were ever caught.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/activities/catching/ActivityModuleCatchMonster.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/features/items/stuff/Monster.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/BaseModel.h"

namespace protocol {
struct MonsterData;
}

namespace client {

class CatchMonsterActivityData final : public ScheduleActivityBase {
public:
    explicit CatchMonsterActivityData(Ref<ScheduleActivityData> data);

    // Null if the schedule lacks the module.
    const Maybe<ActivityModuleCatchMonster> CatchMonster;
    const Maybe<ActivityModuleExchange> ExchangeModule;
    const Maybe<ActivityModuleQuest> DailyQuestModule;
    const Maybe<ActivityModuleQuest> ProcessQuestModule;
    const Maybe<ActivityModuleQuest> PointQuestModule;
    const Maybe<ActivityModuleQuest> CollectionQuestModule; // claimed in the brochure

    bool HasQuestReward() const { return HasRedDot(DailyQuestModule) || HasRedDot(ProcessQuestModule); }
    bool RedPointState() const override;
    void OnClickEntry() override;
    static bool HasRedDot(const ActivityModuleBase* module) { return module && module->GetRedDotState(); }
};

class CatchMonsterModel final : public BaseModel {
public:
    void Reset() override { idToMonsters_.Clear(); }
    // With count 0 unless the player holds some. Null for an id that the tables don't know.
    Ref<Monster> Get(int32_t id) const;
    void Add(int32_t id, int32_t num);
    std::vector<Ref<Monster>> AllMonsters() const;
    int32_t Count() const;
    // Lets the smallest ones go until no more than `space` are left.
    void MakeRoom(int32_t space);

private:
    OrderedMap<int32_t, Ref<Monster>> idToMonsters_;
};

class CatchMonsterActivityController final : public BaseController<CatchMonsterActivityController> {
public:
    int32_t LastRegionID = 0;                    // of the last fight, also of one that was refused; archived
    OrderedMap<int32_t, bool> MonsterID2NewDict; // the monsters that were ever caught, and whether they are new

    void OnAddScheduleActivity(ScheduleActivityData& data);
    // Active or not; null before the first one.
    Maybe<CatchMonsterActivityData> GetCurrentActivityData() const { return activityData_.Get(); }
    bool HasActivity() const { return activityData_ && activityData_->ScheduleData->IsActive(); }

    void InitWithMonsterData(const protocol::MonsterData& data);
    void AddMonster(int32_t id, int32_t num);
    Ref<Monster> GetMonster(int32_t id) const { return model_->Get(id); }
    std::vector<Ref<Monster>> GetMonsters() const { return model_->AllMonsters(); }
    int32_t GetMonsterCount() const;
    // Counts monsters, not kinds.
    bool IsBagFull() const;
    int32_t GetAllCatchPoint() const;

    // An unknown region is logged. Tells once a day that the smallest monsters make room in a full basket.
    void RequestStartFight(int32_t regionID);

    void RequestRefreshMonsterBrochureInfo();
    bool GetMonsterCollectState(int32_t id) const { return MonsterID2NewDict.Contains(id); }
    bool GetNewCollectState(int32_t id) const { return MonsterID2NewDict.GetOr(id); }
    // Sends nothing unless one of them is new.
    void RequestCleanMonsterBrochureNewState(const std::vector<int32_t>& ids);

private:
    void OnModuleInitialize() override { model_ = GetModel<CatchMonsterModel>(); }
    void OnModuleUninitialize() override;
    void StartFight(int32_t regionID);

    Ref<CatchMonsterModel> model_ = Make<CatchMonsterModel>();
    Ref<CatchMonsterActivityData> activityData_;
};

} // namespace client
