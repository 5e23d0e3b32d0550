// Runs the tree of a skill or an effect.
#pragma once

#include "base/Value.h"
#include "base/math/FPVector3.h"
#include "battle/ai/RoguelikeBaseAgent.h"

namespace engine {
class Rigidbody;
}

namespace battle {

// The values that such a tree keeps in its slots: a creature with the index of a body part,
struct SAgentTarget {
    Ref<BattleCreature> creature;
    int32_t bodyIndex = 0;
    bool operator==(const SAgentTarget&) const = default;
    Maybe<engine::Rigidbody> Rigidbody() const;
};
// or a position with a direction.
struct SAgentCoordinate {
    FPVector3 position;
    FPVector3 forward;
    bool operator==(const SAgentCoordinate&) const = default;
};

class RoguelikeSparkAgent final : public RoguelikeBaseAgent {
public:
    Ref<Spark> spark;

    RoguelikeSparkAgent();
    ~RoguelikeSparkAgent() override;

    void SaveSlot(int32_t index, Value value);
    const Value* GetFromSlot(int32_t index) const; // null if the slot is empty

    BEHAVIOUR_AGENT(RoguelikeSparkAgent, RoguelikeBaseAgent)

private:
    OrderedMap<int32_t, Value> slots_;
};

} // namespace battle
