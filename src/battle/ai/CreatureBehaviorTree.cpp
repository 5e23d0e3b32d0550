/*
 * Gives the tree of a creature an agent that refers to the BattleCreature on the same actor, so
 * that nodes reach their creature through its ActorData.
 */
#include "battle/ai/CreatureBehaviorTree.h"

#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/creatures/BattleCreature.h"
#include "engine/core/Actor.h"

namespace battle {

Ref<RoguelikeBaseAgent> CreatureBehaviorTree::MakeAgent() {
    const Ref<RoguelikeCreatureAgent> agent = Make<RoguelikeCreatureAgent>();
    agent->ActorData->Creature = actor->GetComponent<BattleCreature>().Get();
    return agent;
}

Maybe<RoguelikeCreatureAgent> CreatureBehaviorTree::CreatureAgent() const {
    return static_cast<RoguelikeCreatureAgent*>(Agent());
}

} // namespace battle
