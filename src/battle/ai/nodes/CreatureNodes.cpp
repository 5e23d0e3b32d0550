// Nodes that query and change a creature and the battle around it.
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/ExtraMonster.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameInputHandler.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle::nodes {

namespace {

struct IsHPInRange : CreatureNode {
    FP Min;
    FP Max = 1;
    BEHAVIOUR_NODE(IsHPInRange, Min, Max)
    Status Update() override {
        // Both bounds are inclusive, so nodes for 0 to 0.5 and for 0.5 to 1 both succeed at
        // exactly 0.5. Their order in the tree then decides.
        const FP rate = Creature()->LifeRate();
        return rate >= Min && rate <= Max;
    }
};

struct RoleIDEquals : CreatureNode {
    std::string RoleID; // separated by |, as in "1|2"
    BEHAVIOUR_NODE(RoleIDEquals, RoleID)
    Status Update() override {
        // Parses only when the text differs from the one parsed last, so repeated updates reuse
        // ids_ and a changed RoleID is still picked up.
        if (parsed_ != RoleID) {
            parsed_ = RoleID;
            ids_ = BehaviourTreeUtil::ParseRoleID(RoleID);
        }
        // One match is enough: with "1|2", a creature whose config ID is 2 succeeds and one with 3
        // fails.
        return std::ranges::find(ids_, Creature()->externalCfg->ID) != ids_.end();
    }

private:
    std::string parsed_;
    std::vector<int32_t> ids_;
};

// The kill sits in Enter, so it is requested once per run of the node, however often the node is
// updated.
struct KillSelf : CreatureNode {
    bool TriggerVoice = false;
    bool PlayDeadShows = true;
    BEHAVIOUR_NODE(KillSelf, TriggerVoice, PlayDeadShows)
    void Enter() override { BehaviourTreeUtil::KillCreature(Creature(), TriggerVoice, PlayDeadShows); }
};

// Replaces a boss with its next form.
struct ChangeCreature : CreatureNode {
    int32_t RoleID = 0;
    BEHAVIOUR_NODE(ChangeCreature, RoleID)
    void Enter() override {
        // Each run gets a flag of its own, shared with the callback. The callback can therefore
        // fire after the node has been left or entered again without touching freed memory or
        // finishing the newer run.
        isDone_ = Make<ObjectValue<bool>>(false);
        auto* monster = dynamic_cast<MonsterCreature*>(Creature());
        const Maybe<Room> room = CurrentRoom();
        // Only a boss in a current room is replaced. In the other cases no callback would ever
        // come, so the flag is set at once and the node succeeds without a change instead of
        // running forever.
        if (monster && room && monster->externalCfg->Rank == MonsterRank::Boss)
            room->BossExtend(monster, RoleID, [done = isDone_](BattleCreature*) { done->Value = true; });
        else
            isDone_->Value = true;
    }
    // Polls the flag, so the tree stays on this node until BossExtend reports the new creature.
    Status Update() override { return isDone_->Value ? Status::Success : Status::Running; }

private:
    Ref<ObjectValue<bool>> isDone_;
};

// Adds a monster to the room's fight; the room isn't cleared until it is dead.
struct SpawnMonster : BattleNode {
    int32_t ID = 0; // its role id
    // X and Z are combined with a height of 0. Without a current room nothing is created and the
    // node fails; it also fails if CreateExtraMonster yields nothing.
    FP X;
    FP Z;
    BEHAVIOUR_NODE(SpawnMonster, ID, X, Z)
    Status Update() override { return CurrentRoom() && CreateExtraMonster(ID, {X, 0, Z}, true); }
};

struct PlayerSendChatBubble : CreatureNode {
    int32_t BubbleID = 0;
    BEHAVIOUR_NODE(PlayerSendChatBubble, BubbleID)
    Status Update() override {
        // Without a player the node fails before any input is sent. The bubble itself is sent
        // under the player index of the node's creature.
        if (!Player()) return false;
        GameInputHandler::ChatBubble(Creature()->PlayerIndex(), BubbleID);
        return true;
    }
};

struct StartBeatLine : BattleNode { // for guide trees, which control the music mode
    BEHAVIOUR_NODE(StartBeatLine)
    Status Update() override {
        // Only starts the beat line and succeeds in the same update, so the tree doesn't wait for
        // the music.
        GameSystemManager::Get<RacingSubSystem>()->StartBeatLine();
        return true;
    }
};

struct TriggerBattleStory : BattleNode {
    BEHAVIOUR_NODE(TriggerBattleStory)
    Status Update() override {
        // The target rings go first, so they are already disabled when the story event is sent.
        GameSystemManager::Get<CreatureSubSystem>()->DisableTargetRings();
        // The timeline point and the 0 correspond to the two parameters of
        // StorySubSystem::OnStoryEvent. The node succeeds right after sending and doesn't wait for
        // the story to end.
        GameSystemManager::SendMessage(GameEventDef::StoryEvent, RoomTimeline::BattleStoryEventHappend, 0);
        return true;
    }
};

} // namespace

void RegisterCreatureNodes(Workspace& trees) {
    // A node type missing from this list can't be reached from other source files, because the
    // types above are in an unnamed namespace.
    trees.Register<IsHPInRange, RoleIDEquals, KillSelf, ChangeCreature, SpawnMonster, PlayerSendChatBubble,
                   StartBeatLine, TriggerBattleStory>();
}

} // namespace battle::nodes
