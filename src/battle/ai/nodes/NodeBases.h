// What the nodes of the battle's trees stand on.
#pragma once

#include "base/behaviour/Node.h"
#include "battle/ai/ActorData.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/ai/RoguelikeGuideAgent.h"
#include "battle/ai/RoguelikeSparkAgent.h"
#include "battle/creatures/PlayerCreature.h"

#include <optional>
#include <string>
#include <vector>

namespace battle::nodes {

using behaviour::Status;

// Of any tree of the battle.
using BattleNode = behaviour::NodeOn<RoguelikeBaseAgent>;

// Of a creature's tree.
struct CreatureNode : behaviour::NodeOn<RoguelikeCreatureAgent> {
protected:
    ActorData& Actor() const { return *agent->ActorData; }
    BattleCreature* Creature() const { return agent->ActorData->Creature; }
    // None when the creature is no player's.
    Maybe<PlayerCreature> Player() const { return dynamic_cast<PlayerCreature*>(Creature()); }
};
// Of the tree of a skill or an effect.
using SparkNode = behaviour::NodeOn<RoguelikeSparkAgent>;
// Of a story's tree.
using GuideNode = behaviour::NodeOn<RoguelikeGuideAgent>;

// How fast the tree of a creature runs; 1 for other trees.
FP TreeSpeedOf(const behaviour::Agent& agent);

// The room that is played, and places on its map: a cell with fractions inside it. Zero without a map.
Maybe<Room> CurrentRoom();
FPVector3 PlaceOnMap(FPVector2 coord);
FPVector3 CellPosition(int32_t x, int32_t z);

// The creatures of a side, one role of them or, with 0, all.
std::vector<Ref<BattleCreature>> CreaturesOf(BuffTargetType side, int32_t roleID);
// What a tree keeps of a creature that it directs.
Ref<ActorData> ActorDataOf(RoguelikeBaseAgent& agent, BattleCreature* creature);

// What a skill's tree has saved: a target, or none; and its place, also that of a target by now.
const SAgentTarget* TargetOf(const RoguelikeSparkAgent& agent, int32_t slot);
std::optional<SAgentCoordinate> CoordinateOf(const RoguelikeSparkAgent& agent, int32_t slot);

} // namespace battle::nodes
