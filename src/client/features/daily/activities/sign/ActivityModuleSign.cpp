/*
 * Makes a sign-in usable as a module of a scheduled activity, leaving the days and their states to
 * SignQuests.
 */
#include "client/features/daily/activities/sign/ActivityModuleSign.h"

#include "config/records/SignActivityDefine.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

ACTIVITY_MODULE(Sign, ActivityModuleSign)

ActivityModuleSign::ActivityModuleSign(int32_t moduleID, ScheduleActivityData& schedule,
                                       const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::Sign, moduleID, schedule, dateInfo), Sign(moduleID) {}

// The name is empty if the tables have no sign-in for this module id.
std::string ActivityModuleSign::ModuleName() const {
    return Sign.Define() ? LocalizedStr(Sign.Define()->Name) : std::string();
}

} // namespace client
