// The tree of a skill or an effect, which steers it.
#pragma once

#include "battle/ai/BehaviorTree.h"

namespace battle {

class RoguelikeSparkAgent;

class SparkBehaviorTree final : public BehaviorTree {
public:
    Maybe<RoguelikeSparkAgent> SparkAgent() const; // none until a tree was loaded
    using BehaviorTree::SendEvent;
    void SendEvent(SparkEvent eventName) { SendEvent(static_cast<int32_t>(eventName)); }

private:
    Ref<RoguelikeBaseAgent> MakeAgent() override;
};

} // namespace battle
