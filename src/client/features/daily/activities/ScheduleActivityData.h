// An activity that the server has scheduled: its time window and its modules. Times are seconds of game time.
#pragma once

#include "client/features/daily/activities/ActivityModuleBase.h"

#include <vector>

namespace config {
struct ActivityScheduleDefine;
}

namespace client {

class ScheduleActivityData final : public Object {
public:
    static constexpr int64_t Never = 0;
    static constexpr int64_t Closed = -1;

    // Builds the modules that the row names.
    ScheduleActivityData(const config::ActivityScheduleDefine& define, int64_t beginTimestamp, int64_t endTimestamp);

    const int32_t ScheduleID;
    const config::ActivityScheduleDefine& ScheduleDefine;
    const int64_t BeginTimestamp;
    int64_t EndTimestamp; // or Never, or Closed

    bool Eternal() const { return EndTimestamp == Never; }
    bool IsOpen() const;
    bool MeetsShowConditions() const;
    bool IsActive() const { return IsOpen() && MeetsShowConditions(); }
    bool RedPointState() const;
    // Seconds left; negative after the end.
    int64_t EndTime() const;
    std::string EndTimeText() const;

    // A reference to a module keeps its activity alive.
    std::vector<Ref<ActivityModuleBase>> GetModules() const;
    Maybe<ActivityModuleBase> GetActivityModuleByType(config::ActivityModule type) const;
    // The module at `index` among those of this class, or null.
    template <class T>
    Maybe<T> GetActivityModule(int32_t index = 0) const {
        for (const Part<ActivityModuleBase>& module : modules_)
            if (T* typed = dynamic_cast<T*>(module.Get()); typed && index-- == 0) return typed;
        return nullptr;
    }

private:
    std::vector<Part<ActivityModuleBase>> modules_;
};

} // namespace client
