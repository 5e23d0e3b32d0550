/*
 * Creates the ActorData of a creature on first use and keeps it by the creature's ID.
 */
#include "battle/ai/RoguelikeGuideAgent.h"

#include "battle/creatures/BattleCreature.h"

namespace battle {

Ref<ActorData> RoguelikeGuideAgent::GetActorData(BattleCreature* creature) {
    Ref<ActorData>& known = actorDatas_[creature->ID];
    if (!known) known = Make<ActorData>(creature);
    return known;
}

} // namespace battle
