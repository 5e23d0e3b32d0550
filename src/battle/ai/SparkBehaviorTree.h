// Runs the behaviour tree that controls a skill or an effect.
#pragma once

#include "battle/ai/BehaviorTree.h"

namespace battle {

class RoguelikeSparkAgent;

class SparkBehaviorTree final : public BehaviorTree {
public:
    Maybe<RoguelikeSparkAgent> SparkAgent() const; // null until a tree was loaded
    using BehaviorTree::SendEvent;
    void SendEvent(SparkEvent eventName) { SendEvent(static_cast<int32_t>(eventName)); }

private:
    Ref<RoguelikeBaseAgent> MakeAgent() override;
};

} // namespace battle
