// Runs the behaviour tree of a creature.
#pragma once

#include "battle/ai/BehaviorTree.h"

namespace battle {

class RoguelikeCreatureAgent;
enum class CreatureEvent : int32_t;

class CreatureBehaviorTree final : public BehaviorTree {
public:
    Maybe<RoguelikeCreatureAgent> CreatureAgent() const; // null until a tree was loaded
    using BehaviorTree::SendEvent;
    void SendEvent(CreatureEvent eventName) { SendEvent(static_cast<int32_t>(eventName)); }

private:
    Ref<RoguelikeBaseAgent> MakeAgent() override;
};

} // namespace battle
