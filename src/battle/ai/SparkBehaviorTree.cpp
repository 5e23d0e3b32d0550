/*
 * Gives the tree of a skill or effect an agent that refers to the Spark on the same actor, where
 * its nodes can find it.
 */
#include "battle/ai/SparkBehaviorTree.h"

#include "battle/ai/RoguelikeSparkAgent.h"
#include "battle/sparks/Spark.h"
#include "engine/core/Actor.h"

namespace battle {

Ref<RoguelikeBaseAgent> SparkBehaviorTree::MakeAgent() {
    const Ref<RoguelikeSparkAgent> agent = Make<RoguelikeSparkAgent>();
    agent->spark = actor->GetComponent<Spark>().Get();
    return agent;
}

Maybe<RoguelikeSparkAgent> SparkBehaviorTree::SparkAgent() const {
    return static_cast<RoguelikeSparkAgent*>(Agent());
}

} // namespace battle
