// The nodes that every tree can use.
#pragma once

#include "base/behaviour/Node.h"
#include "base/math/FP.h"

#include <cstdint>

namespace base::behaviour {

// Runs its children in order until one fails.
struct Sequence : Composite<> {
    BEHAVIOUR_NODE(Sequence)
    void Enter() override { current_ = 0; }
    Status Update() override;

private:
    int32_t current_ = 0;
};

// Runs its children in order until one doesn't fail.
struct Selector : Composite<> {
    BEHAVIOUR_NODE(Selector)
    void Enter() override { current_ = 0; }
    Status Update() override;

private:
    int32_t current_ = 0;
};

// Runs all children until one ends, and returns that child's status.
struct Parallel : Composite<> {
    BEHAVIOUR_NODE(Parallel)
    Status Update() override;
};

// Runs one child, chosen at random each time.
struct RandomChild : Composite<> {
    BEHAVIOUR_NODE(RandomChild)
    void Enter() override;
    Status Update() override { return RunChild(current_); }

private:
    int32_t current_ = 0;
};

// Repeats its child regardless of its status, at most once a step.
struct Loop : Decorator<> {
    int32_t Count = 0; // 0: for ever
    BEHAVIOUR_NODE(Loop, Count)
    void Enter() override { done_ = 0; }
    Status Decorate(Status child) override;

private:
    int32_t done_ = 0;
};

// Repeats its child until it succeeds.
struct Until : Decorator<> {
    BEHAVIOUR_NODE(Until)
    Status Decorate(Status child) override { return child == Status::Success ? Status::Success : Status::Running; }
};

struct Not : Decorator<> {
    BEHAVIOUR_NODE(Not)
    Status Decorate(Status child) override { return child == Status::Failure; }
};

struct Wait : NodeOn<> {
    FP Seconds;
    BEHAVIOUR_NODE(Wait, Seconds)
    void Enter() override;
    Status Update() override;

private:
    FP end_;
};

// `If` and `Do` in tree files.
struct If : NodeOn<> {
    BEHAVIOUR_NODE(If)
    Status Update() override;
};

} // namespace base::behaviour
