// Nodes that control a skill or effect and its owner.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/skills/Skill.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"

namespace battle::nodes {

namespace {

struct SkillNode : SparkNode {
protected:
    // Null if the agent's spark isn't a Skill, so callers have to check the result.
    Maybe<Skill> ItsSkill() const { return dynamic_cast<Skill*>(agent->spark.Get()); }
    // Needs an agent that still has its spark; the nodes that act on the owner rely on this.
    BattleCreature* Owner() const { return agent->spark->owner; }
    // Returns the saved position, or that of a map cell.
    FPVector3 PlaceOf(int32_t slot, int32_t x, int32_t z) const {
        // A position saved in the slot has priority. The cell counts only while the slot gives no
        // coordinate.
        if (const std::optional<SAgentCoordinate> saved = CoordinateOf(*agent, slot)) return saved->position;
        return CellPosition(x, z);
    }
};

// The skill.

struct ClearIgnoreList : SkillNode {
    // Does its work in Enter, so once per run, and does nothing if the spark isn't a Skill.
    BEHAVIOUR_NODE(ClearIgnoreList)
    void Enter() override {
        if (const Maybe<Skill> skill = ItsSkill()) skill->ClearIgnoreList();
    }
};
struct EnableIgnoreList : SkillNode {
    bool IsEnabled = true;
    BEHAVIOUR_NODE(EnableIgnoreList, IsEnabled)
    void Enter() override {
        // Switches the attribute and leaves the entries of the list alone; ClearIgnoreList is the
        // node that empties it.
        if (const Maybe<Skill> skill = ItsSkill()) skill->EnableAttribute(SkillAttributes::OpenIgnoreList, IsEnabled);
    }
};
// Works on the spark directly, so unlike the two nodes above it also serves sparks that aren't a
// Skill.
struct EnableNode : SkillNode {
    std::string NodeName;
    bool Show = true;
    BEHAVIOUR_NODE(EnableNode, NodeName, Show)
    Status Update() override {
        if (!agent->spark) return false;
        agent->spark->EnableNodeTempTemporarily(Show, NodeName);
        return true;
    }
};
struct EndSkill : SkillNode {
    battle::EndSkillType EndSkillType = battle::EndSkillType::OnlyEndBehavior;
    BEHAVIOUR_NODE(EndSkill, EndSkillType)
    Status Update() override {
        // Stops the tree's agent for either type. OnlyEndBehavior leaves the skill itself in place
        // without its tree, while EndAll goes on to destroy it.
        agent->SetActive(false);
        if (EndSkillType == battle::EndSkillType::EndAll) agent->spark->DestroySelf(false);
        return true;
    }
};
// Redirects a running skill to what a slot holds. An empty slot fails and leaves the skill's
// target unchanged.
struct ResetSkillTarget : SkillNode {
    int32_t Slot = 0;
    bool LookAtTargetImmediately = false;
    bool Inverse = false;
    BEHAVIOUR_NODE(ResetSkillTarget, Slot, LookAtTargetImmediately, Inverse)
    Status Update() override {
        const std::optional<SAgentCoordinate> place = CoordinateOf(*agent, Slot);
        if (!place) return false;
        // Null if the slot holds a plain position, for example one that SkillFindTarget saved with
        // OnlySavePoint. The skill then gets no creature or body and aims at the position alone.
        const SAgentTarget* target = TargetOf(*agent, Slot);
        agent->spark->SetTarget(target ? target->creature.Get() : nullptr, target ? target->Rigidbody().Get() : nullptr,
                                place->position, LookAtTargetImmediately);
        agent->spark->SetMovement(false, true, Inverse);
        return true;
    }
};
struct SetEffectPosition : SkillNode {
    int32_t Slot = 0;
    int32_t X = 0;
    int32_t Z = 0;
    BEHAVIOUR_NODE(SetEffectPosition, Slot, X, Z)
    Status Update() override {
        if (!agent->spark) return false;
        // Moves the effect at once to the slot's position or, failing that, to the cell (X, Z).
        static_cast<Transform*>(agent->spark->MainBodyInfo())->SetPosition(PlaceOf(Slot, X, Z));
        return true;
    }
};

// Its owner.

struct SetOwenerPosition : SkillNode {
    int32_t Slot = 0;
    int32_t X = 0;
    int32_t Z = 0;
    BEHAVIOUR_NODE(SetOwenerPosition, Slot, X, Z)
    Status Update() override {
        // Places the owner directly. This node doesn't check whether the way there is free or
        // whether the owner can stand there.
        Owner()->transform->SetPosition(PlaceOf(Slot, X, Z));
        return true;
    }
};
struct SetOwnerHeading : SkillNode {
    HeadingType Type = HeadingType::Target;
    int32_t Slot = 0;
    BEHAVIOUR_NODE(SetOwnerHeading, Type, Slot)
    Status Update() override {
        const std::optional<SAgentCoordinate> place = CoordinateOf(*agent, Slot);
        // With another heading type or an empty slot the owner keeps its heading. The node
        // succeeds all the same, so a sequence goes on.
        if (place && Type == HeadingType::Target) Owner()->transform->LookAt(place->position);
        return true;
    }
};
struct PlayOwnerAnim : SkillNode {
    std::string AnimName;
    BEHAVIOUR_NODE(PlayOwnerAnim, AnimName)
    Status Update() override {
        Owner()->PlayAction(AnimName, 1, 0);
        return true;
    }
};
struct ShowBody : SkillNode {
    bool Show = true;
    BEHAVIOUR_NODE(ShowBody, Show)
    Status Update() override {
        Owner()->ShowBody(Show);
        // Buffs are shown and hidden separately, by the owner's ID. Without this call they would
        // not follow the body's visibility.
        GameSystemManager::Get<BuffSubSystem>()->SetVisible(Owner()->ID, Show);
        return true;
    }
};
// Kills in Enter, so it happens once per run however often the node is updated.
struct KillOwner : SkillNode {
    bool TriggerVoice = false;
    bool PlayDeadShows = true;
    BEHAVIOUR_NODE(KillOwner, TriggerVoice, PlayDeadShows)
    void Enter() override { BehaviourTreeUtil::KillCreature(Owner(), TriggerVoice, PlayDeadShows); }
};

} // namespace

// Registers the node types above, which can't be reached from outside this file. A new node has to
// be added to this list.
void RegisterSparkNodes(Workspace& trees) {
    trees.Register<ClearIgnoreList, EnableIgnoreList, EnableNode, EndSkill, ResetSkillTarget, SetEffectPosition,
                   SetOwenerPosition, SetOwnerHeading, PlayOwnerAnim, ShowBody, KillOwner>();
}

} // namespace battle::nodes
