// Runs the tree of a creature.
#pragma once

#include "battle/ai/ActorData.h"
#include "battle/ai/RoguelikeBaseAgent.h"

namespace battle {

class RoguelikeCreatureAgent final : public RoguelikeBaseAgent {
public:
    const Ref<battle::ActorData> ActorData = Make<battle::ActorData>();

    BEHAVIOUR_AGENT(RoguelikeCreatureAgent, RoguelikeBaseAgent)
};

} // namespace battle
