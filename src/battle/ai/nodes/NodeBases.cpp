/*
 * Registers the node sets of the battle and the guide with the current workspace, and holds the
 * lookups that nodes share: tree speed, room, map positions, creatures, actor data and the slots
 * of a skill's tree. The lookups keep no state; they read the game systems or the given agent at
 * each call.
 */
#include "battle/ai/nodes/NodeBases.h"

#include "base/behaviour/Workspace.h"
#include "battle/ai/BehaviourTreeUtil.h"
#include "battle/ai/nodes/NodeSets.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HumanBody.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "config/enums/Attribute.h"
#include "config/records/RoleDefine.h"
#include "engine/core/MathExtensions.h"
#include "engine/core/Transform.h"
#include "engine/movement/Rigidbody.h"
#include "engine/navigation/GridMap2D.h"

namespace battle {

// Registers with whichever workspace is current at the call, so the right one has to be current
// beforehand. A new node set needs its call here or in GuideRegister.
void BattleRegister::RegisterAll() {
    behaviour::Workspace& trees = behaviour::Workspace::Current();
    nodes::RegisterBuffNodes(trees);
    nodes::RegisterControlNodes(trees);
    nodes::RegisterCreatureNodes(trees);
    nodes::RegisterMemoryNodes(trees);
    nodes::RegisterMovementNodes(trees);
    nodes::RegisterSkillNodes(trees);
    nodes::RegisterSparkNodes(trees);
    nodes::RegisterTargetNodes(trees);
}

void GuideRegister::RegisterAll() {
    behaviour::Workspace& trees = behaviour::Workspace::Current();
    nodes::RegisterGuideActorNodes(trees);
    nodes::RegisterGuideFlowNodes(trees);
    nodes::RegisterGuideShowNodes(trees);
}

namespace nodes {

// Any agent other than a creature's gets 1, which leaves a speed unchanged when multiplied.
FP TreeSpeedOf(const behaviour::Agent& agent) {
    const auto* creature = dynamic_cast<const RoguelikeCreatureAgent*>(&agent);
    return creature ? creature->ActorData->Creature->AffectedProperty().Get(Attribute::BehaviorTreeSpeed) : 1;
}

// Null if there is no level system or it has no room, so callers have to check the result.
Maybe<Room> CurrentRoom() {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    return level ? level->room.Get() : nullptr;
}
FPVector3 CellPosition(int32_t x, int32_t z) {
    return PlaceOnMap(FPVector2(x, z));
}
// The zero vector returned without a map looks like a real position; a caller that must tell them
// apart has to check the room itself.
FPVector3 PlaceOnMap(FPVector2 coord) {
    const Maybe<Room> room = CurrentRoom();
    return room && room->map ? BehaviourTreeUtil::ExtendedCoordToWorld(coord, *room->map) : FPVector3();
}

// Any side but Oppsites means the creature's own side, which is gathered from two collections. A
// creature without externalCfg is found only with roleID 0. The result is a separate list, so
// adding to or removing from the collections doesn't disturb a loop over it.
std::vector<Ref<BattleCreature>> CreaturesOf(BuffTargetType side, int32_t roleID) {
    std::vector<Ref<BattleCreature>> found;
    const auto add = [&](const CreatureMap& creatures) {
        for (BattleCreature* creature : creatures)
            if (roleID == 0 || (creature->externalCfg && creature->externalCfg->ID == roleID))
                found.emplace_back(creature);
    };
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    if (side == BuffTargetType::Oppsites) {
        add(creatures->MonsterCreatures());
    } else {
        add(creatures->OwnSideCreatures0());
        add(creatures->OwnSideCreatures1());
    }
    return found;
}

// The source depends on the tree: a guide looks up the data by creature, while a creature's tree
// returns its own and ignores the argument. Other trees get a new object at each call, so changes
// made to it don't show up in the next one.
Ref<ActorData> ActorDataOf(RoguelikeBaseAgent& agent, BattleCreature* creature) {
    if (auto* guide = dynamic_cast<RoguelikeGuideAgent*>(&agent)) return guide->GetActorData(creature);
    if (auto* own = dynamic_cast<RoguelikeCreatureAgent*>(&agent)) return own->ActorData;
    return Make<ActorData>(creature);
}

// Null both for an empty slot and for a value of another type. The pointer refers to the agent's
// saved value, so use it before the slot changes.
const SAgentTarget* TargetOf(const RoguelikeSparkAgent& agent, int32_t slot) {
    const Value* saved = agent.GetFromSlot(slot);
    return saved ? saved->As<SAgentTarget>() : nullptr;
}

// A saved coordinate is returned as it was stored, while a target is turned into its body's
// position and heading at this moment. An empty slot or any other type gives nullopt.
std::optional<SAgentCoordinate> CoordinateOf(const RoguelikeSparkAgent& agent, int32_t slot) {
    const Value* saved = agent.GetFromSlot(slot);
    if (!saved) return std::nullopt;
    if (const auto* place = saved->As<SAgentCoordinate>()) return *place;
    const auto* target = saved->As<SAgentTarget>();
    if (!target) return std::nullopt;
    Transform* body = target->Rigidbody()->transform;
    return SAgentCoordinate{body->Position(), body->Forward()};
}

} // namespace nodes
} // namespace battle
