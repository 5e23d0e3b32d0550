// The nodes that every tree can use.
#pragma once

#include "base/behaviour/Node.h"
#include "base/math/FP.h"

#include <cstdint>

namespace base::behaviour {

// Its children in their order, until one fails.
struct Sequence : Composite<> {
    BEHAVIOUR_NODE(Sequence)
    void Enter() override { current_ = 0; }
    Status Update() override;

private:
    int32_t current_ = 0;
};

// Its children in their order, until one doesn't fail.
struct Selector : Composite<> {
    BEHAVIOUR_NODE(Selector)
    void Enter() override { current_ = 0; }
    Status Update() override;

private:
    int32_t current_ = 0;
};

// All its children side by side, until the first of them ends; what it answers.
struct Parallel : Composite<> {
    BEHAVIOUR_NODE(Parallel)
    Status Update() override;
};

// One of its children, drawn anew each time.
struct RandomChild : Composite<> {
    BEHAVIOUR_NODE(RandomChild)
    void Enter() override;
    Status Update() override { return RunChild(current_); }

private:
    int32_t current_ = 0;
};

// Its child again and again, whatever it answers; once a step at most.
struct Loop : Decorator<> {
    int32_t Count = 0; // 0: for ever
    BEHAVIOUR_NODE(Loop, Count)
    void Enter() override { done_ = 0; }
    Status Decorate(Status child) override;

private:
    int32_t done_ = 0;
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
