// A skill that a tree lets a creature use, for as long as it lasts.
#pragma once

#include "battle/ai/ActorData.h"

namespace battle::nodes {

class SkillUse {
public:
    // The skill of that index of the creature's own, towards its target. With atBody the target's place of this moment
    // counts, else the one that the tree has set, if it has.
    void Begin(const Ref<ActorData>& actor, int32_t skillIndex, bool atBody);
    bool IsRunning() const { return actor_ && actor_->AgentVariables.usingSkill; }
    // Breaks the skill off if it still runs.
    void End();

private:
    Ref<ActorData> actor_;
};

// Breaks off whatever skill a creature uses.
void AbortMoves(BattleCreature* creature);

} // namespace battle::nodes
