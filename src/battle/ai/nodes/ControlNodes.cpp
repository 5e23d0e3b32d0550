// Nodes for random choices and timing.
#include "base/behaviour/Workspace.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/util/GameUtils.h"
#include "battle/util/Shuffle.h"
#include "config/records/RoleDefine.h"
#include "engine/shell/GameTime.h"

#include <numeric>

namespace battle::nodes {

namespace {

// Draws a time between `min` and `max` milliseconds; returns seconds.
FP DrawSeconds(RandomSourceType source, int32_t min, int32_t max) {
    // Dividing by 1000 turns the drawn milliseconds into seconds: a draw of 2000 gives 2.
    return RandomExtensions::Random({-1, source}, min, max) / 1000;
}

struct RandomWait : BattleNode {
    int32_t RandomWaitMin = 0;
    int32_t RandomWaitMax = 0;
    BEHAVIOUR_NODE(RandomWait, RandomWaitMin, RandomWaitMax)

    void Enter() override {
        // Draws anew on each entry, so a wait inside a loop differs from round to round. The
        // elapsed time has to restart with it.
        wait_ = DrawSeconds(RandomSourceType::RandomWaitTask, RandomWaitMin, RandomWaitMax);
        passed_ = 0;
    }
    Status Update() override {
        // The tree's speed scales the elapsed time, not the target: at speed 2, a wait of 3
        // seconds is over after 1.5 seconds of AI time.
        passed_ += GameTime::AIDeltaTime() * TreeSpeedOf(*agent);
        return passed_ >= wait_ ? Status::Success : Status::Running;
    }

private:
    FP wait_;
    FP passed_;
};

// Repeats its child until the time is over.
struct RandomTime : behaviour::Decorator<RoguelikeBaseAgent> {
    int32_t Min = 0;
    int32_t Max = 0;
    BEHAVIOUR_NODE(RandomTime, Min, Max)

    void Enter() override {
        // Stores an absolute end on the game clock. Unlike RandomWait, the tree's speed has no
        // influence on it.
        end_ = GameTime::Time();
        end_ += DrawSeconds(RandomSourceType::RandomTime, Min, Max);
    }
    // The child's result is ignored, so a failing child is repeated too and the node itself never
    // fails.
    Status Decorate(Status) override { return GameTime::Time() >= end_ ? Status::Success : Status::Running; }

private:
    FP end_;
};

struct LoopRandomCount : behaviour::Decorator<RoguelikeBaseAgent> {
    int32_t Min = 1;
    int32_t Max = 1;
    BEHAVIOUR_NODE(LoopRandomCount, Min, Max)

    void Enter() override { left_ = RandomExtensions::Range({-1, RandomSourceType::LoopRandomCount}, Min, Max + 1); }
    // Decrements before testing. A draw of 3 gives Running at 2 and at 1, then Success at 0, so
    // the third call ends the loop. A draw of 0 or less still lets the child run once.
    Status Decorate(Status) override { return --left_ > 0 ? Status::Running : Status::Success; }

private:
    int32_t left_ = 0;
};

// Runs its children in random order until one doesn't fail.
struct RandomSelector : behaviour::Composite<RoguelikeBaseAgent> {
    BEHAVIOUR_NODE(RandomSelector)

    void Enter() override {
        current_ = 0;
        order_.resize(static_cast<size_t>(ChildCount()));
        // Refills the child indices from 0, so the order of an earlier run doesn't carry over.
        std::iota(order_.begin(), order_.end(), 0);
        // Each pass draws from the part that is still open and leaves the places before i alone.
        // With three children the spans hold 3, 2 and 1 indices.
        for (size_t i = 0; i < order_.size(); i++)
            DrawFirst({-1, RandomSourceType::RandomSelector}, std::span(order_).subspan(i));
    }
    Status Update() override {
        // The loop has no start value on purpose: current_ survives between updates, so a running
        // child is resumed and the ones that failed before it aren't tried again.
        for (; current_ < order_.size(); current_++) {
            const Status child = RunChild(order_[current_]);
            if (child != Status::Failure) return child;
        }
        return Status::Failure;
    }

private:
    std::vector<int32_t> order_;
    size_t current_ = 0;
};

// A phase in which the creature is weakened; each hit extends it.
struct Weaken : CreatureNode {
    int32_t Min = 0;
    int32_t Max = 0;
    FP Multiple = 1; // factor for the maximum duration
    BEHAVIOUR_NODE(Weaken, Min, Max, Multiple)

    void Enter() override {
        wait_ = DrawSeconds(RandomSourceType::Weaken, Min, Max);
        // The limit comes from the first draw and stays fixed: a wait of 2 with a Multiple of 1.5
        // can grow to 3. With the default of 1, hits add nothing.
        longest_ = wait_ * Multiple;
        passed_ = 0;
        listening_ = Creature()->onGetDamageEvent.Subscribe([this](FP damage, int32_t attributes) {
            // Hits without damage and damage over time don't extend the phase; otherwise a lasting
            // effect could hold it open up to the limit.
            if (damage == 0 || GameUtils::HasDamageAttribute(attributes, DamageAttribute::Dot)) return;
            // Extends the total, not the remainder, as passed_ keeps running. With a wait of 2, a
            // HitComeTime of 0.5 and a limit of 2.8, the first hit gives 2.5 and the second 2.8.
            wait_ = base::Min(wait_ + Creature()->externalCfg->HitComeTime, longest_);
        });
    }
    Status Update() override {
        passed_ += GameTime::AIDeltaTime() * TreeSpeedOf(*agent);
        return passed_ >= wait_ ? Status::Success : Status::Running;
    }
    // Drops the handler, which captures this node, so that hits outside the phase no longer change
    // wait_.
    void Exit(Status) override { listening_ = {}; }

private:
    FP wait_;
    FP longest_;
    FP passed_;
    Subscription listening_;
};

} // namespace

void RegisterControlNodes(Workspace& trees) {
    trees.Register<RandomWait, RandomTime, LoopRandomCount, RandomSelector, Weaken>();
}

} // namespace battle::nodes
