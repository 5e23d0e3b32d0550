/*
 * Builds an activity's modules from its config row and tells from the game clock whether it is
 * open and how long it lasts. The constructor fills modules_ once, and the lookups and the red dot
 * walk it in that order. Times are compared at each call, so a changed EndTimestamp counts from
 * the next question on.
 */
#include "client/features/daily/activities/ScheduleActivityData.h"

#include "base/Logger.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/records/ActivityScheduleDefine.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

ScheduleActivityData::ScheduleActivityData(const config::ActivityScheduleDefine& define, int64_t beginTimestamp,
                                           int64_t endTimestamp)
    : ScheduleID(define.ID), ScheduleDefine(define), BeginTimestamp(beginTimestamp), EndTimestamp(endTimestamp) {
    // Types, ids and open times are parallel lists. A type without a factory is logged and
    // skipped, so later modules move up: if entry 1 of three fails, entry 2 lands at index 1.
    for (int32_t i = 0; i < define.ActivityModules.Count(); i++) {
        const ActivityModuleFactory make = FindActivityModuleFactory(define.ActivityModules[i]);
        if (make)
            modules_.emplace_back(this, make(define.ActivityID.Get(i), *this, define.ActivityOpenTime.Get(i)));
        else
            GAME_ERROR("类型为:{0}的活动没有制作", define.ActivityModules[i]);
    }
}

bool ScheduleActivityData::IsOpen() const {
    const int64_t now = TimeUtility::GetGameTime();
    // The end is exclusive, and an eternal activity is open even before its BeginTimestamp.
    return Eternal() || (BeginTimestamp <= now && now < EndTimestamp);
}

bool ScheduleActivityData::MeetsShowConditions() const {
    return LockGate{ScheduleDefine.ActivityShowCondition, ScheduleDefine.ActivityShowConditionOperation}.IsOpen();
}

bool ScheduleActivityData::RedPointState() const {
    return std::ranges::any_of(modules_, [](const auto& module) { return module->GetRedDotState(); });
}

int64_t ScheduleActivityData::EndTime() const {
    return EndTimestamp - TimeUtility::GetGameTime();
}

std::string ScheduleActivityData::EndTimeText() const {
    // Clamped because EndTime goes negative: 5 seconds after the end it is -5, and the text is
    // made from 0.
    return Eternal() ? std::string() : TimeFormulateHelper::TimeFormulate1(std::max<int64_t>(0, EndTime()));
}

std::vector<Ref<ActivityModuleBase>> ScheduleActivityData::GetModules() const {
    std::vector<Ref<ActivityModuleBase>> modules;
    for (const Part<ActivityModuleBase>& module : modules_) modules.emplace_back(module.Get());
    return modules;
}

Maybe<ActivityModuleBase> ScheduleActivityData::GetActivityModuleByType(config::ActivityModule type) const {
    // The first match wins; GetModules also reaches a second module of the same type.
    for (const Part<ActivityModuleBase>& module : modules_)
        if (module->ModuleType == type) return module.Get();
    return nullptr;
}

} // namespace client
