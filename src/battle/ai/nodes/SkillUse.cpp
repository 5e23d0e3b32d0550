/*
 * Starts a creature's skill for a tree node and follows it through the usingSkill flag in the
 * actor's AgentVariables. Begin must come first; End aborts a skill whose flag is still set and
 * then releases the actor.
 */
#include "battle/ai/nodes/SkillUse.h"

#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle::nodes {

void SkillUse::Begin(const Ref<ActorData>& actor, int32_t skillIndex, bool atBody) {
    actor_ = actor;
    const Ref<SkillArgument> argument = Make<SkillArgument>();
    argument->target = actor->GetTarget();
    SparkTarget& target = argument->target;
    // The body's position is projected to the ground: (3, 1.5, 7) becomes (3, 0, 7). Without a
    // body the target stays as the tree set it.
    if ((atBody || !target.position) && target.rigidbody) {
        const FPVector3 position = target.rigidbody->transform->Position();
        target.position = FPVector3(position.x, 0, position.z);
    }
    argument->onDestroy.Add(Bind<&ActorData::OnSkillDestroyed>(actor.Get()));
    const int32_t skillID = actor->Creature->GetSkillIDByIndex(skillIndex);
    // An index without a skill gives -1, which the tree can tell from a refused skill by this
    // flag.
    actor->AgentVariables.skillAvailable = skillID != -1;
    actor->AgentVariables.usingSkill = true; // set before UseSkill, because the skill may end immediately
    if (!actor->Creature->skillDevice->UseSkill(skillID, argument)) actor->AgentVariables.usingSkill = false;
}

void SkillUse::End() {
    // Must run before actor_ is cleared, because IsRunning needs it. A second End does nothing.
    if (IsRunning()) AbortMoves(actor_->Creature);
    actor_ = nullptr;
}

void AbortMoves(BattleCreature* creature) {
    GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(creature, 0, true, false, false);
}

} // namespace battle::nodes
