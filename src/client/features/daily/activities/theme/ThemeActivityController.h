// Festivals: scheduled activities whose modules share one window with a tab for each. A festival opens by itself in the
// hall once a day.
#pragma once

#include "base/TypeInfo.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityPopups.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace client {

class ThemeActivityData final : public ScheduleActivityBase {
public:
    explicit ThemeActivityData(Ref<ScheduleActivityData> data) : ScheduleActivityBase(std::move(data)) {}

    // The modules that the festival's window shows, in their order.
    std::vector<Ref<ActivityModuleBase>> GetModules() const;
    bool IsShown() const { return ScheduleData->IsActive() && !GetModules().empty(); }
};

// The exchanges that the player tracks in one festival, at the times at which it was held.
struct ThemeActivitySaveData {
    int32_t ScheduleID = 0;
    int64_t BeginTime = 0;
    int64_t EndingTime = 0;
    OrderedMap<int32_t, bool> ExchangeTrackData; // by exchange id
    BASE_RECORD(ThemeActivitySaveData, ScheduleID, BeginTime, EndingTime, ExchangeTrackData)
};

class ThemeActivityModel final : public BaseModel, public IExposable {
public:
    using Festivals = std::map<int32_t, Ref<ThemeActivityData>, std::greater<>>;

    Festivals FestivalActivityData;                                         // by schedule id, the latest first
    OrderedMap<int32_t, int64_t> ThemeActivityPopupTimeDic;                 // logic times by schedule id; archived
    OrderedMap<int32_t, ThemeActivitySaveData> FestivalActivitySaveDataDic; // by schedule id; archived

    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

class ThemeActivityController final : public BaseController<ThemeActivityController>, public ActivityPopups {
public:
    void OnAddScheduleActivity(ScheduleActivityData& data);

    // Active or not.
    const ThemeActivityModel::Festivals& GetAllFestivalActivityDatas() const { return model_->FestivalActivityData; }
    // An unknown id is logged.
    Maybe<ThemeActivityData> GetThemeDataByID(int32_t id) const;

    // True until the player switches it off.
    bool IsTracked(int32_t festivalID, int32_t exchangeItemID) const;
    void SaveFestivalActivityData(int32_t festivalID, int32_t exchangeItemID, bool tracked);

    std::string AutoEjectName() const override { return "ThemeActivityController"; }

private:
    void OnModuleInitialize() override { model_ = GetModel<ThemeActivityModel>(); }
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;

    Ref<ThemeActivityModel> model_ = Make<ThemeActivityModel>();
};

} // namespace client
