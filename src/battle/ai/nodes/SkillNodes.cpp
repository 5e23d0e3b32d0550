// Nodes that use a creature's skills.
#include "base/behaviour/Workspace.h"
#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/ai/nodes/SkillUse.h"
#include "battle/creatures/CreatureSkill.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/ObjectValue.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle::nodes {

namespace {

// Hands the whole life of one skill to SkillUse: Enter starts it, Update polls it and Exit ends
// it. If the skill device refuses the skill, Begin clears the running flag again, so the first
// Update already returns Success.
struct AttackOffset : CreatureNode {
    int32_t SkillSlot = 0; // index among its skills
    bool UserTargetTransform = false;
    BEHAVIOUR_NODE(AttackOffset, SkillSlot, UserTargetTransform)
    void Enter() override { skill_.Begin(agent->ActorData, SkillSlot, UserTargetTransform); }
    Status Update() override { return skill_.IsRunning() ? Status::Running : Status::Success; }
    // Aborts the skill when the node is left early. After a normal end the skill no longer counts
    // as running, and this just drops the actor.
    void Exit(Status) override { skill_.End(); }

private:
    SkillUse skill_;
};

// Succeeds in the same step, whether or not there was a skill to abort.
struct BreakSkill : CreatureNode {
    BEHAVIOUR_NODE(BreakSkill)
    Status Update() override {
        AbortMoves(Creature());
        return true;
    }
};

// Starts an effect by message instead of through the skill device. Nothing here waits for the
// effect or learns how it went, so the node succeeds at once.
struct UseEffect : CreatureNode {
    int32_t EffectID = 0;
    battle::EffectBornPos EffectBornPos = battle::EffectBornPos::OwnerPos;
    UseEffectTarget EffectTarget = UseEffectTarget::Self;
    BEHAVIOUR_NODE(UseEffect, EffectID, EffectBornPos, EffectTarget)
    Status Update() override {
        const Ref<SkillArgument> argument = Make<SkillArgument>();
        argument->parentPose = Creature()->transform;
        argument->startOffset = FPVector3(); // starts at the creature,
        argument->angleOffset = 0;           // in its direction
        // LastFound takes over the actor's current target. Any other value aims at the position of
        // the creature's own main body.
        argument->target = EffectTarget == UseEffectTarget::LastFound
                               ? Actor().GetTarget()
                               : SparkTarget(Creature()->humanBody->MainRigidbody()->transform->Position());
        GameSystemManager::SendMessage(GameEventDef::UseSkill, EffectID, SkillGroupType::Effect, Creature(), argument);
        return true;
    }
};

// Conditions.

struct CanUseSkill : CreatureNode {
    BEHAVIOUR_NODE(CanUseSkill)
    Status Update() override { return Actor().CanUseSkill(); }
};
struct DoesWeaponAcceptMove : CreatureNode {
    BEHAVIOUR_NODE(DoesWeaponAcceptMove)
    Status Update() override { return Actor().DoesWeaponAcceptMove(); }
};
struct IsAccptingMovingInput : CreatureNode {
    // Fails for a creature without a player, because Player() is null there.
    BEHAVIOUR_NODE(IsAccptingMovingInput)
    Status Update() override { return Player() && Player()->IsAcceptingMovingInput(); }
};
struct IsAutoAttacking : CreatureNode {
    BEHAVIOUR_NODE(IsAutoAttacking)
    Status Update() override { return Actor().IsAutoAttacking(); }
};
struct IsAvailableDistance : CreatureNode {
    BEHAVIOUR_NODE(IsAvailableDistance)
    Status Update() override { return Actor().IsAvailableDistance(); }
};
struct IsMoving : CreatureNode {
    BEHAVIOUR_NODE(IsMoving)
    Status Update() override { return Actor().IsMoving(); }
};
// Smash and Special each have their own check in playerSkill. The other skill types fail, as does
// a creature without a player.
struct HasPowerOrAngerUsingSkill : CreatureNode {
    UseSkillType SkillType = UseSkillType::Smash;
    BEHAVIOUR_NODE(HasPowerOrAngerUsingSkill, SkillType)
    Status Update() override {
        if (!Player()) return false;
        if (SkillType == UseSkillType::Smash) return Player()->playerSkill->CanUseSmash();
        return SkillType == UseSkillType::Special && Player()->playerSkill->CanUseSpecial();
    }
};

// Player heroes.

struct PlayerAttack : CreatureNode {
    bool StopWhenAttackDone = false; // a single attack instead of continuous attacks
    BEHAVIOUR_NODE(PlayerAttack, StopWhenAttackDone)

