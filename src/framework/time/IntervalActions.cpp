/*
 * Runs repeating actions, grouped by interval into tickers that Step advances and runs. Actions
 * may register or unregister others while they run, so changes to the running tickers are only
 * queued, in adding_ and removing_. ApplyRemovals and ApplyAdditions carry them out later and must
 * not be called from within Step. They also keep the caller's list of all scheduled actions in
 * line with the tickers.
 */
#include "framework/time/IntervalActions.h"

#include "platform/loop/Loop.h"

namespace framework {

namespace {

constexpr float TickerStepSeconds = 0.1f;

template <class Tickers>
TimedAction* Find(const Tickers& tickers, const base::Action& action, float duration) {
    const auto ticker = tickers.find(duration);
    return ticker == tickers.end() ? nullptr : FindAction(ticker->second.actions, action);
}

} // namespace

// An entry that was taken back no longer counts, so the same action can be unregistered again
// before the queue is applied. Intervals are compared exactly, as they are as keys of the maps.
IntervalActions::Removal* IntervalActions::FindRemoval(const base::Action& action, float duration) {
    const auto found = std::ranges::find_if(removing_, [&](const Removal& one) {
        return !one.isTakenBack && one.duration == duration && one.action == action;
    });
    return found == removing_.end() ? nullptr : &*found;
}

void IntervalActions::Register(base::Ref<TimedAction> action, float duration) {
    // The negated comparison also refuses NaN, which would break the order of the maps.
    if (!action->action || !(duration >= TickerStepSeconds)) {
        LogTimeEvent("注册间隔时间事件不能为空，间隔时间不能低于0.1s");
        return;
    }
    // The action is still in its ticker, so cancelling the removal is enough: the check below
    // finds it there and returns, and it keeps its place and its elapsed time.
    if (Removal* removal = FindRemoval(action->action, duration)) {
        removal->isTakenBack = true;
        LogTimeEvent("被加入的Tick刚好在Remove列表中，将其标记为不移除");
    }
    if (Find(running_, action->action, duration) || Find(adding_, action->action, duration)) {
        LogTimeEvent("已经注册间隔时间事件: {0}", action->action.Name());
        return;
    }
    LogTimeEvent("注册：间隔时间{0}, 注册方: {1}, 方法名：{2}！", duration, action->OwnerName(), action->action.Name());
    adding_[duration].actions.Add(std::move(action));
}

void IntervalActions::Unregister(const base::Action& action, float duration) {
    if (!action || !(duration >= TickerStepSeconds)) {
        LogTimeEvent("输入的数据有误！");
        return;
    }
    if (running_.contains(duration)) {
        LogTimeEvent("{0}s间隔时间事件{1}准备移除", duration, action.Name());
        // Queued even if the ticker doesn't hold this action; ApplyRemovals then finds nothing to
        // remove.
        removing_.push_back({duration, action});
    }
    if (TimedAction* waiting = Find(adding_, action, duration)) {
        LogTimeEvent("{0}s间隔时间事件{1}刚被添加就被删除", duration, action.Name());
        adding_[duration].actions.Remove(waiting);
    }
}

void IntervalActions::Step() {
    // All tickers advance first, because the loop below may stop early.
    for (auto& [duration, ticker] : running_) ticker.currentTime += TickerStepSeconds;
    for (auto& [duration, ticker] : running_) {
        // The map is ordered by interval, shortest first. With intervals of 2 s and 3 s, the
        // second is due at 3 s but runs at about 4 s, together with the first.
        if (ticker.currentTime < duration) return; // longer intervals wait, even if they are due
        ticker.currentTime = 0;
        Run(ticker, duration);
    }
}

void IntervalActions::Run(Ticker& ticker, float duration) {
    for (const auto& one : ticker.actions) {
        // An action that was unregistered since the last ApplyRemovals is still listed, but must
        // not run any more.
        if (!removing_.empty() && FindRemoval(one->action, duration)) continue;
        platform::Loop::Fence("CheckValid", [&] {
            ITimeEvent* owner = one->owner.Get();
            // Actions registered without an owner type run unconditionally; the others need an
            // owner that exists and agrees.
            if (!one->ownerType || (owner && owner->CheckValid())) {
                one->Run();
                return;
            }
            LogTimeEvent("{0} 已不可用", base::FullTypeName(*one->ownerType));
            // Only queues the removal, so the list being looped over stays as it is.
            Unregister(one->action, duration);
        });
    }
}

void IntervalActions::ApplyRemovals(TimedActions& all) {
    // Destroying an action may unregister others, so iterate over a copy.
    const std::vector<Removal> removing = std::exchange(removing_, {});
    size_t left = removing.size();
    for (const Removal& removal : removing) {
        LogTimeEvent("开始移除间隔事件, 共计{0}个", left--);
        if (removal.isTakenBack) {
            LogTimeEvent("\t{0}({1}s) 被标记为不移除，跳过", removal.action.Name(), removal.duration);
            continue;
        }
        const auto ticker = running_.find(removal.duration);
        // An earlier removal in this batch may have emptied and erased the ticker.
        if (ticker == running_.end()) continue;
        LogTimeEvent("\t移除{0}s间隔事件{1}", removal.duration, removal.action.Name());
        // The reference keeps the action alive until it is out of both lists.
        if (const base::Ref<TimedAction> gone = FindAction(ticker->second.actions, removal.action)) {
            all.Remove(gone);
            ticker->second.actions.Remove(gone);
        }
        if (ticker->second.actions.Count() == 0) running_.erase(ticker);
    }
}

void IntervalActions::ApplyAdditions(TimedActions& all) {
    for (auto& [duration, waiting] : adding_) {
        for (const auto& one : waiting.actions) {
            // A new action joins the ticker at its current time, so its first run can come early:
            // added to a 5 s ticker that stands at 4 s, it runs after about 1 s.
            running_[duration].actions.Add(one);
            all.Add(one);
        }
    }
    adding_.clear();
}

} // namespace framework
