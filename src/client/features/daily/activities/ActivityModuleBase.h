// One part of a scheduled activity, such as its sign-in or its draw, with a time window of its own. A module class
// takes the three constructor arguments of the base and registers itself in its source file:
//
//   ACTIVITY_MODULE(ElementRegion, ActivityModuleElementRegion)
//
// A constructor must not keep a Ref to its own module or to the activity.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "config/enums/ActivityModule.h"

#include <map>
#include <string>
#include <vector>

namespace config {
struct RelativeOpenDateInfo;
}

namespace client {

class ActivityCumulativeRewardComponent;
class QuestData;
class ScheduleActivityData;

class ActivityModuleBase : public Object {
public:
    ~ActivityModuleBase() override;

    ScheduleActivityData& Parent;
    const config::ActivityModule ModuleType;
    const int32_t ModuleID;
    const int64_t BeginTimestamp;
    std::map<int32_t, Ref<ActivityCumulativeRewardComponent>> CumulativeRewards; // by component id

    int32_t ScheduleID() const;
    // A module that ends with its activity follows the activity's end, whatever is set here.
    int64_t EndTimestamp() const;
    void SetEndTimestamp(int64_t timestamp) { endTimestamp_ = timestamp; }
    // Within its window. IsActive may ask for more.
    bool IsInProgress() const;

    // It has begun and is unlocked; the end is not tested.
    virtual bool IsOpened() const;
    virtual bool IsUnlock() const;
    virtual bool IsActive() const { return IsInProgress(); }
    virtual std::string ModuleName() const;
    virtual int64_t EndTime() const;
    virtual std::string EndTimeText() const;
    virtual bool GetRedDotState() const { return false; }
    virtual std::string GetActivityWndUrl() const;
    // The quests to sync when the day changes.
    virtual std::vector<int32_t> GetSyncActivityQuestID() const { return {}; }
    // The quests that runs count.
    virtual std::vector<Ref<QuestData>> GetQuestDataList() const;
    virtual void OnPassDayRefresh() {}

protected:
    ActivityModuleBase(config::ActivityModule type, int32_t moduleID, ScheduleActivityData& schedule,
                       const config::RelativeOpenDateInfo& dateInfo);

    const bool EndWithScheduleActivity;

private:
    int64_t endTimestamp_;
};

using ActivityModuleFactory = Ref<ActivityModuleBase> (*)(int32_t moduleID, ScheduleActivityData& schedule,
                                                          const config::RelativeOpenDateInfo& dateInfo);
// A second class for a type is logged and ignored.
bool RegisterActivityModule(config::ActivityModule type, ActivityModuleFactory make);
// Null for a type without a class.
ActivityModuleFactory FindActivityModuleFactory(config::ActivityModule type);

} // namespace client

#define ACTIVITY_MODULE(type, Class) \
    [[maybe_unused]] static const bool Class##_is_registered = client::RegisterActivityModule( \
        config::ActivityModule::type, \
        [](int32_t id, client::ScheduleActivityData& schedule, const config::RelativeOpenDateInfo& dates) \
            -> base::Ref<client::ActivityModuleBase> { return base::Make<Class>(id, schedule, dates); });
