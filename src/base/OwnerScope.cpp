#include "base/OwnerScope.h"

namespace base {

namespace {

// A coroutine's arguments live as long as its task, so the task ends with the coroutine: an argument may be the handle
// that keeps a window busy.
Task<void> Logged(Task<void> task) {
    Task<void> running = std::move(task);
    try {
        co_await running;
    } catch (...) {
        detail::LogTaskFailure(std::current_exception());
    }
}

} // namespace

void OwnerScope::Run(Task<void> task) {
    std::erase_if(tasks_, [](const Task<void>& one) { return one.IsDone(); });
    tasks_.push_back(Logged(std::move(task)));
}

void OwnerScope::End() {
    life_ = nullptr;
    while (!tasks_.empty()) {
        const Task<void> last = std::move(tasks_.back());
        tasks_.pop_back();
    }
    while (!subscriptions_.empty()) {
        Subscription last = std::move(subscriptions_.back());
        subscriptions_.pop_back();
        last.Cancel();
    }
}

} // namespace base
