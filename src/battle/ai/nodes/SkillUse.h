// A skill use that a tree node started.
#pragma once

#include "battle/ai/ActorData.h"

namespace battle::nodes {

class SkillUse {
public:
    // Uses the creature's skill with this index on its target. `atBody` aims at the target's current position,
    // otherwise the position set by the tree has priority.
    void Begin(const Ref<ActorData>& actor, int32_t skillIndex, bool atBody);
    bool IsRunning() const { return actor_ && actor_->AgentVariables.usingSkill; }
    // Aborts the skill if it is still running.
    void End();

private:
    Ref<ActorData> actor_;
};

// Aborts all skills that the creature is using.
void AbortMoves(BattleCreature* creature);

} // namespace battle::nodes
