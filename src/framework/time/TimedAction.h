// A scheduled action of the timer service, with its order among actions due at the same time.
#pragma once

#include "base/Delegate.h"
#include "base/Logger.h"
#include "engine/containers/PriorityQueue.h"
#include "framework/common/Watched.h"
#include "framework/time/ITimeEvent.h"

#include <algorithm>
#include <typeinfo>

namespace framework {

struct TimedAction final : base::Object {
    base::Action action;
    int32_t priority;
    Watched<ITimeEvent> owner;
    const std::type_info* ownerType; // null if the action has no owner to validate
    bool triggerWhenOutOfDate;

    TimedAction(ITimeEvent* timeEvent, base::Action action, int32_t priority, bool triggerWhenOutOfDate = false)
        : action(std::move(action)),
          priority(priority),
          owner(timeEvent),
          ownerType(timeEvent ? &typeid(*timeEvent) : nullptr),
          triggerWhenOutOfDate(triggerWhenOutOfDate) {}

    std::string_view OwnerName() const { return ownerType ? base::TypeName(*ownerType) : std::string_view("none"); }
    // The queue returns the greatest item first, so this puts the lowest priority first.
    int CompareTo(const TimedAction& other) const { return other.priority - priority; }
    void Run() const;
};

using TimedActions = engine::PriorityQueue<base::Ref<TimedAction>>;

inline TimedAction* FindAction(const TimedActions& actions, const base::Action& action) {
    const auto found = std::ranges::find_if(actions, [&](const auto& one) { return one->action == action; });
    return found == actions.end() ? nullptr : found->Get();
}

template <class... Args>
void LogTimeEvent(std::string_view log, const Args&... args) {
    GAME_LOG_T("TimeEventController", log, args...);
}

} // namespace framework
