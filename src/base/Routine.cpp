/*
 * Steps coroutines until each reaches its next wait, and keeps the unfinished ones in a list in
 * starting order. Start runs the first step at once; later steps come from Update for frame, time,
 * routine and condition waits, and from Resume for the other two kinds. Both go through Advance,
 * which stores the new wait. Finished handles stay listed until no step or loop is active.
 */
#include "base/Routine.h"

#include "base/EngineLog.h"

#include <algorithm>

namespace base {

Ref<RoutineHandle> RoutineRunner::Start(Routine routine) {
    auto handle = Make<RoutineHandle>();
    handle->routine_ = std::move(routine);
    Advance(*handle);
    if (!handle->isDone_) running_.push_back(handle);
    return handle;
}

void RoutineRunner::StopAll() {
    for (const auto& handle : running_) handle->Stop();
    DropDone();
}

void RoutineRunner::Advance(RoutineHandle& handle) {
    const Ref<RoutineHandle> hold(&handle);
    depth_++;
    try {
        if (!handle.routine_.MoveNext()) handle.isDone_ = true;
    } catch (...) {
        handle.isDone_ = true;
        EngineLog::CurrentException("A routine failed");
    }
    depth_--;
    // A routine that stopped itself keeps its old wait, as it is not resumed again.
    if (handle.isDone_) return;
    handle.wait_ = handle.routine_.Current();
    handle.secondsLeft_ = handle.wait_.seconds;
}

void RoutineRunner::Update(float scaledSeconds, float realSeconds) {
    const size_t count = running_.size(); // newer routines have already run their first step
    depth_++;
    for (size_t i = 0; i < count && i < running_.size(); i++) {
        // The copied reference stays valid if a step starts another routine and the vector
        // reallocates.
        const Ref<RoutineHandle> handle = running_[i];
        if (handle->isDone_) continue;
        switch (handle->wait_.kind) {
        case Wait::Kind::NextFrame: break;
        case Wait::Kind::Seconds:
        case Wait::Kind::RealSeconds:
            // With Seconds(0.25f) and frames of 0.125, the first update leaves 0.125 and the
            // second 0, which resumes the routine.
            handle->secondsLeft_ -= handle->wait_.kind == Wait::Kind::Seconds ? scaledSeconds : realSeconds;
            if (handle->secondsLeft_ > 0) continue;
            break;
        case Wait::Kind::Routine:
            if (handle->wait_.other && !handle->wait_.other->IsDone()) continue;
            break;
        case Wait::Kind::Condition:
            if (!IsMet(*handle)) continue;
            break;
        default: continue;
        }
        Advance(*handle);
    }
    depth_--;
    DropDone();
}

// An exception in the condition ends the routine.
bool RoutineRunner::IsMet(RoutineHandle& handle) {
    try {
        return handle.wait_.condition();
    } catch (...) {
        handle.isDone_ = true;
        EngineLog::CurrentException("A routine's condition failed");
        return false;
    }
}

void RoutineRunner::Resume(Wait::Kind kind) {
    const size_t count = running_.size();
    depth_++;
    for (size_t i = 0; i < count && i < running_.size(); i++) {
        const Ref<RoutineHandle> handle = running_[i];
        if (!handle->isDone_ && handle->wait_.kind == kind) Advance(*handle);
    }
    depth_--;
    DropDone();
}

void RoutineRunner::DropDone() {
    // Erasing at a greater depth would shift the indices of a loop that is still running.
    if (depth_ == 0) std::erase_if(running_, [](const auto& handle) { return handle->IsDone(); });
}

} // namespace base
