/*
 * Keeps one-shot actions in a map sorted by timestamp. Registering and unregistering fill two side
 * maps instead, so callbacks run by Check can do both without changing the map that it walks.
 * ApplyRemovals and ApplyAdditions later carry these changes over and keep `all` in step with the
 * schedule.
 */
#include "framework/time/TimeStampActions.h"

#include "base/EngineLog.h"

namespace framework {

TimedAction* TimeStampActions::Find(const Schedule& schedule, const base::Action& action, int64_t timeStamp) {
    const auto found = schedule.find(timeStamp);
    return found == schedule.end() ? nullptr : FindAction(found->second, action);
}

bool TimeStampActions::IsBeingRemoved(const base::Ref<TimedAction>& action, int64_t timeStamp) const {
    const auto found = removing_.find(timeStamp);
    return found != removing_.end() && found->second.Contains(action);
}

void TimeStampActions::Register(base::Ref<TimedAction> action, int64_t timeStamp) {
    if (!action->action) {
        LogTimeEvent("时间戳{0}的回调不能为空", timeStamp);
        return;
    }
    // Registering an equal action again cancels its pending removal. The object already scheduled
    // then stays, with its old owner and priority, and the new one is discarded.
    if (TimedAction* leaving = Find(removing_, action->action, timeStamp)) removing_[timeStamp].Remove(leaving);
    if (Find(scheduled_, action->action, timeStamp)) return;
    LogTimeEvent("注册：时间戳{0}, 注册方: {1}, 方法名：{2}！", timeStamp, action->OwnerName(), action->action.Name());
    adding_[timeStamp].Add(std::move(action));
}

void TimeStampActions::Unregister(const base::Action& action, int64_t timeStamp) {
    if (!action) {
        base::EngineLog::Error(base::Format("时间戳{0}的回调不能为空", timeStamp));
        return;
    }
    if (TimedAction* scheduled = Find(scheduled_, action, timeStamp)) {
        removing_[timeStamp].Add(scheduled);
        return;
    }
    LogTimeEvent("删除：对应时间戳{0},函数{1} 已被删除", timeStamp, action.Name());
    // Not scheduled yet, so nothing can be running it and it can leave the waiting list at once.
    if (TimedAction* waiting = Find(adding_, action, timeStamp)) adding_[timeStamp].Remove(waiting);
}

void TimeStampActions::UnregisterAll(int64_t timeStamp) {
    const auto scheduled = scheduled_.find(timeStamp);
    if (scheduled == scheduled_.end())
        LogTimeEvent("删除：{0}时间戳已被删除", timeStamp);
    else
        removing_[timeStamp] = scheduled->second;
}

void TimeStampActions::Check(int64_t now) {
    for (const auto& [timeStamp, actions] : scheduled_) {
        // The map is in ascending order, so the first future timestamp ends the search.
        if (timeStamp > now) return;
        for (const auto& one : actions) {
            // An action that ran earlier in this pass may have unregistered this one.
            if (IsBeingRemoved(one, timeStamp)) continue;
            const std::string_view owner = one->OwnerName();
            const std::string_view name = one->action.Name();
            // With `now` at 100, an action for 100 runs as on time. One for 97 runs late if it
            // asked for that, and is otherwise dropped.
            if (timeStamp == now) {
                LogTimeEvent("触发：时间戳：{0}触发, 注册方: {1},方法：{2}！", timeStamp, owner, name);
                one->Run();
            } else if (one->triggerWhenOutOfDate) {
                one->Run();
                LogTimeEvent("触发：时间戳{0}过期后触发, 当前时间{1}，注册方: {2}, 方法名：{3}。", timeStamp, now,
                             owner, name);
            } else {
                LogTimeEvent(droppedLog_, timeStamp, now, owner, name);
            }
            // The action stays in scheduled_ until ApplyRemovals. This mark keeps another Check
            // before then from running it twice.
            removing_[timeStamp].Add(one);
        }
    }
}

void TimeStampActions::ApplyRemovals(TimedActions& all) {
    // Destroying an action may unregister others, so iterate over a copy.
    const Schedule removing = std::exchange(removing_, {});
    for (const auto& [timeStamp, leaving] : removing) {
        const auto scheduled = scheduled_.find(timeStamp);
        // Unregistering during the previous removals can leave an entry for a timestamp that they
        // then emptied.
        if (scheduled == scheduled_.end()) continue;
        for (const auto& one : leaving) {
            all.Remove(one);
            scheduled->second.Remove(one);
            LogTimeEvent("删除：时间戳：{0}，注册方：{1}，方法名：{2}事件已被删除", timeStamp, one->OwnerName(),
                         one->action.Name());
        }
        if (scheduled->second.Count() == 0) scheduled_.erase(scheduled);
    }
}

void TimeStampActions::ApplyAdditions(TimedActions& all) {
    for (const auto& [timeStamp, waiting] : adding_) {
        for (const auto& one : waiting) {
            scheduled_[timeStamp].Add(one);
            all.Add(one);
        }
    }
    adding_.clear();
}

} // namespace framework
