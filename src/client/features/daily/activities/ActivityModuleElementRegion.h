// The time window in which an element region can be played.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"

namespace client {

class ActivityModuleElementRegion final : public ActivityModuleBase {
public:
    ActivityModuleElementRegion(int32_t moduleID, ScheduleActivityData& schedule,
                                const config::RelativeOpenDateInfo& dateInfo)
        : ActivityModuleBase(config::ActivityModule::ElementRegion, moduleID, schedule, dateInfo) {}

    int32_t ElementRegionID() const { return ModuleID; }
    std::string ToString() const override;
};

} // namespace client
