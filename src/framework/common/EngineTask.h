// A frame-stepped coroutine that plain objects can start, pause, stop and await (see base/Routine.h).
//
//   Ref<EngineTask> fly = Make<EngineTask>(FlyToBag(item), true, this);    the first step runs here
//   fly->Finished.Add([](bool manual) { ... });                            true when it was stopped or threw
//   co_await fly->Completed();
//
// It keeps running when its handle is dropped. A task with an owner ends with that owner, without raising Finished.
#pragma once

#include "base/Multicast.h"
#include "base/Routine.h"
#include "base/Task.h"
#include "framework/common/MonoSingleton.h"

#include <memory>
#include <vector>

namespace framework {

// Hosts the routines of all tasks; destroying it stops them without raising Finished.
class TaskManager final : public MonoSingleton<TaskManager> {};

class EngineTask final : public base::Object {
public:
    EngineTask(base::Routine c, bool autoStart, base::Object* owner = nullptr);

    void Start();
    // The routine doesn't advance again, and Finished is raised at its next resumption. Start continues it where it
    // stopped.
    void Stop();
    void Pause() { isPaused_ = true; }
    void Unpause() { isPaused_ = false; }

    bool Running() const { return isRunning_; }
    bool Paused() const { return isPaused_; }
    bool IsCompleted() const { return !isRunning_; }

    base::Multicast<bool> Finished;
    base::Task<> Completed();

private:
    static base::Routine Host(base::Ref<EngineTask> self);
    // False when there are no more steps.
    bool Advance();
    void ResumeWaiting();

    base::Routine routine_;
    base::WeakRef<base::Object> owner_;
    bool hasOwner_;
    base::WeakRef<base::RoutineHandle> host_;
    int32_t hostNumber_ = 0; // of the wrapper that runs the routine now
    bool isAdvancing_ = false;
    bool isRunning_ = false;
    bool isPaused_ = false;
    bool isStopped_ = false;
    std::vector<base::TaskSource<>> waiting_;
};

// A list of tasks that can be polled for completion.
class TaskGroup {
public:
    void AddTask(base::Ref<EngineTask> task) { subTasks_.push_back(std::move(task)); }
    bool IsFinished();

private:
    std::vector<base::Ref<EngineTask>> subTasks_;
};

// Several routines on one behaviour, and one that ends when all have:
//
//   RoutineJoin join(*this);
//   join.StartSubtask(FlyGold());
//   join.StartSubtask(FlyExp());
//   co_yield Wait::For(join.WaitForAll());
class RoutineJoin {
public:
    explicit RoutineJoin(platform::Behaviour& owningComponent) : owner_(owningComponent) {}
    void StartSubtask(base::Routine routine) { subTasks_->push_back(owner_.StartRoutine(std::move(routine))); }
    // Also waits for subtasks that are started later.
    base::Ref<base::RoutineHandle> WaitForAll();

private:
    using Handles = std::vector<base::Ref<base::RoutineHandle>>;

    platform::Behaviour& owner_;
    std::shared_ptr<Handles> subTasks_ = std::make_shared<Handles>(); // the wait may outlast the join
};

} // namespace framework
