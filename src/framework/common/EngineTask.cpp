#include "framework/common/EngineTask.h"

#include "base/EngineLog.h"

namespace framework {

using base::Ref;
using base::Routine;
using base::Wait;

EngineTask::EngineTask(Routine c, bool autoStart, base::Object* owner)
    : routine_(std::move(c)), owner_(owner), hasOwner_(owner != nullptr) {
    if (autoStart) Start();
}

void EngineTask::Start() {
    isRunning_ = true;
    if (std::exchange(isHosted_, true)) return;
    TaskManager::Instance().StartRoutine(Host(this));
}

void EngineTask::Stop() {
    isStopped_ = true;
    isRunning_ = false;
}

bool EngineTask::Advance() {
    try {
        return routine_.MoveNext();
    } catch (...) {
        base::EngineLog::CurrentException("A task failed");
        return false;
    }
}

Routine EngineTask::Host(Ref<EngineTask> self) {
    while (self->isRunning_) {
        if (self->hasOwner_ && !self->owner_) {
            self->isRunning_ = false;
            co_return;
        }
        if (self->isPaused_)
            co_yield Wait::NextFrame();
        else if (self->Advance())
            co_yield self->routine_.Current();
        else
            self->isRunning_ = false;
    }
    self->isHosted_ = false;
    self->Finished.RaiseSafely(self->isStopped_);
    for (const auto& source : std::exchange(self->waiting_, {})) source.Complete();
}

base::Task<> EngineTask::Completed() {
    base::TaskSource<> source;
    if (IsCompleted())
        source.Complete();
    else
        waiting_.push_back(source);
    return source.GetTask();
}

bool TaskGroup::IsFinished() {
    while (!subTasks_.empty() && !subTasks_.back()->Running()) subTasks_.pop_back();
    return subTasks_.empty();
}

Ref<base::RoutineHandle> RoutineJoin::WaitForAll() {
    return owner_.StartRoutine([](std::shared_ptr<Handles> tasks) -> Routine {
        for (size_t i = 0; i < tasks->size(); i++)
            while (!(*tasks)[i]->IsDone()) co_yield Wait::NextFrame();
    }(subTasks_));
}

} // namespace framework
