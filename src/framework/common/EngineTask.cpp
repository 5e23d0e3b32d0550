/*
 * Runs a coroutine inside a host routine of the TaskManager and lets others await its end. Host
 * advances the coroutine and passes on what it waits for until it ends, fails or is stopped, then
 * raises Finished and completes the waiting tasks. Each new host gets a number, so an older one
 * that is destroyed late can't end a restarted task.
 */
#include "framework/common/EngineTask.h"

#include "base/EngineLog.h"
#include "base/Subscription.h"

namespace framework {

using base::Ref;
using base::Routine;
using base::Wait;

EngineTask::EngineTask(Routine c, bool autoStart, base::Object* owner)
    : routine_(std::move(c)), owner_(owner), hasOwner_(owner != nullptr) {
    if (autoStart) Start();
}

void EngineTask::Start() {
    // A coroutine that stops and restarts itself is still inside its host's loop, which simply
    // carries on once the flag is set again.
    if (std::exchange(isRunning_, true) || isAdvancing_) return;
    if (host_) host_->Stop(); // it may still be in the wait during which it was stopped
    const int32_t number = ++hostNumber_;
    const Ref<base::RoutineHandle> host = TaskManager::Instance().StartRoutine(Host(this));
    // If the task was restarted during StartRoutine, a newer host is already stored and must stay.
    if (number == hostNumber_) host_ = host.Get();
}

void EngineTask::Stop() {
    isStopped_ = true;
    isRunning_ = false;
}

bool EngineTask::Advance() {
    isAdvancing_ = true;
    bool hasMore = false;
    try {
        hasMore = routine_.MoveNext();
    } catch (...) {
        base::EngineLog::CurrentException("A task failed");
        isStopped_ = true; // it was interrupted
    }
    isAdvancing_ = false;
    return hasMore;
}

Routine EngineTask::Host(Ref<EngineTask> self) {
    // Runs when the coroutine is destroyed, including when the host is destroyed. Awaiting tasks are then cancelled.
    const base::Subscription onEnd([self, number = self->hostNumber_] {
        if (number != self->hostNumber_) return;
        self->isRunning_ = false;
        self->waiting_.clear();
    });
    while (self->isRunning_) {
        if (self->hasOwner_ && !self->owner_) {
            self->isRunning_ = false;
            self->ResumeWaiting();
            co_return;
        }
        if (self->isPaused_)
            co_yield Wait::NextFrame();
        else if (self->Advance())
            co_yield self->routine_.Current();
        else
            self->isRunning_ = false;
    }
    self->Finished.RaiseSafely(self->isStopped_);
    self->ResumeWaiting();
}

void EngineTask::ResumeWaiting() {
    // The list is emptied first, so code resumed here can change waiting_ during the loop.
    for (const auto& source : std::exchange(waiting_, {})) source.Complete();
}

base::Task<> EngineTask::Completed() {
    base::TaskSource<> source;
    if (IsCompleted())
        source.Complete();
    else
        waiting_.push_back(source);
    return source.GetTask();
}

// Stops at the last task that still runs; finished ones before it stay listed until then.
bool TaskGroup::IsFinished() {
    while (!subTasks_.empty() && !subTasks_.back()->Running()) subTasks_.pop_back();
    return subTasks_.empty();
}

Ref<base::RoutineHandle> RoutineJoin::WaitForAll() {
    // Passed as a parameter because the coroutine keeps its parameters, while captures would die
    // with the lambda.
    return owner_.StartRoutine([](std::shared_ptr<Handles> tasks) -> Routine {
        for (size_t i = 0; i < tasks->size(); i++)
            while (!(*tasks)[i]->IsDone()) co_yield Wait::NextFrame();
    }(subTasks_));
}

} // namespace framework
