/*
 * Runs delayed calls and finishes waiting tasks, driven by Timers::Update and Timers::EndOfFrame.
 * The free functions put a call or a task source into the Timers service and return the task or
 * subscription that belongs to it. Both passes detach the entries they work on before any callback
 * runs, so callbacks can register new work without disturbing the list being walked.
 */
#include "platform/time/Waits.h"

#include "platform/loop/Loop.h"
#include "platform/time/Time.h"
#include "platform/time/Timers.h"

#include <algorithm>
#include <utility>

namespace platform {

namespace {
double NowOf(TimeKind kind) {
    return kind == TimeKind::Scaled ? Time::Now() : Time::UnscaledNow();
}
} // namespace

// A delay of 0 or less is due at the next Update; the action never runs inside Add.
std::shared_ptr<Timers::Call> Timers::Add(const void* owner, float seconds, Action action, TimeKind kind) {
    // Sums of frame times can be slightly less than whole seconds.
    constexpr double Hair = 1e-4;
    auto call =
        std::make_shared<Call>(Call{owner, std::move(action), NowOf(kind) + std::max(0.0f, seconds) - Hair, kind});
    calls_.push_back(call);
    return call;
}

void Timers::Cancel(const void* owner, const Action* action) {
    for (const auto& call : calls_)
        if (call->owner == owner && (!action || call->action == *action)) call->isCancelled = true;
}

bool Timers::IsPending(const void* owner, const Action& action) const {
    return std::any_of(calls_.begin(), calls_.end(), [&](const auto& call) {
        return call->owner == owner && !call->isCancelled && call->action == action;
    });
}

void Timers::Update() {
    std::vector<std::shared_ptr<Call>> due;
    std::erase_if(calls_, [&due](const auto& call) {
        if (call->isCancelled) return true;
        if (NowOf(call->kind) < call->when) return false;
        due.push_back(call);
        return true;
    });
    // A long frame can make several calls due: one for 1.0 runs before one for 1.1 even if it was
    // added later. Equal times keep the order in which they were added.
    std::stable_sort(due.begin(), due.end(), [](const auto& a, const auto& b) { return a->when < b->when; });
    // The flag is checked again because an earlier call may have dropped the subscription of a
    // later one.
    for (const auto& call : due)
        if (!call->isCancelled) Loop::Fence("A delayed call failed", call->action);

    std::vector<base::TaskSource<>> ready;
    // Conditions may start new waits, so they are checked on a detached list.
    auto waiting = std::exchange(waiting_, {});
    std::erase_if(waiting, [&ready](Waiting& one) {
        if (!one.source.IsAwaited()) return true;
        bool isOver = false;
        if (one.condition) {
            try {
                isOver = one.condition();
            } catch (...) {
                one.source.Fail(std::current_exception());
                return true;
            }
        } else {
            isOver = Time::FrameCount() >= one.frame;
        }
        if (isOver) ready.push_back(one.source);
        return isOver;
    });
    // Older waits go back in front of those added meanwhile. The ready sources complete only after
    // this, when waiting_ is whole again.
    waiting_.insert(waiting_.begin(), std::make_move_iterator(waiting.begin()), std::make_move_iterator(waiting.end()));
    for (const auto& source : ready) source.Complete();
}

void Timers::EndOfFrame() {
    // A wait added while these complete lands in the emptied list and so stays for the next call.
    for (const auto& source : std::exchange(endOfFrame_, {})) source.Complete();
}

Task<> Seconds(float seconds, TimeKind kind) {
    const base::TaskSource<> source;
    Application::Service<Timers>().Add(
        nullptr, seconds, [source] { source.Complete(); }, kind);
    return source.GetTask();
}

Task<> Frames(int count) {
    const base::TaskSource<> source;
    // Frames(1) in frame 10 ends once the count reaches 11. The null condition marks a wait by
    // frame number.
    Application::Service<Timers>().waiting_.push_back({source, Time::FrameCount() + count, nullptr});
    return source.GetTask();
}

Task<> EndOfFrame() {
    const base::TaskSource<> source;
    Application::Service<Timers>().endOfFrame_.push_back(source);
    return source.GetTask();
}

// An exception from this first check goes straight to the caller; one thrown later, in Update,
// fails the task instead.
Task<> Until(std::function<bool()> condition) {
    const base::TaskSource<> source;
    if (condition())
        source.Complete();
    else
        Application::Service<Timers>().waiting_.push_back({source, 0, std::move(condition)});
    return source.GetTask();
}

// The subscription shares ownership of the call, so it can still be dropped after the call has
// run. The action is cleared at once because a cancelled entry stays in calls_ until the next
// Update.
Subscription CallLater(float seconds, Action call, TimeKind kind) {
    return Subscription([pending = Application::Service<Timers>().Add(nullptr, seconds, std::move(call), kind)] {
        pending->isCancelled = true;
        pending->action = nullptr;
    });
}

} // namespace platform
