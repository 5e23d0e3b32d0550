/*
 * Keeps the table of module factories by type and gives modules their default time window, lock,
 * name and countdown. Modules' source files fill the table during static initialisation, and a
 * lookup by type returns the factory or null. The window follows from the activity's begin and the
 * relative days; subclasses override the virtual questions where the defaults don't fit.
 */
#include "client/features/daily/activities/ActivityModuleBase.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

namespace {

// Filled during static initialisation; never freed.
std::map<config::ActivityModule, ActivityModuleFactory>& ActivityModuleFactories() {
    static auto* const factories = new std::map<config::ActivityModule, ActivityModuleFactory>();
    return *factories;
}

} // namespace

bool RegisterActivityModule(config::ActivityModule type, ActivityModuleFactory make) {
    // emplace keeps the first factory when a type comes twice, so the second class is never made.
    const bool isNew = ActivityModuleFactories().emplace(type, make).second;
    if (!isNew) EngineLog::Error(Format("重复的活动模块,类型:{0}", type));
    return isNew;
}

ActivityModuleFactory FindActivityModuleFactory(config::ActivityModule type) {
    const auto found = ActivityModuleFactories().find(type);
    return found == ActivityModuleFactories().end() ? nullptr : found->second;
}

// Both relative dates count from the activity's begin: 2 and 5 open the window two days after it
// and close it five days after it, or sooner if the activity ends first.
ActivityModuleBase::ActivityModuleBase(config::ActivityModule type, int32_t moduleID, ScheduleActivityData& schedule,
                                       const config::RelativeOpenDateInfo& dateInfo)
    : Parent(schedule),
      ModuleType(type),
      ModuleID(moduleID),
      BeginTimestamp(schedule.BeginTimestamp + dateInfo.RelativeStartDate * TimeUtility::DaySeconds),
      EndWithScheduleActivity(dateInfo.EndWithActivity),
      endTimestamp_(std::min(schedule.EndTimestamp,
                             schedule.BeginTimestamp + dateInfo.RelativeEndDate * TimeUtility::DaySeconds)) {}

ActivityModuleBase::~ActivityModuleBase() = default;

int32_t ActivityModuleBase::ScheduleID() const {
    return Parent.ScheduleID;
}

int64_t ActivityModuleBase::EndTimestamp() const {
    // Read from Parent at each call, so that an end moved later reaches the module.
    return EndWithScheduleActivity ? Parent.EndTimestamp : endTimestamp_;
}

bool ActivityModuleBase::IsInProgress() const {
    const int64_t now = TimeUtility::GetGameTime();
    // The begin belongs to the window and the end doesn't: at EndTimestamp() itself the module is
    // over.
    return BeginTimestamp <= now && now < EndTimestamp();
}

bool ActivityModuleBase::IsOpened() const {
    return TimeUtility::GetGameTime() >= BeginTimestamp && IsUnlock();
}

bool ActivityModuleBase::IsUnlock() const {
    return Parent.MeetsShowConditions();
}

std::string ActivityModuleBase::ModuleName() const {
    return LocalizedStr(Parent.ScheduleDefine.NameText);
}

int64_t ActivityModuleBase::EndTime() const {
    // Zero or negative once the module is over.
    return EndTimestamp() - TimeUtility::GetGameTime();
}

std::string ActivityModuleBase::EndTimeText() const {
    const int64_t left = EndTime();
    return left < 1 ? Parent.EndTimeText() : TimeFormulateHelper::TimeFormulate1(left);
}

std::string ActivityModuleBase::GetActivityWndUrl() const {
    GAME_ERROR("没有覆写获得活动窗口的方法,返回空的窗口");
    return {};
}

std::vector<Ref<QuestData>> ActivityModuleBase::GetQuestDataList() const {
    return {};
}

} // namespace client
