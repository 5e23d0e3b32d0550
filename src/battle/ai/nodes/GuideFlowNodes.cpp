// Nodes with which stories and guides control the battle (the hero, creatures, doors, input) and wait for events.
#include "base/Logger.h"
#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/StorySubSystem.h"
#include "battle/ai/nodes/NodeBases.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/Anger.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/Exhibition.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/PlayerSkill.h"
#include "battle/levels/Room.h"
#include "battle/rundata/NPCProto.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/shell/SubSystems.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillArgument.h"
#include "battle/skills/SkillSubSystem.h"
#include "config/records/RoleDefine.h"
#include "engine/core/Transform.h"
#include "engine/shell/Settings.h"

namespace battle::nodes {

namespace {

// Returns the first player's hero, or null.
Maybe<PlayerCreature> Me() {
    // Looked up on each call instead of being stored, so that a node running over several updates
    // notices when the hero is gone. Callers have to test the result.
    return Creatures().playerManager->Leader();
}

// Marks the end of a story, for callers that wait for it.
struct End : GuideNode {
    BEHAVIOUR_NODE(End)
    void Enter() override { agent->done = true; }
};

// The hero.

struct SwitchWeapon : BattleNode {
    int32_t WeaponID = 0;
    BEHAVIOUR_NODE(SwitchWeapon, WeaponID)
    Status Update() override {
        if (Me()) GameCoreFacade::SwitchWeapon(Me(), WeaponID);
        // Raised even if there is no hero, so listeners must not conclude from it that a weapon
        // was really switched.
        GameRisingEvent::RiseSwitchWeapon(WeaponID);
        return true;
    }
};
// Without a hero nothing is switched, but the node still succeeds so that the story goes on. The
// same holds for the other simple hero nodes below.
struct SwitchSmash : BattleNode {
    int32_t StoneID = 0;
    BEHAVIOUR_NODE(SwitchSmash, StoneID)
    Status Update() override {
        if (Me()) GameCoreFacade::SwitchSmash(Me(), StoneID);
        return true;
    }
};
struct SwitchSpecial : BattleNode {
    int32_t StoneID = 0;
    BEHAVIOUR_NODE(SwitchSpecial, StoneID)
    Status Update() override {
        if (Me()) GameCoreFacade::SwitchSpecial(Me(), StoneID);
        return true;
    }
};
struct BreakCurrentSkill : BattleNode {
    BEHAVIOUR_NODE(BreakCurrentSkill)
    Status Update() override {
        // The skill subsystem is fetched only if there is a hero whose moves can be aborted.
        if (Me()) GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(Me(), 0, true, false, false);
        return true;
    }
};
struct ChargePower : BattleNode {
    BEHAVIOUR_NODE(ChargePower)
    Status Update() override {
        if (Me()) Me()->playerSkill->FillPower();
        return true;
    }
};
struct MaxAnger : BattleNode {
    BEHAVIOUR_NODE(MaxAnger)
    Status Update() override {
        if (Me()) Me()->anger->AddAnger(1, true);
        return true;
    }
};
struct PlayExhibitingAnim : BattleNode {
    ExhibitionAnimItemType ItemType = ExhibitionAnimItemType::Weapon;
    int32_t ItemID = 0;
    BEHAVIOUR_NODE(PlayExhibitingAnim, ItemType, ItemID)
    void Enter() override {
        if (!Me()) return;
        // The hero has to stand still first; otherwise a walk in progress would go on during the
        // exhibition.
        Me()->StopMove();
        // Any type other than Weapon is exhibited as a skill stone, so a new item type needs a
        // case of its own here.
        const auto type = ItemType == ExhibitionAnimItemType::Weapon ? ExhibitionCustomDataType::Weapon
                                                                     : ExhibitionCustomDataType::SkillStone;
        Me()->exhibition->Exhibit(ExhibitionCustomData{type, ItemID});
    }
    // Waits for the exhibition to end. If the hero disappears meanwhile, or was missing from the
    // start, the node succeeds instead of waiting forever.
    Status Update() override { return Me() && Me()->exhibition->IsExhibiting() ? Status::Running : Status::Success; }
};

// Other creatures.

struct CreateAttendant : BattleNode {
    int32_t RoleID = 0;
    int32_t Count = 1; // only used by the tree editor
    BEHAVIOUR_NODE(CreateAttendant, RoleID, Count)
    void Enter() override {
        // The attendant is added to the player's own data, so a hero without a client cannot get
        // one.
        if (!Me() || !Me()->client) return;
        const Ref<NPCProto> npc = Make<NPCProto>(RoleID);
        // Has to be set before the attendant is handed on, so that the receivers already see it as
        // hired.
        npc->SpawnReason = SpawnReason::Hire;
        Me()->client->AddNpc(npc, false);
        // The story subsystem is optional. If there is one, it is told about the attendant as
        // well.
        if (const Maybe<StorySubSystem> story = GameSystemManager::Get<StorySubSystem>()) story->AddNpc(npc);
        // Raised last, when the player and the story both know the attendant, so that listeners
        // find the new state.
        GameRisingEvent::RiseAttendantChanged();
    }
};
// Shows or hides the creatures that are not actors, so a story can empty the scene and keep its
// own cast. Leaving the node does not reverse this; a second node has to do it.
struct EnableCreature : BattleNode {
    bool IsCreatureEnabled = true;
    BEHAVIOUR_NODE(EnableCreature, IsCreatureEnabled)
    Status Update() override {
        Creatures().ShowAllCreaturesThoseArentActor(IsCreatureEnabled);
        return true;
    }
};
// Switches the behaviours of creatures on or off at once. The setting stays after the node has
// ended, so a tree that switches them off also has to switch them on again.
struct EnableCreatureBehaviors : BattleNode {
    bool IsEnabled = true;
    BEHAVIOUR_NODE(EnableCreatureBehaviors, IsEnabled)
    Status Update() override {
        Creatures().EnableAllBehaviors(IsEnabled);
        return true;
    }
};
struct KillTarget : BattleNode {
    SkillTargetType UIType = SkillTargetType::Opposite; // which side
    BEHAVIOUR_NODE(KillTarget, UIType)
    Status Update() override {
        Creatures().KillTarget(UIType);
        return true;
    }
};

// Creates an effect without an owner, at a map position or at an actor.
struct CreateEffect : BattleNode {
    int32_t EffectID = 0;
    // A map position, or an offset from the actor if NickName finds one.
    std::string Coord;
    std::string NickName;
    BEHAVIOUR_NODE(CreateEffect, EffectID, Coord, NickName)
    Status Update() override {
        const Maybe<SkillSubSystem> skills = GameSystemManager::Get<SkillSubSystem>();
        // The hero is passed as the user of the skill, so without a hero no effect is created.
        // That case and a refused skill both count as success, so that a missing effect does not
        // stop the story.
        if (!Me() || !skills->UseSkill(EffectID, SkillGroupType::Effect, Me(), Make<SkillArgument>())) return true;
        FPVector3 position = PlaceOnMap(BehaviourTreeUtil::ParseCoord(Coord));
        const Maybe<BattleCreature> actor = NickName.empty() ? nullptr : Creatures().GetActorFirstlyMatched(NickName);
        // Half a unit is taken off both ground axes, so that a coord whose place is (0.5, 0, 0.5)
        // puts the effect exactly on the actor. If the nickname finds nobody, the position stays
        // the one on the map.
        if (actor) position += actor->transform->Position() - FPVector3(0.5, 0, 0.5);
        // UseSkill does not return the effect itself, so it is taken from lastUsedSkill. No other
        // skill may be used between the two calls, or the wrong one would be moved.
        skills->lastUsedSkill->transform->SetPosition(position);
        return true;
    }
};
// Removes one effect with this ID. Unlike CreateEffect, it fails if there is nothing to work on.
struct DestroyEffect : BattleNode {
    int32_t EffectID = 0;
    BEHAVIOUR_NODE(DestroyEffect, EffectID)
    Status Update() override {
        const Maybe<Skill> effect = GameSystemManager::Get<SkillSubSystem>()->FindEffect(EffectID, -1, 0);
        if (!effect) return false;
        effect->DestroySelf(false);
        return true;
    }
};

// Doors and input.

struct OpenDoor : BattleNode {
    BEHAVIOUR_NODE(OpenDoor)
    Status Update() override {
        GAME_LOG("[GameEvent] Tree ShowGate");
        // The node sends the request and succeeds at once, without waiting for the door.
        GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, true);
        return true;
    }
};
struct EnableAutoDoorOpenning : BattleNode {
    bool IsEnabled = true;
    BEHAVIOUR_NODE(EnableAutoDoorOpenning, IsEnabled)
    Status Update() override {
        // Changes the settings shared by the whole battle, so the value outlasts the tree until
        // something sets it again.
        BattleSettings::Instance().AutoDoorOpenning = IsEnabled;
        return true;
    }
};
// Sets all three kinds of input together. A kind that a tree does not mention keeps its default
// and is switched on.
struct EnableInput : BattleNode {
    bool IsDraggingEnabled = true;
    bool IsClickingEnabled = true;
    bool IsSlidingEnabled = true;
    BEHAVIOUR_NODE(EnableInput, IsDraggingEnabled, IsClickingEnabled, IsSlidingEnabled)
    Status Update() override {
        IComplexShows* shows = Shows::GameShows()->ComplexShows();
        shows->EnableInput(InputType::Drag, IsDraggingEnabled);
        shows->EnableInput(InputType::Click, IsClickingEnabled);
        shows->EnableInput(InputType::Slide, IsSlidingEnabled);
        // With dragging switched off, a player who is just moving could no longer end the
        // movement, so all players are stopped.
        if (IsDraggingEnabled) return true;
        // The list can contain empty places, hence the test.
        for (const Ref<PlayerCreature>& player : Creatures().playerManager->players)
            if (player) player->StopMove();
        return true;
    }
};

// Conditions, and events that a guide waits for.

// Pauses the game until the player performs the requested action.
struct HasGuideReceivedEvent : BattleNode {
    GuideEvent Event{};
    BEHAVIOUR_NODE(HasGuideReceivedEvent, Event)
    void Enter() override {
        // Switched on before the game is paused, so that the requested action cannot be missed in
        // between.
        agent->listeningEvent = true;
        // For these two events the game is not paused; the node listens while the battle goes on.
        if (Event == GuideEvent::PlayerDodge || Event == GuideEvent::PlayerBeCollected) return;
        // Set before the pause. Exit ends only the listening: it neither resets this flag nor
        // resumes the game.
        GameEnvironment::IsGuideAwaitingInput() = true;
        Shows::GameShows()->ComplexShows()->PauseGame();
    }
    Status Update() override {
        // Asks the agent on each update whether the event has occurred. The agent knows events by
        // number, hence the cast.
        return agent->TriggerEvent(static_cast<int32_t>(Event)) ? Status::Success : Status::Running;
    }
    void Exit(Status) override { agent->listeningEvent = false; }
};

// Waits until the hero uses a certain skill. Skills created before the node was entered do not
// count, because the subscription lasts from Enter to Exit.
struct HasUsedSkill : BattleNode {
    int32_t SkillID = 0;
    BEHAVIOUR_NODE(HasUsedSkill, SkillID)
    void Enter() override {
        // The node can run more than once, so the result of an earlier run must be dropped.
        hasUsed_ = false;
        listening_ = GameSystemManager::Subscribe(GameEventDef::SkillCreated, [this](Skill* skill) {
            // The |= keeps a match once it is found; a later skill with another ID does not erase
            // it. A skill counts if it is one of the moves, has the right ID and belongs to the
            // hero.
            hasUsed_ |= skill->IsMoves() && skill->DataID() == SkillID && Me() && skill->owner == Me().Get();
        });
    }
    Status Update() override { return hasUsed_ ? Status::Success : Status::Running; }
    // Ends the subscription. The callback uses this node, so it must not remain subscribed after
    // the node is left.
    void Exit(Status) override { listening_ = {}; }

private:
    bool hasUsed_ = false;
    Subscription listening_;
};

struct IsActorMatched : BattleNode {
    int32_t RoleID = 0;
    BEHAVIOUR_NODE(IsActorMatched, RoleID)
    Status Update() override {
        // Waits for a hero to appear, whereas the other conditions on the hero fail without one.
        if (!Me()) return Status::Running;
        return Me()->externalCfg->ID == RoleID;
    }
};
// Compares the current anger with the maximum from the affected property, not from the base
// property. False if there is no hero.
struct IsAngerFull : BattleNode {
    BEHAVIOUR_NODE(IsAngerFull)
    Status Update() override { return Me() && Me()->BaseProperty()->CurAnger() >= Me()->AffectedProperty().MaxAnger(); }
};
// Compares the index of the player's choice, which WaitChoice resets and waits for, with Option.
// Before a choice is made the index is -1, so Less is then true for an Option of 0.
struct IsChoice : GuideNode {
    ChoiceOperator Op = ChoiceOperator::Equal;
    int32_t Option = 0;
    BEHAVIOUR_NODE(IsChoice, Op, Option)
    Status Update() override {
        const int32_t choice = agent->GetChoiceIndex();
        switch (Op) {
        case ChoiceOperator::Equal: return choice == Option;
        case ChoiceOperator::Greater: return choice > Option;
        case ChoiceOperator::Less: return choice < Option;
        }
        // Reached only if Op holds a value outside the three cases.
        return false;
    }
};
// Despite the name, an equal count is enough: with a Count of 3, three active opponents make it
// true.
struct IsMonsterCountGreaterThan : BattleNode {
    int32_t Count = 0; // or equal
    BEHAVIOUR_NODE(IsMonsterCountGreaterThan, Count)
    Status Update() override { return Creatures().ActiveOppsiteCount() >= Count; }
};
// Compares with the wave that the current room is spawning. False while there is no current room.
struct IsPlayerInAssignedWave : BattleNode {
    int32_t WaveIndex = 0;
    BEHAVIOUR_NODE(IsPlayerInAssignedWave, WaveIndex)
    Status Update() override { return CurrentRoom() && CurrentRoom()->roomSpawning->waveIndex == WaveIndex; }
};
// Looks at the weapon in the player's own data, not at the one the creature holds in battle. False
// if the hero or its client is missing.
struct IsWeaponEquipted : BattleNode {
    int32_t WeaponID = 0;
    BEHAVIOUR_NODE(IsWeaponEquipted, WeaponID)
    Status Update() override {
        return Me() && Me()->client && Me()->client->CurrentHero->EquipedMainWeaponID == WeaponID;
    }
};

} // namespace

// Makes the nodes above available to the trees. A new node has to be added to this list, because
// nothing else outside can name it.
void RegisterGuideFlowNodes(Workspace& trees) {
    trees.Register<End, SwitchWeapon, SwitchSmash, SwitchSpecial, BreakCurrentSkill, ChargePower, MaxAnger,
                   PlayExhibitingAnim, CreateAttendant, EnableCreature, EnableCreatureBehaviors, KillTarget,
                   CreateEffect, DestroyEffect, OpenDoor, EnableAutoDoorOpenning, EnableInput, HasGuideReceivedEvent,
                   HasUsedSkill, IsActorMatched, IsAngerFull, IsChoice, IsMonsterCountGreaterThan,
                   IsPlayerInAssignedWave, IsWeaponEquipted>();
}

} // namespace battle::nodes
