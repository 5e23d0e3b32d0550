#include "base/behaviour/Nodes.h"

#include "base/behaviour/Tree.h"
#include "base/behaviour/Workspace.h"

namespace base::behaviour {

Status Sequence::Update() {
    for (; current_ < ChildCount(); current_++) {
        const Status child = RunChild(current_);
        if (child != Status::Success) return child;
    }
    return Status::Success;
}

Status Selector::Update() {
    for (; current_ < ChildCount(); current_++) {
        const Status child = RunChild(current_);
        if (child != Status::Failure) return child;
    }
    return Status::Failure;
}

Status Parallel::Update() {
    for (int32_t i = 0; i < ChildCount(); i++) {
        const Status child = RunChild(i);
        if (child != Status::Running) return child;
    }
    return Status::Running;
}

void RandomChild::Enter() {
    current_ = Services().Random(ChildCount());
}

Status Loop::Decorate(Status) {
    done_++;
    return Count > 0 && done_ >= Count ? Status::Success : Status::Running;
}

void Wait::Enter() {
    end_ = Services().Clock() + Seconds;
}

Status Wait::Update() {
    return Services().Clock() >= end_ ? Status::Success : Status::Running;
}

Status If::Update() {
    return run_->GetEntry(index_).comparison->Test(*agent);
}

} // namespace base::behaviour
