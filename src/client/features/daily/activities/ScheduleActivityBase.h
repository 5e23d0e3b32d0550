// The hall's entry for a scheduled activity. The controller that receives the activity wraps it in a derived class.
#pragma once

#include "client/features/daily/activities/IActivityEntry.h"
#include "client/features/daily/activities/ScheduleActivityData.h"

namespace client {

class ScheduleActivityBase : public IActivityEntry {
public:
    const Ref<ScheduleActivityData> ScheduleData;

    std::string Name() const final;
    bool Eternal() const final { return ScheduleData->Eternal(); }
    std::string IconUrl() const final;
    // Of the first module while that runs, then of the activity.
    std::string EndTimeText() const override;
    bool RedPointState() const override { return ScheduleData->RedPointState(); }
    // Opens the window of the row's UIType.
    void OnClickEntry() override;

protected:
    explicit ScheduleActivityBase(Ref<ScheduleActivityData> data) : ScheduleData(std::move(data)) {}
};

} // namespace client
