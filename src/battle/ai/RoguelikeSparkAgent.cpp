/*
 * Keeps the values that the tree of a skill or effect passes between its nodes by slot number.
 */
#include "battle/ai/RoguelikeSparkAgent.h"

#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/HumanBody.h"
#include "battle/sparks/Spark.h"
#include "engine/movement/Rigidbody.h"

namespace battle {

Maybe<Rigidbody> SAgentTarget::Rigidbody() const {
    // Looked up anew on each call, so the target stores only an index.
    return creature->humanBody->GetPartWithIndex(bodyIndex);
}

RoguelikeSparkAgent::RoguelikeSparkAgent() = default;
RoguelikeSparkAgent::~RoguelikeSparkAgent() = default;

void RoguelikeSparkAgent::SaveSlot(int32_t index, Value value) {
    slots_[index] = std::move(value);
}
const Value* RoguelikeSparkAgent::GetFromSlot(int32_t index) const {
    return slots_.Find(index);
}

} // namespace battle