    void Enter() override {
        AbortMoves(Creature());
        // The same node object can be entered again. With old flags, a second run would skip the
        // start in UpdateOneAttack and report success at once.
        hasBegun_ = hasFinished_ = false;
    }
    Status Update() override {
        // The single attack is started once and then watched. The continuous mode below calls
        // PlayerAttack at every Update and lets OnUpdatePlayerAttack decide the status.
        if (StopWhenAttackDone) return UpdateOneAttack();
        Actor().PlayerAttack();
        return Actor().OnUpdatePlayerAttack();
    }
    void Exit(Status) override {
        Actor().PlayerStopAttack();
        // The listener captures this node, so it must not stay on the skill device after the node
        // is left.
        Creature()->skillDevice->SetAttackFinishedListener(nullptr);
    }

private:
    Status UpdateOneAttack() {
        CreatureSkill* skills = Creature()->skillDevice;
        if (!hasBegun_) {
            hasBegun_ = true;
            // Set before PlayerAttack, so that an end signalled from within that call is noticed
            // too.
            skills->SetAttackFinishedListener([this] { hasFinished_ = true; });
            Actor().PlayerAttack();
            // Auto attack is ended right after the start, which keeps this to the single attack
            // that was asked for.
            skills->EndAutoAttack();
            // No attack is under way, so the start failed and there is nothing to wait for.
            if (!skills->IsAttacking()) return false;
        }
        // Tested before the target, so an attack that finishes as its target becomes unavailable
        // still counts as success. Losing the target in the middle of the attack is a failure.
        if (hasFinished_ || !skills->IsAttacking()) return true;
        return Actor().IsAvailableTarget() ? Status::Running : Status::Failure;
    }

    bool hasBegun_ = false;
    bool hasFinished_ = false;
};

// Returns control to the player.
struct PlayerStopAttack : CreatureNode {
    // The work is done in Exit, when the node is left. The attack is stopped before the tree is
    // switched off, and the flags are cleared last, if the creature has a tree.
    BEHAVIOUR_NODE(PlayerStopAttack)
    void Exit(Status) override {
        Actor().PlayerStopAttack();
        Creature()->EnableBehaviorTree(false);
        if (Creature()->behaviorTree) Creature()->behaviorTree->ClearFlags();
    }
};

// Repeats an attack or skill until useSkillCount reaches Count. For skills UpdateSkill raises the
// counter itself; for attacks this node only reads it, and the end of a combo is reported to
// ActorData through Listener().
struct PlayerUseSkill : CreatureNode {
    UseSkillType SkillType = UseSkillType::Attack;
    int32_t Count = 1; // number of attack combos or skill uses
    BEHAVIOUR_NODE(PlayerUseSkill, SkillType, Count)

    void Enter() override {
        // The counter belongs to the actor and outlives this node, so each run has to start it
        // from zero.
        Actor().AgentVariables.useSkillCount = 0;
        Creature()->skillDevice->AddLastAttackFinishedListener(Listener());
        hasEnded_ = nullptr;
    }
    Status Update() override {
        if (!Player()) return false;
        return SkillType == UseSkillType::Attack ? UpdateAttack() : UpdateSkill();
    }
    void Exit(Status) override {
        Creature()->skillDevice->RemoveLastAttackFinishedListener(Listener());
        Actor().PlayerStopAttack();
        hasEnded_ = nullptr;
    }

private:
    // Enter and Exit both build the action here, from the same method and actor, so that the one
    // removed matches the one added.
    Action Listener() const { return Bind<&ActorData::OnLastAttackFinishedListener>(&Actor()); }

    Status UpdateAttack() {
        // Checked before attacking, so a Count of 0 succeeds without an attack.
        if (Actor().AgentVariables.useSkillCount >= Count) return true;
        Actor().PlayerAttack();
        return Actor().OnUpdatePlayerAttack();
    }

    // Uses the skills one after another. With Count = 2, the first Update uses the skill and sets
    // the counter to 1; later ones return Running until that skill has ended. Then the second use
    // sets it to 2, and once that has ended too the node succeeds.
    Status UpdateSkill() {
        if (hasEnded_ && !hasEnded_->Value) return Status::Running;
        int32_t& used = Actor().AgentVariables.useSkillCount;
        if (used >= Count) return true;
        // Each use gets a flag of its own, made before Use() because the callback there captures
        // it. The end of an earlier skill therefore can't be mistaken for the end of this one.
        hasEnded_ = Make<ObjectValue<bool>>(false);
        if (!Use()) return false;
        used++;
        return Status::Running;
    }

    bool Use() const {
        const Ref<SkillArgument> argument = Make<SkillArgument>();
        argument->forbidPlayersBehaviorControl = true; // because this tree uses the skill
        // Captures the shared flag and not the node, so the callback stays valid when the skill is
        // destroyed after Exit has reset hasEnded_.
        argument->onDestroy.Add([ended = hasEnded_](Spark*) { ended->Value = true; });
        switch (SkillType) {
        case UseSkillType::Smash: return Player()->playerSkill->UseSmashSkill(argument);
        case UseSkillType::Special: return Player()->playerSkill->UseSpecialSkill(argument);
        case UseSkillType::Dodge: return Creature()->skillDevice->Roll(Creature()->transform->Forward(), argument);
        // Attacks go through UpdateAttack and don't get here.
        case UseSkillType::Attack: break;
        }
        return false;
    }

    Ref<ObjectValue<bool>> hasEnded_; // whether the last used skill has ended
};

} // namespace

// The nodes are in an unnamed namespace, so this list is the one place where they can be
// registered. A new node must be added here before a tree can use it.
void RegisterSkillNodes(Workspace& trees) {
    trees.Register<AttackOffset, BreakSkill, UseEffect, CanUseSkill, DoesWeaponAcceptMove, IsAccptingMovingInput,
                   IsAutoAttacking, IsAvailableDistance, IsMoving, HasPowerOrAngerUsingSkill, PlayerAttack,
                   PlayerStopAttack, PlayerUseSkill>();
}

} // namespace battle::nodes
