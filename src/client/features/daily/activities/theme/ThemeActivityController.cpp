#include "client/features/daily/activities/theme/ThemeActivityController.h"

#include "base/EngineLog.h"
#include "client/archive/DailyMark.h"
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/services/NamedSteps.h"
#include "config/records/ActivityScheduleDefine.h"

#include <algorithm>

namespace client {

MODEL(ThemeActivityModel)
CONTROLLER(ThemeActivityController)

NAMED_STEP(ThemeActivityController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterComposeModuleScheduleActivityController(
        config::ActivityUIType::General,
        Bind<&ThemeActivityController::OnAddScheduleActivity>(&ThemeActivityController::Instance()));
}

ACTIVITY_ENTRIES(Festivals, 1) {
    ActivityEntries::List entries;
    for (const auto& [id, festival] : ThemeActivityController::Instance().GetAllFestivalActivityDatas())
        if (festival->IsShown()) entries.emplace_back(festival);
    return entries;
}

namespace {

using enum config::ActivityModule;
constexpr config::ActivityModule ShownModules[] = {SignBattlePass, Sign,     Challenge,   Quest,
                                                   RewardDraw,     Exchange, AutoExchange};
constexpr std::string_view ArchiveTable = "FestivalActivity";

} // namespace

std::vector<Ref<ActivityModuleBase>> ThemeActivityData::GetModules() const {
    std::vector<Ref<ActivityModuleBase>> modules = ScheduleData->GetModules();
    std::erase_if(modules,
                  [](const auto& module) { return std::ranges::count(ShownModules, module->ModuleType) == 0; });
    return modules;
}

void ThemeActivityModel::Reset() {
    FestivalActivityData.clear();
    ThemeActivityPopupTimeDic.Clear();
    FestivalActivitySaveDataDic.Clear();
}

void ThemeActivityModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(ThemeActivityPopupTimeDic, "ThemeActivityPopupTimeDic", ArchiveTable, ArchiveType::Player);
    walk.Object(FestivalActivitySaveDataDic, "FestivalActivitySaveDataDic", ArchiveTable, ArchiveType::Player);
}

// --- the festivals

void ThemeActivityController::OnAddScheduleActivity(ScheduleActivityData& data) {
    model_->FestivalActivityData[data.ScheduleID] = Make<ThemeActivityData>(&data);
}

Maybe<ThemeActivityData> ThemeActivityController::GetThemeDataByID(int32_t id) const {
    const auto found = model_->FestivalActivityData.find(id);
    if (found != model_->FestivalActivityData.end()) return found->second;
    EngineLog::Error("想要获取不存在的节日活动");
    return nullptr;
}

// --- tracked exchanges

namespace {

bool IsOf(const ThemeActivitySaveData& saved, const ScheduleActivityData& festival) {
    return saved.BeginTime == festival.BeginTimestamp && saved.EndingTime == festival.EndTimestamp;
}

} // namespace

bool ThemeActivityController::IsTracked(int32_t festivalID, int32_t exchangeItemID) const {
    const auto festival = model_->FestivalActivityData.find(festivalID);
    const ThemeActivitySaveData* saved = model_->FestivalActivitySaveDataDic.Find(festivalID);
    const bool isSaved =
        saved && festival != model_->FestivalActivityData.end() && IsOf(*saved, *festival->second->ScheduleData);
    return !isSaved || saved->ExchangeTrackData.GetOr(exchangeItemID, true);
}

void ThemeActivityController::SaveFestivalActivityData(int32_t festivalID, int32_t exchangeItemID, bool tracked) {
    const Maybe<ThemeActivityData> festival = GetThemeDataByID(festivalID);
    if (!festival) return;
    const ScheduleActivityData& schedule = *festival->ScheduleData;
    ThemeActivitySaveData& saved = model_->FestivalActivitySaveDataDic[festivalID];
    if (!IsOf(saved, schedule))
        saved = {.ScheduleID = festivalID, .BeginTime = schedule.BeginTimestamp, .EndingTime = schedule.EndTimestamp};
    saved.ExchangeTrackData[exchangeItemID] = tracked;
    Archive::SaveObject(model_->FestivalActivitySaveDataDic, ArchiveTable, "FestivalActivitySaveDataDic",
                        ArchiveType::Player);
    LocalActivityController::Instance().OnUpdatedActivity();
}

// --- opening by itself

std::vector<int32_t> ThemeActivityController::GetPlayable() const {
    std::vector<int32_t> ids;
    for (const auto& [id, festival] : model_->FestivalActivityData)
        if (festival->IsShown() && IsDueToday(model_->ThemeActivityPopupTimeDic, id)) ids.push_back(id);
    std::ranges::sort(ids);
    return ids;
}

void ThemeActivityController::ShowPopup(int32_t id, ShowEnd end) {
    model_->ThemeActivityPopupTimeDic[id] = LogicDay::Now();
    Archive::SaveObject(model_->ThemeActivityPopupTimeDic, ArchiveTable, "ThemeActivityPopupTimeDic",
                        ArchiveType::Player);
    FestivalActivityMain::Show(id, [end] { end(); });
}

} // namespace client
