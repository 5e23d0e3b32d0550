// Nodes for buffs, affixes and displays.
#include "base/behaviour/Workspace.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/AffixeTable.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/sparks/Spark.h"

namespace battle::nodes {

namespace {

// The count is a lower bound: with a count of 2, one buff fails the test, while two or three pass
// it. The creature must not be null, because its ID is read for the lookup.
bool HasBuffs(const BattleCreature* creature, int32_t buffID, int32_t count) {
    return GameSystemManager::Get<BuffSubSystem>()->GetSameBuffCount(creature->ID, buffID) >= count;
}

struct AddBuff : CreatureNode {
    int32_t BuffID = 0;
    float Duration = 0; // seconds
    BuffTargetType Target = BuffTargetType::Self;
    int32_t RoleID = 0; // 0: any
    BEHAVIOUR_NODE(AddBuff, BuffID, Duration, Target, RoleID)

    Status Update() override {
        // Self calls the creature directly and never reads RoleID. The other targets go through a
        // message per creature found, which names that creature in both of the first two
        // arguments, so the creature that runs the tree doesn't appear in it.
        if (Target == BuffTargetType::Self)
            Actor().AddBuff(BuffID, Duration);
        else
            for (const Ref<BattleCreature>& one : CreaturesOf(Target, RoleID))
                GameSystemManager::SendMessage(GameEventDef::CreateBuff, one, one, nullptr, BuffID, Duration);
        // Success doesn't depend on how many creatures were found. A tree that needs to know
        // whether the buff is there has to ask with HasBuff.
        return true;
    }
};

struct RemoveBuff : CreatureNode {
    int32_t BuffID = 0;
    int32_t Count = 1;
    BuffTargetType Target = BuffTargetType::Self;
    int32_t RoleID = 0; // 0: any
    BEHAVIOUR_NODE(RemoveBuff, BuffID, Count, Target, RoleID)

    Status Update() override {
        // Follows the same split as AddBuff. Count is passed on for each target, so it applies per
        // creature and isn't shared out among them.
        if (Target == BuffTargetType::Self)
            Actor().RemoveBuff(BuffID, Count);
        else
            for (const Ref<BattleCreature>& one : CreaturesOf(Target, RoleID))
                GameSystemManager::SendMessage(GameEventDef::RemoveBuff, one, BuffID, Count, false);
        return true;
    }
};

struct HasBuff : CreatureNode {
    int32_t BuffID = 0;
    int32_t Count = 1;
    BEHAVIOUR_NODE(HasBuff, BuffID, Count)
    Status Update() override { return HasBuffs(Creature(), BuffID, Count); }
};
// Runs in the tree of a spark but counts the buffs of the spark's owner, so the owner must exist
// when the node updates.
struct OwnerHasBuff : SparkNode {
    int32_t BuffID = 0;
    int32_t Count = 1;
    BEHAVIOUR_NODE(OwnerHasBuff, BuffID, Count)
    Status Update() override { return HasBuffs(agent->spark->owner, BuffID, Count); }
};

// Shared base of the two affix nodes. It picks the affix tables to work on, and the derived nodes
// supply only the change to make.
struct AffixeNode : CreatureNode {
    int32_t AffixeID = 0;
    BuffTargetType Target = BuffTargetType::Self;
    int32_t RoleID = 0; // 0: any

protected:
    // Runs the call once for Self, otherwise once per creature found, which can be zero times. The
    // tables are dereferenced unchecked, so each target must have one.
    template <class Call>
    void ForEachTable(Call&& call) const {
        // The early return keeps Self away from CreaturesOf. Since this function returns void, the
        // call must return void as well.
        if (Target == BuffTargetType::Self) return call(*Creature()->affixeTable);
        for (const Ref<BattleCreature>& one : CreaturesOf(Target, RoleID)) call(*one->affixeTable);
    }
};
struct AddAffixe : AffixeNode {
    BEHAVIOUR_NODE(AddAffixe, AffixeID, Target, RoleID)
    Status Update() override {
        // The source type and the 0 after it are the same pair that RemoveAffixe passes. Change
        // them in both nodes together, or the removal names another source than the one used here.
        ForEachTable(
            [&](AffixeTable& table) { table.AttachAffixe(TriggerSourceType::BehaviorTree, 0, AffixeID, true); });
        return true;
    }
};
struct RemoveAffixe : AffixeNode {
    BEHAVIOUR_NODE(RemoveAffixe, AffixeID, Target, RoleID)
    Status Update() override {
        ForEachTable([&](AffixeTable& table) { table.DetachAffixe(TriggerSourceType::BehaviorTree, 0, AffixeID); });
        return true;
    }
};

// Sends its request and succeeds in the same update. It doesn't stay running for Duration, so the
// next node starts while the display may still be playing.
struct PlayDisplay : CreatureNode {
    int32_t DisplayID = 0;
    FP Duration;
    BEHAVIOUR_NODE(PlayDisplay, DisplayID, Duration)
    Status Update() override {
        GameSystemManager::SendMessage(GameEventDef::CreateDisplay, Creature(), DisplayID, Duration);
        return true;
    }
};
struct RemoveDisplay : CreatureNode {
    int32_t DisplayID = 0;
    BEHAVIOUR_NODE(RemoveDisplay, DisplayID)
    Status Update() override {
        // Names the display by creature and DisplayID, so both must be the same as in the
        // PlayDisplay that started it.
        GameSystemManager::SendMessage(GameEventDef::RemoveDisplay, Creature(), DisplayID);
        return true;
    }
};

} // namespace

// The nodes sit in an unnamed namespace, so other source files reach them only through this
// registration. A new node must be added to the list; AffixeNode is left out because it is only a
// base.
void RegisterBuffNodes(Workspace& trees) {
    trees.Register<AddBuff, RemoveBuff, HasBuff, OwnerHasBuff, AddAffixe, RemoveAffixe, PlayDisplay, RemoveDisplay>();
}

} // namespace battle::nodes
