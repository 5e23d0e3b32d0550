// The timer service's actions that run once, at a point of game time: in seconds or in milliseconds.
#pragma once

#include "framework/time/TimedAction.h"

#include <map>

namespace framework {

class TimeStampActions {
public:
    // `droppedLog` is logged for an action that is dropped as too late.
    explicit TimeStampActions(std::string_view droppedLog) : droppedLog_(droppedLog) {}

    void Register(base::Ref<TimedAction> action, int64_t timeStamp);
    void Unregister(const base::Action& action, int64_t timeStamp);
    void UnregisterAll(int64_t timeStamp);

    // Runs the actions that are due, earliest first.
    void Check(int64_t now);

    // `all` holds every action that is scheduled.
    void ApplyRemovals(TimedActions& all);
    void ApplyAdditions(TimedActions& all);

private:
    using Schedule = std::map<int64_t, TimedActions>;
    static TimedAction* Find(const Schedule& schedule, const base::Action& action, int64_t timeStamp);
    bool IsBeingRemoved(const base::Ref<TimedAction>& action, int64_t timeStamp) const;

    std::string_view droppedLog_;
    Schedule scheduled_;
    Schedule adding_;
    Schedule removing_;
};

} // namespace framework
